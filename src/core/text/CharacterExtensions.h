#pragma once

#include "platform/base/Text.h"

namespace Kavrin::Util::BaseLib::CharacterExtensions {

inline bool IsNewLine(char32_t character) { return character == U'\n' || character == U'\r'; }
// Also digits of other scripts.
inline bool IsDigit(char32_t character) { return ::IsDigit(character); }

} // namespace Kavrin::Util::BaseLib::CharacterExtensions
