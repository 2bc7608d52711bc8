#pragma once

#include "core/containers/ReusableEnumerator.h"
#include "platform/base/Ref.h"

#include <functional>
#include <iterator>
#include <vector>

class NComponent;
class NGroup;

// A component's place in the tree of components: its parent and its children, in the order of their scene objects. The
// children may change while somebody loops over them or walks the tree.
//
//     for (NComponent* child : group.GetNTransform())
//     for (NComponent* below : NTransform::StaticLevelOrderTraversal(&group.GetNTransform()))
class NTransform {
public:
    // Says no to a component and all that is below it.
    using Predicate = std::function<bool(const NComponent&)>;

    explicit NTransform(NComponent& component) : nComponent(component) {}
    NTransform(const NTransform&) = delete;
    ~NTransform() { Dispose(); }

    NComponent& GetNComponent() const { return nComponent; }
    NTransform* Parent() const { return parent; }
    void SetParent(NTransform* value);
    Ref<NGroup> ParentNGroup() const;
    // Out of its parent, and its children out of it.
    void Dispose();

    int Count() const { return int(children.size()); }
    // Nullptr beyond the end.
    NComponent* operator[](int index) const;
    // Only those right below.
    template <class T>
    std::vector<Ref<T>> GetDirectChildrenOfType() const {
        std::vector<Ref<T>> found;
        for (NComponent* child : *this)
            if (T* wanted = dynamic_cast<T*>(child))
                found.emplace_back(wanted);
        return found;
    }
    // After scene objects have changed places.
    void ForceSort() const;

    class Iterator {
    public:
        NComponent* operator*() const { return (*node)[index]; }
        Iterator& operator++() {
            ++index;
            return *this;
        }
        bool operator==(std::default_sentinel_t) const { return index >= node->Count(); }

    private:
        friend class NTransform;
        explicit Iterator(const NTransform* node) : node(node) {}

        const NTransform* node;
        int index = 0;
    };
    Iterator begin() const { return Iterator(this); }
    std::default_sentinel_t end() const { return {}; }

    // Walks keep their memory for the next one.
    class LevelOrderEnumerator final : public Kavrin::Util::BaseLib::ReusableEnumerator<NComponent*> {
    public:
        void Reuse(NTransform* root, Predicate predicate, bool reversed, bool includeRoot);
        bool MoveNext() override;
        void Reset() override;

    protected:
        bool MoveNextImplementation() override;
        void OnDispose() override;

    private:
        NTransform* nTransform = nullptr;
        Predicate predicate;
        bool isReversed = false;
        bool enumerateSelf = false;
        std::vector<NTransform*> queue;
        std::size_t first = 0; // of the queue
    };
    class PostOrderEnumerator final : public Kavrin::Util::BaseLib::ReusableEnumerator<NComponent*> {
    public:
        void Reuse(NTransform* root, Predicate predicate, bool reversed, bool includeRoot);
        bool MoveNext() override;
        void Reset() override;

    protected:
        bool MoveNextImplementation() override;
        void OnDispose() override;

    private:
        struct PostOrderNode {
            NTransform* nTransform;
            int ChildrenTravested;
        };

        NTransform* nTransform = nullptr;
        Predicate predicate;
        bool isReversed = false;
        bool enumerateSelf = false;
        std::vector<PostOrderNode> stack;
    };

    // Each one before all that are deeper.
    static Kavrin::Util::BaseLib::Enumeration<LevelOrderEnumerator>
    StaticLevelOrderTraversal(NTransform* root, Predicate predicate = nullptr, bool reversed = false,
                              bool includeRoot = false);
    // Each one after all that are below it.
    static Kavrin::Util::BaseLib::Enumeration<PostOrderEnumerator>
    StaticPostOrderTraversal(NTransform* root, Predicate predicate = nullptr, bool reversed = false,
                             bool includeRoot = false);
    // Gives back what finished walks keep.
    static void ClearAll();

private:
    friend class NComponent; // whose hit test walks the nodes themselves

    void SortIfNeeded() const {
        if (!isSorted) [[unlikely]]
            ForceSort();
    }

    NComponent& nComponent;
    NTransform* parent = nullptr;
    mutable std::vector<NTransform*> children;
    mutable bool isSorted = true;
    bool isDisposed = false;
};
