#include "settings/application/LocationSettings.h"

#include "platform/base/Format.h"
#include "settings/localization/LanguageInfo.h"

DESCRIBE(LocationSettings) {
    type.Field("CdnAddress", &LocationSettings::CdnAddress)
        FIELDS(LocationSettings, ServerAddress, ServerPort)
        .Property<&LocationSettings::DererozaAddress, &LocationSettings::SetDererozaAddress>("DererozaAddress")
        .Property<&LocationSettings::DererozaPort, &LocationSettings::SetDererozaPort>("DererozaPort")
        FIELDS(LocationSettings, WeaverAddress, WeaverPort, AnalyticsServerAddress, AnalyticsServerPort, SettingsUrl,
               UpdateAddress, RateThisAppUrl, InviteUrl, PrivacyPolicyUrl, TermsOfServiceUrl,
               LocalizationFileUrlTemplate)
        .Property<&LocationSettings::GeoId, &LocationSettings::SetGeoId>("GeoId");
}

std::string LocationSettings::GetLocalizationFileUrl(
    int localizationVersion, const Kavrin::Util::Localization::LanguageInfo& languageInfo) const {
    return FormatInvariant(CdnAddress + LocalizationFileUrlTemplate, localizationVersion, languageInfo.Code);
}

void LocationSettings::SetGeoId(int value) {
    if (IsGeoIdValid(value))
        geoId = value;
}
