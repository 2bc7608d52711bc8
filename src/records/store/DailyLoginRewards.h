#pragma once

#include "records/squad/PackRecords.h"
#include "records/store/RewardRecords.h"
#include "records/store/StateAfterPayment.h"

// The calendar of gifts for those who come every day.

// As a rule one of them.
struct DailyLoginReward {
    std::optional<Currencies> currencies;
    std::optional<PackRewardItem> pack;
    std::optional<BallRewardItem> ball;

    REFLECT(DailyLoginReward, currencies, pack, ball);
};

struct DailyLoginRewardsInfo {
    std::vector<Ptr<DailyLoginReward>> dailyRewards; // the first day first
    int currentDay = 0;                              // from 1
    bool claimed = false;

    REFLECT(DailyLoginRewardsInfo, dailyRewards, currentDay, claimed);
};

struct ClaimDailyLoginRewardRequest {
    int day = 0;
    Ptr<DailyLoginReward> reward; // as it came

    REFLECT(ClaimDailyLoginRewardRequest, day, reward);
};

struct ClaimDailyLoginRewardResponse {
    std::optional<StateAfterPayment> stateAfterClaiming;

    REFLECT(ClaimDailyLoginRewardResponse, stateAfterClaiming);
};

struct ClaimVideoAdDailyLoginRewardRequest {
    int day = 0;
    Ptr<DailyLoginReward> reward;
    std::optional<VideoWatchedInfo> videoWatchedInfo;

    REFLECT(ClaimVideoAdDailyLoginRewardRequest, day, reward, videoWatchedInfo);
};

struct ClaimVideoAdDailyLoginRewardResponse {
    bool status = false; // doubled
    std::optional<StateAfterPayment> stateAfterClaiming;

    REFLECT(ClaimVideoAdDailyLoginRewardResponse, status, stateAfterClaiming);
};

// One day.
class DailyLoginRewardWrapper {
public:
    enum class State { Completed = 0, Claimable = 1, NotClaimable = 2 };
    enum class RewardType { Gems = 0, Coins = 1, Ball = 2, Pack = 3 };

    DailyLoginRewardWrapper(Ptr<DailyLoginReward> reward, int day, int currentDay)
        : Day(day), RewardState(day < currentDay    ? State::Completed
                                : day == currentDay ? State::Claimable
                                                    : State::NotClaimable),
          Type(GetRewardType(*reward)), RewardMessage(std::move(reward)) {}

    static RewardType GetRewardType(const DailyLoginReward& reward);

    const int Day;
    const State RewardState;
    const RewardType Type;
    const Ptr<DailyLoginReward> RewardMessage;

    const std::optional<Currencies>& CurrencyReward() const { return RewardMessage->currencies; }
    const std::optional<BallRewardItem>& BallReward() const { return RewardMessage->ball; }
    const std::optional<PackRewardItem>& PackReward() const { return RewardMessage->pack; }
};

class DailyLoginRewardsInfoWrapper {
public:
    // Throws when today isn't among the days.
    explicit DailyLoginRewardsInfoWrapper(const DailyLoginRewardsInfo& info);

    std::vector<Ptr<DailyLoginRewardWrapper>> Rewards;
    int Day = 0;
    bool IsClaimed = false;
    Ptr<DailyLoginRewardWrapper> TodayReward;
};
