#include "settings/localization/LocalizationSettings.h"

namespace Kavrin::Util::Localization {

namespace {

bool Names(const std::vector<std::string>& codes, const LanguageInfo& language) {
    return std::ranges::find(codes, language.Code) != codes.end();
}

} // namespace

DESCRIBE(LocalizationSettings) {
    type.Field("LanguageIdPreferenceKey", &LocalizationSettings::LanguageIdPreferenceKey)
        FIELDS(LocalizationSettings, EmbeddedLocalizationResourcePath, HardCodedLocalizationResourcePath)
        .Property<nullptr, &LocalizationSettings::SetLanguagesToRemove>("LanguagesToRemove")
        .Property<nullptr, &LocalizationSettings::SetAvailableLanguages>("AvailableLanguages");
}

DESCRIBE(LocalizationSettingsZU) {
    type.Base<LocalizationSettings>();
}

void LocalizationSettings::SetLanguagesToRemove(const std::vector<std::string>& codes) {
    for (LanguageInfo* language : SupportedLanguages)
        if (*language != LanguageInfo::AmericanEnglish && Names(codes, *language))
            language->Enabled = false;
}

void LocalizationSettings::SetAvailableLanguages(const std::vector<std::string>& codes) {
    std::erase_if(SupportedLanguages, [&](const LanguageInfo* language) {
        return *language != LanguageInfo::AmericanEnglish && *language != LanguageInfo::ShowKeysLang &&
               !Names(codes, *language);
    });
}

LocalizationSettingsZU::LocalizationSettingsZU() {
    SupportedLanguages = {
        &LanguageInfo::English,    &LanguageInfo::Danish,     &LanguageInfo::German,
        &LanguageInfo::Spanish,    &LanguageInfo::French,     &LanguageInfo::Indonesian,
        &LanguageInfo::Italian,    &LanguageInfo::Japanese,   &LanguageInfo::Korean,
        &LanguageInfo::Norvegian,  &LanguageInfo::Dutch,      &LanguageInfo::Polish,
        &LanguageInfo::Brasilian,  &LanguageInfo::Russian,    &LanguageInfo::Turkish,
        &LanguageInfo::Vietnamese, &LanguageInfo::SimplifiedChinese, &LanguageInfo::TaiwanChinese,
    };
    HardCodedLocalizationResourcePath.clear();
}

} // namespace Kavrin::Util::Localization
