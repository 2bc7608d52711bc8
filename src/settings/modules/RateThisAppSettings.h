#pragma once

#include "engine/singletons/NSettings.h"

// When players are asked to rate the game. The game server decides it now; the settings service still sends these.
class RateThisAppSettings : public Kavrin::Util::Settings::NSettings<RateThisAppSettings> {
public:
    virtual ~RateThisAppSettings() = default;

    bool Enabled = false;
    bool RewardUser = false;
    std::vector<int> NumberOfDaysBeforeRemindingUserArray;
    int NumberOfDaysUntilUserCanRateAgain = 0;
    int NumberOfDaysBeforeUserCanRate = 0;
    int FirstBucketSize = 0;
    int SecondBucketSize = 0;

    REFLECT(RateThisAppSettings, Enabled, RewardUser, NumberOfDaysBeforeRemindingUserArray,
            NumberOfDaysUntilUserCanRateAgain, NumberOfDaysBeforeUserCanRate, FirstBucketSize, SecondBucketSize);
};

class RateThisAppSettingsZu final : public RateThisAppSettings {
public:
    // Nullptr when others are live.
    static RateThisAppSettingsZu* Instance() {
        return dynamic_cast<RateThisAppSettingsZu*>(&RateThisAppSettings::Instance());
    }

    int MinArenaLevel = 1;
    int NumOfConsuctiveWins = 3;
    int DaysAfterDeclining = 3;
    int DaysRepeatedRating = 0;

    REFLECT_DERIVED(RateThisAppSettingsZu, RateThisAppSettings, MinArenaLevel, NumOfConsuctiveWins,
                    DaysAfterDeclining, DaysRepeatedRating);
};
