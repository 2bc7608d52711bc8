#pragma once

#include <cstdint>
#include <string>

// The few values that the game keeps from one run to the next, by key. Usable from every thread. Two games at
// once keep what either has changed.
namespace Preferences {

bool HasKey(const std::string& key);
// 0 or empty when the key is missing or holds something else.
std::int32_t GetInt(const std::string& key);
float GetFloat(const std::string& key);
std::string GetText(const std::string& key);

void SetInt(const std::string& key, std::int32_t value);
// Throws ArgumentException for what is no finite number.
void SetFloat(const std::string& key, float value);
void SetText(const std::string& key, std::string value);
void DeleteKey(const std::string& key);

// At once. It happens by itself within half a second of a change, and when the game is paused or ends.
void Save();

} // namespace Preferences
