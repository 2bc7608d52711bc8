#pragma once

#include "platform/base/Culture.h"

#include <concepts>
#include <cstdint>
#include <optional>
#include <string_view>

// Numbers from texts. Blanks around them don't count. Only the digits 0 to 9 are read, and the separators are those of the
// invariant culture unless another is given.

// None when the text is no number, or one that the type can't hold.
template <class T>
    requires(std::integral<T> || std::floating_point<T>)
std::optional<T> TryParse(std::string_view text, const Culture& culture = Culture::Invariant());

// Throws FormatException for no number, OverflowException for one that the type can't hold.
template <class T>
    requires(std::integral<T> || std::floating_point<T>)
T Parse(std::string_view text, const Culture& culture = Culture::Invariant());

// "True" and "False", in any case.
template <>
std::optional<bool> TryParse<bool>(std::string_view text, const Culture& culture);
template <>
bool Parse<bool>(std::string_view text, const Culture& culture);
