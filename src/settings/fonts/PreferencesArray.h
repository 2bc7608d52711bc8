#pragma once

#include "platform/math/Vector3.h"

#include <cstdint>
#include <string>
#include <vector>

// Lists that the device keeps between runs, each as one text. An empty list isn't stored: what was there before stays,
// and the answer is false. Those that are missing read as empty, or as so many copies of a default.
namespace PreferencesArray {

bool SetIntArray(const std::string& key, const std::vector<std::int32_t>& array);
std::vector<std::int32_t> GetIntArray(const std::string& key);
std::vector<std::int32_t> GetIntArray(const std::string& key, std::int32_t defaultValue, int defaultSize);

bool SetFloatArray(const std::string& key, const std::vector<float>& array);
std::vector<float> GetFloatArray(const std::string& key);
std::vector<float> GetFloatArray(const std::string& key, float defaultValue, int defaultSize);

bool SetBoolArray(const std::string& key, const std::vector<bool>& array);
std::vector<bool> GetBoolArray(const std::string& key);
std::vector<bool> GetBoolArray(const std::string& key, bool defaultValue, int defaultSize);

// The texts must not hold the separator.
bool SetStringArray(const std::string& key, const std::vector<std::string>& array);
bool SetStringArray(const std::string& key, char separator, const std::vector<std::string>& array);
std::vector<std::string> GetStringArray(const std::string& key);
std::vector<std::string> GetStringArray(const std::string& key, char separator);
std::vector<std::string> GetStringArray(const std::string& key, const std::string& defaultValue, int defaultSize);

bool SetVector3(const std::string& key, const Vector3& vector);
// Zero when it is missing.
Vector3 GetVector3(const std::string& key);

} // namespace PreferencesArray
