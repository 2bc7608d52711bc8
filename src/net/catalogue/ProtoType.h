#pragma once

#include <algorithm>
#include <cstdint>

namespace Kavrin::Communication {

class ProtoReader;
class ProtoWriter;

// What a type model knows of a message or an enumeration.
struct ProtoType {
    const char* name; // "Kavrin.Communication.BattleInfo.BattleBonuses"
    std::int32_t key; // its place in its model
    bool isEnumeration;
    void* (*create)();
    void (*destroy)(void* value);
    void (*write)(const void* value, ProtoWriter& writer);
    void (*read)(void* value, ProtoReader& reader);
};

// Every message and every enumeration has one, declared beside it.
template <class T>
const ProtoType& ProtoTypeOf() = delete;

template <class T>
concept ProtoValue = requires { ProtoTypeOf<T>(); };

// The members of an enumeration in the order in which its schema lists them.
template <class E>
inline constexpr auto Members = MembersOf(E());

template <class E>
constexpr bool IsMember(E value) {
    // Most numbers lie close together, so that one bit for each answers at once.
    constexpr auto lowest = std::uint32_t(*std::min_element(Members<E>.begin(), Members<E>.end()));
    constexpr std::uint64_t bits = [] {
        std::uint64_t result = 0;
        for (const E member : Members<E>)
            if (std::uint32_t(member) - lowest < 64)
                result |= std::uint64_t(1) << (std::uint32_t(member) - lowest);
        return result;
    }();
    const std::uint32_t place = std::uint32_t(value) - lowest;
    if (place < 64)
        return bits >> place & 1;
    return std::find(Members<E>.begin(), Members<E>.end(), value) != Members<E>.end();
}

// The servers may be newer than the game: a number without a member counts as the first one.
template <class E>
constexpr E MemberOf(std::int32_t number) {
    return IsMember(E(number)) ? E(number) : Members<E>[0];
}

} // namespace Kavrin::Communication
