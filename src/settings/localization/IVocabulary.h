#pragma once

#include "platform/base/Pattern.h"
#include "settings/localization/LanguageInfo.h"

#include <string>
#include <vector>

// The texts of one language. Searches give keys in the order of the language's file, at most so many; a maximum below 1
// is no limit.
class IVocabulary {
public:
    using LanguageInfo = Kavrin::Util::Localization::LanguageInfo;

    virtual ~IVocabulary() = default;

    // None while there are no texts.
    virtual const LanguageInfo* GetLanguageInfo() const = 0;

    // Nullptr when the key is missing.
    virtual const std::string* Get(const std::string& key) const = 0;
    const std::string* operator[](const std::string& key) const { return Get(key); }
    virtual bool ContainsKey(const std::string& key) const = 0;
    virtual bool ContainsValue(const std::string& text) const = 0;
    virtual std::vector<std::string> Keys() const = 0;

    // Throw ArgumentException for an empty text.
    virtual std::vector<std::string> KeysThatBeginsWith(std::string_view prefix, int maximum = 0) const = 0;
    virtual std::vector<std::string> KeysThatContain(std::string_view text, int maximum = 0) const = 0;
    virtual std::vector<std::string> KeysThatMatch(const Pattern& pattern, int maximum = 0) const = 0;

    // Find nothing for an empty text, and for what is no pattern.
    virtual std::vector<std::string> SafeKeysThatBeginsWith(std::string_view prefix, int maximum = 0) const = 0;
    virtual std::vector<std::string> SafeKeysThatContain(std::string_view text, int maximum = 0) const = 0;
    virtual std::vector<std::string> SafeKeysThatMatch(std::string_view pattern, int maximum = 0) const = 0;
};
