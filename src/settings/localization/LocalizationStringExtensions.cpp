#include "settings/localization/LocalizationStringExtensions.h"

#include "platform/base/Culture.h"
#include "platform/base/Text.h"
#include "settings/localization/LanguageInfo.h"

#include <span>

using Kavrin::Util::Localization::LanguageInfo;

namespace {

struct Replacement {
    std::string_view lower;
    std::string_view upper;
};

constexpr Replacement Turkish[] = {{"ı", "I"}, {"i", "İ"}};
// Capitals have no accent.
constexpr Replacement Greek[] = {{"ά", "Α"}, {"έ", "Ε"}, {"ή", "Η"}, {"ί", "Ι"}, {"ΐ", "Ϊ"},
                                 {"ό", "Ο"}, {"ύ", "Υ"}, {"ϋ", "Ϋ"}, {"ΰ", "Ϋ"}, {"ώ", "Ω"}};
constexpr Replacement Romanian[] = {{"ț", "Ț"}, {"ș", "Ș"}};

std::span<const Replacement> ReplacementsOf(std::string_view languageCode) {
    if (languageCode == LanguageInfo::Turkish.Code)
        return Turkish;
    if (languageCode == LanguageInfo::Greek.Code)
        return Greek;
    if (languageCode == LanguageInfo::Romanian.Code)
        return Romanian;
    return {};
}

} // namespace

std::string LocalizationStringExtensions::ToUpper(std::string_view text, std::string_view languageCode) {
    std::string result(text);
    for (const auto& [lower, upper] : ReplacementsOf(languageCode))
        result = ReplaceAll(result, lower, upper);
    // The language of the game may be another one than the phone's: an English "i" has no dot above it on a Turkish phone.
    return Culture::Get(languageCode).ToUpper(result);
}
