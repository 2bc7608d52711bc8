#pragma once

#include "engine/singletons/NSettings.h"
#include "settings/localization/LanguageInfo.h"

namespace Kavrin::Util::Localization {

// Which languages players can choose, and where the texts that come with the game are.
class LocalizationSettings : public Settings::NSettings<LocalizationSettings> {
public:
    virtual ~LocalizationSettings() = default;

    std::vector<LanguageInfo*> SupportedLanguages = {&LanguageInfo::AmericanEnglish};
    // Under which the device keeps the player's language.
    std::string LanguageIdPreferenceKey = "CachedLanguageId";
    std::string EmbeddedLocalizationResourcePath = "Localizations/DefaultLocalization";
    // Texts of the login; empty for none.
    std::string HardCodedLocalizationResourcePath = "Localizations/Login_hard_coded";

    // By code. American English always stays.
    void SetLanguagesToRemove(const std::vector<std::string>& codes);
    // Keeps only these, American English and the translators' one.
    void SetAvailableLanguages(const std::vector<std::string>& codes);

    virtual std::string AdditionalLocalDiff() const { return {}; }

    REFLECTED(LocalizationSettings);
};

// Those of the game.
class LocalizationSettingsZU final : public LocalizationSettings {
public:
    LocalizationSettingsZU();

    REFLECTED(LocalizationSettingsZU);
};

} // namespace Kavrin::Util::Localization
