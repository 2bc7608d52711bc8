#pragma once

#include "platform/base/Exception.h"
#include "platform/base/Format.h"
#include "platform/base/Ptr.h"

#include <concepts>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <tuple>
#include <utility>

namespace Kavrin::Util::BaseLib {

// One to seven values that belong together and never change; an eighth place holds a further tuple.
template <class... T>
class Tuple;

namespace TupleDetail {

template <class T>
constexpr bool IsTuple = false;
template <class... T>
constexpr bool IsTuple<Tuple<T...>> = true;
template <class T>
constexpr bool IsTuple<std::optional<T>> = IsTuple<T>;
template <class T>
constexpr bool IsTuple<Ptr<T>> = IsTuple<T>;

template <class T>
concept CanBeEmpty = requires(const T& item) {
    static_cast<bool>(item);
    *item;
};

} // namespace TupleDetail

// How tuples compare their items unless they are told otherwise. Empty items are equal and come first.
struct DefaultItemComparer {
    template <class T>
    bool Equals(const T& left, const T& right) const {
        return left == right;
    }

    template <class T>
    int GetHashCode(const T& item) const {
        if constexpr (TupleDetail::CanBeEmpty<T>)
            return item ? GetHashCode(*item) : 0;
        else if constexpr (requires { { item.GetHashCode() } -> std::convertible_to<int>; })
            return item.GetHashCode();
        else
            return int(std::hash<T>()(item));
    }

    template <class T>
    int Compare(const T& left, const T& right) const {
        if constexpr (TupleDetail::CanBeEmpty<T>)
            return left && right ? Compare(*left, *right) : int(bool(left)) - int(bool(right));
        else if constexpr (requires { { left.CompareTo(right) } -> std::convertible_to<int>; })
            return left.CompareTo(right);
        else if constexpr (requires { { left < right } -> std::convertible_to<bool>; })
            return int(right < left) - int(left < right);
        else
            throw ArgumentException("At least one object must implement IComparable.");
    }
};

template <class... T>
class Tuple {
public:
    static_assert(sizeof...(T) <= 8);

    explicit Tuple(T... items) : items(std::move(items)...) {
        if constexpr (sizeof...(T) == 8)
            if (!TupleDetail::IsTuple<std::tuple_element_t<7, std::tuple<T...>>>)
                throw ArgumentException("The last element of an eight element tuple must be a Tuple.", "rest");
    }

    const auto& Item1() const { return std::get<0>(items); }
    const auto& Item2() const { return std::get<1>(items); }
    const auto& Item3() const { return std::get<2>(items); }
    const auto& Item4() const { return std::get<3>(items); }
    const auto& Item5() const { return std::get<4>(items); }
    const auto& Item6() const { return std::get<5>(items); }
    const auto& Item7() const { return std::get<6>(items); }
    const auto& Rest() const { return std::get<7>(items); }

    // A comparer has Equals, GetHashCode and Compare for any type of item.
    template <class Other, class Comparer = DefaultItemComparer>
    bool Equals(const Other& other, const Comparer& comparer = {}) const {
        if constexpr (std::is_same_v<Other, Tuple>)
            return ForAll([&](auto index) { return comparer.Equals(std::get<index>(items), std::get<index>(other.items)); });
        else
            return false;
    }

    template <class Comparer = DefaultItemComparer>
    int GetHashCode(const Comparer& comparer = {}) const {
        std::uint32_t hash = 0;
        std::apply([&](const T&... item) { ((hash = hash * 31 + std::uint32_t(comparer.GetHashCode(item))), ...); }, items);
        return int(hash);
    }

    // Below, at or above 0. Anything comes after nullptr; throws for what is no tuple of the same kind.
    template <class Other, class Comparer = DefaultItemComparer>
    int CompareTo(const Other& other, const Comparer& comparer = {}) const {
        if constexpr (std::is_null_pointer_v<Other>) {
            return 1;
        } else if constexpr (std::is_same_v<Other, Tuple>) {
            int result = 0;
            ForAll([&](auto index) {
                result = comparer.Compare(std::get<index>(items), std::get<index>(other.items));
                return result == 0;
            });
            return result;
        } else {
            throw ArgumentException("other");
        }
    }

    // "(1, 2)"
    std::string ToString() const {
        std::string text;
        std::apply([&](const T&... item) { ((text += (text.empty() ? "(" : ", ") + ToText(item)), ...); }, items);
        return text + ")";
    }

    friend bool operator==(const Tuple& left, const Tuple& right) { return left.Equals(right); }

private:
    // Stops at the first place where the action says no.
    template <class Action>
    static bool ForAll(Action action) {
        return [&]<std::size_t... I>(std::index_sequence<I...>) {
            return (action(std::integral_constant<std::size_t, I>()) && ...);
        }(std::index_sequence_for<T...>());
    }

    std::tuple<T...> items;
};

// Makes tuples: Tuple<>::Create(1, "two").
template <>
class Tuple<> {
public:
    template <class... T>
        requires(sizeof...(T) >= 1 && sizeof...(T) <= 7)
    static Tuple<std::decay_t<T>...> Create(T&&... items) {
        return Tuple<std::decay_t<T>...>(std::forward<T>(items)...);
    }

    template <class T1, class T2, class T3, class T4, class T5, class T6, class T7, class T8>
    static auto Create(T1 item1, T2 item2, T3 item3, T4 item4, T5 item5, T6 item6, T7 item7, T8 item8) {
        return Tuple<T1, T2, T3, T4, T5, T6, T7, Tuple<T8>>(item1, item2, item3, item4, item5, item6, item7, Tuple<T8>(item8));
    }
};

} // namespace Kavrin::Util::BaseLib
