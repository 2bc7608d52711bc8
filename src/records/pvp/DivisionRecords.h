#pragma once

#include "records/squad/PackRecords.h"

// The weekly league, as the login tells it.

struct DivisionPackInfo {
    int position = 0;
    PackInfo packInfo;

    PackType typeId() const { return packInfo.typeId; }

    REFLECT(DivisionPackInfo, position, packInfo);
};

struct DivisionRewardBonusInfo {
    int division = 0;
    double bonusMultiplier = 0; // 0.3 is 30 % more cards in every pack

    REFLECT(DivisionRewardBonusInfo, division, bonusMultiplier);
};

// How the last season ended.
struct DivisionRewardInfo {
    int currentDivision = 0;
    int previousDivision = 0;
    int previousPosition = 0; // from 1 on while a reward waits
    std::int64_t previousPoints = 0;
    std::optional<DivisionPackInfo> divisionPack;

    REFLECT(DivisionRewardInfo, currentDivision, previousDivision, previousPosition, previousPoints, divisionPack);
};

struct DivisionInfo {
    int division = 0;
    int maxPromotionPosition = 0;
    int minRelegationPosition = 0;
    std::vector<DivisionPackInfo> divisionPacks;
    std::vector<DivisionRewardBonusInfo> divisionRewardBonuses; // the highest division last
    Ptr<DivisionRewardInfo> divisionReward;

    REFLECT(DivisionInfo, division, maxPromotionPosition, minRelegationPosition, divisionPacks, divisionRewardBonuses,
            divisionReward);
};
