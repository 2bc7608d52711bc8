#pragma once

#include <functional>
#include <list>

namespace Kavrin::Util::BaseLib {

// A small cache with a budget: the oldest entries make room for new ones, however often they were read.
template <class K, class V>
class LimitedSizeDictionary {
public:
    using SizeFunction = std::function<float(const V&)>;
    using ReleaseAction = std::function<void(const V&)>;

    // Without a size function every entry counts 1. The release action gets what is evicted or cleared.
    explicit LimitedSizeDictionary(float maxSize, SizeFunction sizeOfElement = nullptr,
                                   ReleaseAction releaseAction = nullptr)
        : maxSize(maxSize), free(maxSize), sizeOfElementFunc(std::move(sizeOfElement)),
          releaseAction(std::move(releaseAction)) {}

    // False when the value alone exceeds the budget. Never replaces an entry with an equal key.
    bool Put(K key, V value) {
        const float size = sizeOfElementFunc ? sizeOfElementFunc(value) : 1;
        if (size > maxSize)
            return false;
        while (size > free && !list.empty())
            Evict();
        list.push_back({std::move(key), std::move(value), size});
        free -= size;
        return true;
    }

    // Of several entries with equal keys, these mean the oldest. An empty value when there is none.
    V Get(const K& key) const {
        const auto node = Find(key);
        return node == list.end() ? V() : node->value;
    }
    V Remove(const K& key) {
        const auto node = Find(key);
        if (node == list.end())
            return V();
        return Take(node).value;
    }

    void Clear() {
        while (!list.empty())
            Evict();
    }

private:
    struct Node {
        K key;
        V value;
        float size; // As it was when the entry came: values change.
    };

    typename std::list<Node>::const_iterator Find(const K& key) const {
        auto node = list.begin();
        while (node != list.end() && !(node->key == key))
            ++node;
        return node;
    }

    Node Take(typename std::list<Node>::const_iterator node) {
        Node taken = *node;
        list.erase(node);
        // An empty cache has its whole budget again, whatever rounding did to the sum.
        free = list.empty() ? maxSize : free + taken.size;
        return taken;
    }

    void Evict() {
        const Node oldest = Take(list.begin());
        if (releaseAction)
            releaseAction(oldest.value);
    }

    std::list<Node> list;
    float maxSize;
    float free;
    SizeFunction sizeOfElementFunc;
    ReleaseAction releaseAction;
};

} // namespace Kavrin::Util::BaseLib
