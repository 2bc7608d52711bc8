#include "settings/modules/RateThisAppSettings.h"

DESCRIBE(RateThisAppSettings) {
    type.Field("Enabled", &RateThisAppSettings::Enabled)
        .Field("RewardUser", &RateThisAppSettings::RewardUser)
        .Field("NumberOfDaysBeforeRemindingUserArray", &RateThisAppSettings::NumberOfDaysBeforeRemindingUserArray)
        .Field("NumberOfDaysUntilUserCanRateAgain", &RateThisAppSettings::NumberOfDaysUntilUserCanRateAgain)
        .Field("NumberOfDaysBeforeUserCanRate", &RateThisAppSettings::NumberOfDaysBeforeUserCanRate)
        .Field("FirstBucketSize", &RateThisAppSettings::FirstBucketSize)
        .Field("SecondBucketSize", &RateThisAppSettings::SecondBucketSize);
}

DESCRIBE(RateThisAppSettingsZu) {
    type.Base<RateThisAppSettings>()
        .Field("MinArenaLevel", &RateThisAppSettingsZu::MinArenaLevel)
        .Field("NumOfConsuctiveWins", &RateThisAppSettingsZu::NumOfConsuctiveWins)
        .Field("DaysAfterDeclining", &RateThisAppSettingsZu::DaysAfterDeclining)
        .Field("DaysRepeatedRating", &RateThisAppSettingsZu::DaysRepeatedRating);
}
