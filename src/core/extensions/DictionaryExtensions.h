#pragma once

#include "core/extensions/Held.h"
#include "core/logger/NLog.h"

// For maps that may be none: a pointer, a Ptr, an optional.
namespace Kavrin::Util::BaseLib::DictionaryExtensions {

template <class D>
bool IsNullOrEmpty(const D& dictionary) {
    const auto* held = Held(dictionary);
    return !held || held->empty();
}

// The empty value when the key or the map is missing.
template <class D>
typename HeldType<const D>::mapped_type GetValue(const D& dictionary, const typename HeldType<const D>::key_type& key) {
    if (const auto* held = Held(dictionary))
        if (const auto found = held->find(key); found != held->end())
            return found->second;
    return {};
}

template <class D>
void AddOrOverwrite(D&& dictionary, const typename HeldType<D>::key_type& key,
                    typename HeldType<D>::mapped_type value) {
    if (auto* held = Held(dictionary))
        held->insert_or_assign(key, std::move(value));
    else
        NLog::FatalError("Cannot add to dictionary since it is null.");
}

// The predicate gets pairs of key and value.
template <class D, class Predicate>
void RemoveAll(D& dictionary, Predicate&& shouldBeRemoved) {
    std::erase_if(dictionary, shouldBeRemoved);
}

} // namespace Kavrin::Util::BaseLib::DictionaryExtensions
