/*
 * Describes the settings class to the reflection system by pairing the name of each setting with a
 * pointer to its member. The defaults are in the header.
 */
#include "settings/modules/OptionalModulesSettings.h"

// The header names the same members in REFLECT, so a new setting has to be entered in both lists.
// The names are plain strings: a misspelt one still builds, a wrong member doesn't.
DESCRIBE(OptionalModulesSettings) {
    type.Field("SeamlessLoginEnabled", &OptionalModulesSettings::SeamlessLoginEnabled)
        .Field("HelpshiftEnabled", &OptionalModulesSettings::HelpshiftEnabled)
        .Field("AppsFlyerEnabled", &OptionalModulesSettings::AppsFlyerEnabled)
        .Field("SocialNetworkTimeOutDuration", &OptionalModulesSettings::SocialNetworkTimeOutDuration)
        .Field("ListOfLowEndGPUs", &OptionalModulesSettings::ListOfLowEndGPUs)
        .Field("DnsResolveTimeoutMillis", &OptionalModulesSettings::DnsResolveTimeoutMillis)
        .Field("DnsCacheTimeToLiveSeconds", &OptionalModulesSettings::DnsCacheTimeToLiveSeconds)
        .Field("DnsResolveRetryCount", &OptionalModulesSettings::DnsResolveRetryCount)
        .Field("EnabledAssetBundlePatchingDefaultEnabled",
               &OptionalModulesSettings::EnabledAssetBundlePatchingDefaultEnabled)
        .Field("EnabledAssetBundlePatchingRawEnabled", &OptionalModulesSettings::EnabledAssetBundlePatchingRawEnabled)
        .Field("VideoPlaybackEnabled", &OptionalModulesSettings::VideoPlaybackEnabled);
}
