#pragma once

#include "platform/base/Ptr.h"

#include <functional>
#include <map>

namespace Kavrin::Util::BaseLib {

// Makes a missing value when it is first asked for. Values stay where they are.
template <class TKey, class TValue>
class LookupFactory {
public:
    explicit LookupFactory(std::function<TValue()> customInstantiator = nullptr)
        : customInstantiator(std::move(customInstantiator)) {}

    TValue& operator[](const TKey& key) {
        const auto found = lookupDictionary.find(key);
        return found != lookupDictionary.end() ? found->second : lookupDictionary.emplace(key, Create()).first->second;
    }

    auto begin() const { return lookupDictionary.begin(); }
    auto end() const { return lookupDictionary.end(); }

private:
    TValue Create() const {
        if (customInstantiator)
            return customInstantiator();
        if constexpr (IsPtr<TValue>::value)
            return MakePtr<typename TValue::element_type>();
        else
            return TValue();
    }

    template <class T>
    struct IsPtr : std::false_type {};
    template <class T>
    struct IsPtr<Ptr<T>> : std::true_type {};

    std::map<TKey, TValue> lookupDictionary;
    std::function<TValue()> customInstantiator;
};

} // namespace Kavrin::Util::BaseLib
