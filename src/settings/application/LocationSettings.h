#pragma once

#include "engine/singletons/NSettings.h"

namespace Kavrin::Util::Localization {
class LanguageInfo;
}

// Where the services are, and the pages that the game opens.
class LocationSettings : public Kavrin::Util::Settings::NSettings<LocationSettings> {
public:
    virtual ~LocationSettings() = default;

    std::string CdnAddress; // ends in "/"
    std::string ServerAddress;
    int ServerPort = 0;
    std::string WeaverAddress;
    int WeaverPort = 0;
    std::string AnalyticsServerAddress;
    int AnalyticsServerPort = 0;
    std::string SettingsUrl;
    std::string UpdateAddress;
    std::string RateThisAppUrl;
    std::string InviteUrl; // with one placeholder
    std::string PrivacyPolicyUrl;
    std::string TermsOfServiceUrl;
    // Below CdnAddress: {0} is the version of the language files, {1} the language's code.
    std::string LocalizationFileUrlTemplate;

    virtual std::string GetLocalizationFileUrl(int localizationVersion,
                                               const Kavrin::Util::Localization::LanguageInfo& languageInfo) const;

    int GeoId() const { return geoId; }
    // Keeps the old one when this one isn't valid.
    void SetGeoId(int value);
    virtual bool IsGeoIdValid([[maybe_unused]] int geoId) const { return true; }

    // Other names for the game server.
    const std::string& DererozaAddress() const { return ServerAddress; }
    void SetDererozaAddress(const std::string& value) { ServerAddress = value; }
    int DererozaPort() const { return ServerPort; }
    void SetDererozaPort(int value) { ServerPort = value; }

private:
    int geoId = 1;

    REFLECTED(LocationSettings);
};
