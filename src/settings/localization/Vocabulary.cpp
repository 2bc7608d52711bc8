/*
 * Fills a vocabulary from the text of a language file and searches its keys. Load reads the
 * resource and passes its text through the constructor to Init, which parses it into the table.
 * The key searches all end in Search, which differs for them only in the test and the limit it is
 * given.
 */
#include "settings/localization/Vocabulary.h"

#include "engine/resources/NResources.h"
#include "platform/assets/TextAsset.h"
#include "platform/base/Culture.h"
#include "platform/base/Exception.h"
#include "platform/base/Log.h"

Vocabulary Vocabulary::Load(const std::string& resourcePath, const LanguageInfo& language) {
    if (resourcePath.empty())
        throw ArgumentException("Bad resources path.");
    const auto file = Kavrin::Util::EngineLib::NResources::Load<TextAsset>(resourcePath);
    // A missing file and an empty one are treated alike: the caller gets a vocabulary without
    // texts that still knows its language.
    if (file && !file->Text().empty())
        return Vocabulary(file->Text(), language);
    EngineLog::Warning("Cannot find Default Localization on path " + resourcePath +
                       ". You should probably run Embed Localizations.");
    return Vocabulary({}, language);
}

void Vocabulary::Init(std::string_view file, const LanguageInfo& language) {
    // Replaces the earlier table instead of adding to it. Only the address of the language is
    // kept, so the language must outlive this object.
    localization = LocalizationFileParser::Parse(file);
    languageInfo = &language;
}

bool Vocabulary::ContainsValue(const std::string& text) const {
    // Compares whole texts, entry by entry, so it costs more the larger the file is.
    return std::ranges::any_of(localization.Entries(), [&](const auto& entry) { return entry.second == text; });
}

std::vector<std::string> Vocabulary::Keys() const {
    return Search(0, [](const std::string&) { return true; });
}

std::vector<std::string> Vocabulary::Search(int maximum,
                                            const std::function<bool(const std::string& key)>& matches) const {
    std::vector<std::string> keys;
    for (const auto& [key, text] : localization.Entries()) {
        // A maximum of 0 or less means no limit. With 2, the loop stops at the entry after the
        // second match.
        if (maximum > 0 && int(keys.size()) == maximum)
            break;
        if (matches(key))
            keys.push_back(key);
    }
    return keys;
}

std::vector<std::string> Vocabulary::KeysThatBeginsWith(std::string_view prefix, int maximum) const {
    if (prefix.empty())
        throw ArgumentException("Search string cannot be null or empty.");
    // Compares by the rules of the current culture, unlike KeysThatContain, which looks for the
    // exact characters.
    return Search(maximum, [&](const std::string& key) { return Culture::Current().StartsWith(key, prefix); });
}

std::vector<std::string> Vocabulary::KeysThatContain(std::string_view text, int maximum) const {
    if (text.empty())
        throw ArgumentException("Search string cannot be null or empty.");
    return Search(maximum, [&](const std::string& key) { return key.find(text) != key.npos; });
}

std::vector<std::string> Vocabulary::KeysThatMatch(const Pattern& pattern, int maximum) const {
    return Search(maximum, [&](const std::string& key) { return pattern.Matches(key); });
}

std::vector<std::string> Vocabulary::SafeKeysThatBeginsWith(std::string_view prefix, int maximum) const {
    return prefix.empty() ? std::vector<std::string>() : KeysThatBeginsWith(prefix, maximum);
}

std::vector<std::string> Vocabulary::SafeKeysThatContain(std::string_view text, int maximum) const {
    return text.empty() ? std::vector<std::string>() : KeysThatContain(text, maximum);
}

std::vector<std::string> Vocabulary::SafeKeysThatMatch(std::string_view pattern, int maximum) const {
    // A pattern that can't be parsed gives an empty list, just as an empty one does.
    const std::optional<Pattern> parsed = Pattern::TryParse(pattern);
    return pattern.empty() || !parsed ? std::vector<std::string>() : KeysThatMatch(*parsed, maximum);
}
