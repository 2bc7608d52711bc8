#pragma once

#include "engine/singletons/NSettings.h"

// Switches and limits of parts of the game that it could do without.
class OptionalModulesSettings : public Kavrin::Util::Settings::NSettings<OptionalModulesSettings> {
public:
    virtual ~OptionalModulesSettings() = default;

    bool SeamlessLoginEnabled = true;
    bool HelpshiftEnabled = false;
    bool AppsFlyerEnabled = false;
    int SocialNetworkTimeOutDuration = 10; // seconds
    // A graphics chip whose name holds one of them is a slow one.
    std::vector<std::string> ListOfLowEndGPUs;
    int DnsResolveTimeoutMillis = 2000;
    // How long the address of a server is remembered.
    int DnsCacheTimeToLiveSeconds = 3600;
    int DnsResolveRetryCount = 2;
    // Whether only what changed is downloaded.
    bool EnabledAssetBundlePatchingDefaultEnabled = true;
    bool EnabledAssetBundlePatchingRawEnabled = true;
    bool VideoPlaybackEnabled = false;

    REFLECT(OptionalModulesSettings, SeamlessLoginEnabled, HelpshiftEnabled, AppsFlyerEnabled,
            SocialNetworkTimeOutDuration, ListOfLowEndGPUs, DnsResolveTimeoutMillis, DnsCacheTimeToLiveSeconds,
            DnsResolveRetryCount, EnabledAssetBundlePatchingDefaultEnabled, EnabledAssetBundlePatchingRawEnabled,
            VideoPlaybackEnabled);
};
