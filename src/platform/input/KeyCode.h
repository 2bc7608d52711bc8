#pragma once

// Numbers of keys. Letters and digits have those of their characters, in lower case.
namespace KeyCode {

constexpr int None = 0;
constexpr int Backspace = 8;
constexpr int Tab = 9;
constexpr int Return = 13;
constexpr int Escape = 27; // the device's back key, too
constexpr int Space = 32;

} // namespace KeyCode
