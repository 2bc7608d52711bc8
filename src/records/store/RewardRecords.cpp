#include "records/store/RewardRecords.h"

#include "core/time/NTime.h"
#include "core/time/TimeUtils.h"

#include <cmath>

static std::int64_t Now() { return Kavrin::Util::BaseLib::TimeUtils::ToEpochTimestamp(Kavrin::Util::BaseLib::NTime::UtcNow()); }

void MatchPackInfo::CalculateTimeWhenPackUnlocks() { TimeWhenPackUnlocks = Now() + timeLeftForUnlock; }

void FreePackInfo::CalculateTimeWhenPackUnlocks() { TimeWhenPackUnlocks = Now() + timeLeftForUnlock; }

TimeSpan MatchPackInfo::TimeLeft() const { return TimeSpan::FromMilliseconds(double(TimeWhenPackUnlocks - Now())); }

TimeSpan FreePackInfo::TimeLeft() const { return TimeSpan::FromMilliseconds(double(TimeWhenPackUnlocks - Now())); }

TimeSpan GoalGiftRewardInfo::TimeLeft() const {
    return TimeSpan::FromMilliseconds(double(timeWhenBecomesAvailable - Now()));
}

int MatchPackInfo::GemsRequiredForInstantUnlock() const {
    if (!unlockInProgress)
        return instantOpenPriceInGems;
    if (timeLeftForUnlock <= 0)
        return 0;
    const double left = double(TimeWhenPackUnlocks - Now()) / double(timeLeftForUnlock);
    return int(std::ceil(float(left * instantOpenPriceInGems)));
}
