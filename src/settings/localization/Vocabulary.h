/*
 * Keeps the parsed texts of a language file together with a pointer to the language they are in.
 * Lookups by key go to the table directly, and searches walk through its entries. The plain
 * searches for a prefix or a part throw on empty input, while their Safe forms return an empty
 * list.
 */
#pragma once

#include "settings/localization/IVocabulary.h"
#include "settings/localization/LocalizationFileParser.h"

#include <functional>

// The texts of one language file.
class Vocabulary final : public IVocabulary {
public:
    // Nothing.
    Vocabulary() = default;
    Vocabulary(std::string_view file, const LanguageInfo& language) { Init(file, language); }
    // From the game's own files. Logs a warning when there is none.
    static Vocabulary Load(const std::string& resourcePath, const LanguageInfo& language);

    void Init(std::string_view file, const LanguageInfo& language);

    const LanguageInfo* GetLanguageInfo() const override { return languageInfo; }
    void SetLanguageInfo(const LanguageInfo* value) { languageInfo = value; }

    // Null when the key is missing; ContainsKey is built on that.
    const std::string* Get(const std::string& key) const override { return localization.Find(key); }
    bool ContainsKey(const std::string& key) const override { return Get(key); }
    bool ContainsValue(const std::string& text) const override;
    std::vector<std::string> Keys() const override;

    // The default maximum of 0 returns every match, here and in the searches below.
    std::vector<std::string> KeysThatBeginsWith(std::string_view prefix, int maximum = 0) const override;
    std::vector<std::string> KeysThatContain(std::string_view text, int maximum = 0) const override;
    std::vector<std::string> KeysThatMatch(const Pattern& pattern, int maximum = 0) const override;
    std::vector<std::string> SafeKeysThatBeginsWith(std::string_view prefix, int maximum = 0) const override;
    std::vector<std::string> SafeKeysThatContain(std::string_view text, int maximum = 0) const override;
    std::vector<std::string> SafeKeysThatMatch(std::string_view pattern, int maximum = 0) const override;

private:
    std::vector<std::string> Search(int maximum, const std::function<bool(const std::string& key)>& matches) const;

    LocalizationTable localization;
    // Not owned. Null until Init or SetLanguageInfo sets it.
    const LanguageInfo* languageInfo = nullptr;
};
