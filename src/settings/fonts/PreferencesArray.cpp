#include "settings/fonts/PreferencesArray.h"

#include "platform/base/Format.h"
#include "platform/base/Parse.h"
#include "platform/device/Preferences.h"

// Numbers are written the same in every language, so that a change of the player's language loses none.

namespace {

constexpr char NumberSeparator = '|';
constexpr char TextSeparator = '\n';

bool SetTexts(const std::string& key, char separator, const std::vector<std::string>& texts) {
    if (texts.empty())
        return false;
    std::string joined = texts.front();
    for (std::size_t i = 1; i < texts.size(); ++i)
        joined += separator + texts[i];
    Preferences::SetText(key, joined);
    return true;
}

std::vector<std::string> GetTexts(const std::string& key, char separator) {
    if (!Preferences::HasKey(key))
        return {};
    std::vector<std::string> texts(1);
    for (const char character : Preferences::GetText(key)) {
        if (character == separator)
            texts.emplace_back();
        else
            texts.back() += character;
    }
    return texts;
}

template <class T>
bool SetValues(const std::string& key, const std::vector<T>& values) {
    std::vector<std::string> texts;
    for (const T value : values)
        texts.push_back(ToInvariantText(value));
    return SetTexts(key, NumberSeparator, texts);
}

template <class T>
std::vector<T> GetValues(const std::string& key) {
    std::vector<T> values;
    for (const std::string& text : GetTexts(key, NumberSeparator))
        values.push_back(Parse<T>(text));
    return values;
}

template <class T>
std::vector<T> GetValues(const std::string& key, T defaultValue, int defaultSize) {
    return Preferences::HasKey(key) ? GetValues<T>(key) : std::vector<T>(std::size_t(defaultSize), defaultValue);
}

} // namespace

namespace PreferencesArray {

bool SetIntArray(const std::string& key, const std::vector<std::int32_t>& array) { return SetValues(key, array); }
std::vector<std::int32_t> GetIntArray(const std::string& key) { return GetValues<std::int32_t>(key); }
std::vector<std::int32_t> GetIntArray(const std::string& key, std::int32_t defaultValue, int defaultSize) {
    return GetValues(key, defaultValue, defaultSize);
}

bool SetFloatArray(const std::string& key, const std::vector<float>& array) { return SetValues(key, array); }
std::vector<float> GetFloatArray(const std::string& key) { return GetValues<float>(key); }
std::vector<float> GetFloatArray(const std::string& key, float defaultValue, int defaultSize) {
    return GetValues(key, defaultValue, defaultSize);
}

bool SetBoolArray(const std::string& key, const std::vector<bool>& array) { return SetValues(key, array); }
std::vector<bool> GetBoolArray(const std::string& key) { return GetValues<bool>(key); }
std::vector<bool> GetBoolArray(const std::string& key, bool defaultValue, int defaultSize) {
    return GetValues(key, defaultValue, defaultSize);
}

bool SetStringArray(const std::string& key, const std::vector<std::string>& array) {
    return SetTexts(key, TextSeparator, array);
}
bool SetStringArray(const std::string& key, char separator, const std::vector<std::string>& array) {
    return SetTexts(key, separator, array);
}
std::vector<std::string> GetStringArray(const std::string& key) { return GetTexts(key, TextSeparator); }
std::vector<std::string> GetStringArray(const std::string& key, char separator) { return GetTexts(key, separator); }
std::vector<std::string> GetStringArray(const std::string& key, const std::string& defaultValue, int defaultSize) {
    return Preferences::HasKey(key) ? GetStringArray(key)
                                    : std::vector<std::string>(std::size_t(defaultSize), defaultValue);
}

bool SetVector3(const std::string& key, const Vector3& vector) {
    return SetFloatArray(key, {vector.x, vector.y, vector.z});
}

Vector3 GetVector3(const std::string& key) {
    const std::vector<float> values = GetFloatArray(key);
    return values.size() < 3 ? Vector3() : Vector3{values[0], values[1], values[2]};
}

} // namespace PreferencesArray
