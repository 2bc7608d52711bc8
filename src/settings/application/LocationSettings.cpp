#include "settings/application/LocationSettings.h"

#include "platform/base/Format.h"
#include "settings/localization/LanguageInfo.h"

DESCRIBE(LocationSettings) {
    type.Field("CdnAddress", &LocationSettings::CdnAddress)
        .Field("ServerAddress", &LocationSettings::ServerAddress)
        .Field("ServerPort", &LocationSettings::ServerPort)
        .Property<&LocationSettings::DererozaAddress, &LocationSettings::SetDererozaAddress>("DererozaAddress")
        .Property<&LocationSettings::DererozaPort, &LocationSettings::SetDererozaPort>("DererozaPort")
        .Field("WeaverAddress", &LocationSettings::WeaverAddress)
        .Field("WeaverPort", &LocationSettings::WeaverPort)
        .Field("AnalyticsServerAddress", &LocationSettings::AnalyticsServerAddress)
        .Field("AnalyticsServerPort", &LocationSettings::AnalyticsServerPort)
        .Field("SettingsUrl", &LocationSettings::SettingsUrl)
        .Field("UpdateAddress", &LocationSettings::UpdateAddress)
        .Field("RateThisAppUrl", &LocationSettings::RateThisAppUrl)
        .Field("InviteUrl", &LocationSettings::InviteUrl)
        .Field("PrivacyPolicyUrl", &LocationSettings::PrivacyPolicyUrl)
        .Field("TermsOfServiceUrl", &LocationSettings::TermsOfServiceUrl)
        .Field("LocalizationFileUrlTemplate", &LocationSettings::LocalizationFileUrlTemplate)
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
