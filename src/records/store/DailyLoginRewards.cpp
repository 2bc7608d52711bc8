#include "records/store/DailyLoginRewards.h"

DailyLoginRewardWrapper::RewardType DailyLoginRewardWrapper::GetRewardType(const DailyLoginReward& reward) {
    if (reward.currencies && reward.currencies->coins > 0)
        return RewardType::Coins;
    if (reward.currencies && reward.currencies->gems > 0)
        return RewardType::Gems;
    return reward.ball ? RewardType::Ball : RewardType::Pack;
}

DailyLoginRewardsInfoWrapper::DailyLoginRewardsInfoWrapper(const DailyLoginRewardsInfo& info)
    : Day(info.currentDay), IsClaimed(info.claimed) {
    for (const Ptr<DailyLoginReward>& reward : info.dailyRewards)
        Rewards.push_back(MakePtr<DailyLoginRewardWrapper>(reward ? reward : MakePtr<DailyLoginReward>(), int(Rewards.size()) + 1, Day));
    TodayReward = Rewards.at(std::size_t(Day - 1));
}
