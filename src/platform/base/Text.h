#pragma once

#include <string>
#include <string_view>

// Texts are UTF-8. Lengths, indexes and cuts that a player can notice count UTF-16 units and never split a pair; what
// doesn't decode counts as the replacement character.

std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);
std::string ToUtf8(char32_t character);

int Utf16Length(std::string_view text);
// The byte at which a unit starts; for the second half of a pair, where the pair does. Throws beyond the end.
std::size_t ByteIndexOf(std::string_view text, int utf16Index);
int Utf16IndexOf(std::string_view text, std::size_t byteIndex);
// Throws ArgumentOutOfRangeException when the range isn't inside the text.
std::string Substring(std::string_view text, int start);
std::string Substring(std::string_view text, int start, int length);

// By the Unicode tables, whatever the culture.
bool IsWhiteSpace(char32_t character);
bool IsDigit(char32_t character);
bool IsLetter(char32_t character);
bool IsLower(char32_t character);

// Also true for the empty text.
bool IsWhiteSpace(std::string_view text);
std::string_view Trim(std::string_view text);
bool EqualsIgnoreCase(std::string_view left, std::string_view right);
// The same text for all texts that differ in upper and lower case only.
std::string FoldCase(std::string_view text);
std::string ReplaceAll(std::string_view text, std::string_view from, std::string_view to);
