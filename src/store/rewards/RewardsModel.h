#pragma once

#include "core/delegates/NDelegate.h"
#include "online/models/GameModel.h"
#include "records/pvp/DivisionRecords.h"
#include "records/store/DailyLoginRewards.h"
#include "records/store/RewardRecords.h"
#include "squad/packs/OpenedPack.h"
#include "store/rewards/StateAfterReward.h"

// The packs that the player is given or has won, and their claims.
class RewardsModel final : public GameModel<RewardsModel> {
public:
    static constexpr int SlotCount = 4;

    Kavrin::Util::BaseLib::NDelegate<> OnMatchPacksRefreshed;
    Ptr<DivisionRewardInfo> LeagueRewards;
    Ptr<FreeGiftRewardInfo> FreeGiftReward;
    Ptr<GoalGiftRewardInfo> GoalGiftReward;
    std::vector<Ptr<MatchPackInfo>> MatchPacks; // an empty slot is none
    Ptr<DailyLoginRewardsInfoWrapper> DailyLoginRewardsInfo; // none once it was claimed

    void Initialize(const LoginResponse& response) override;
    void Clear() override;
    void ClearDailyLoginInfo() { DailyLoginRewardsInfo = nullptr; }

    bool HasLeagueReward() const { return LeagueRewards && LeagueRewards->previousPosition > 0; }
    // The first one whose time runs; -1 and none without one.
    int CurrentlyUnlockingPackIndex() const;
    Ptr<MatchPackInfo> CurrentlyUnlockingPackInfo() const;
    bool IsAnyPackUnlocking() const { return CurrentlyUnlockingPackIndex() >= 0; }

    // None changes nothing.
    void RefreshFreePack(const Ptr<FreeGiftRewardInfo>& packs);
    void RefreshGoalPack(const Ptr<GoalGiftRewardInfo>& pack);
    // The slots beyond the list stay.
    void RefreshMatchPacks(const std::vector<Ptr<MatchPackInfo>>& packs);

    // Gets none when the server refused or its answer couldn't be read; nothing has changed then.
    using PackCallback = Callback<void(const std::optional<OpenedPack>&)>;

    void ClaimFreeGiftReward(PackCallback onDone);
    void ClaimGoalPackReward(PackCallback onDone, const std::optional<VideoWatchedInfo>& video = {});
    // Gets whether its time runs now.
    void StartMatchPackUnlock(int index, Callback<void(bool)> onDone);
    void OpenMatchPackReward(int index, Callback<void(PackType, const std::optional<OpenedPack>&)> onDone);
    // From the match's end, index -1 is the pack that found no slot.
    void InstantOpenMatchPack(int index, int priceInGems, bool isFromMatchEnd, PackCallback onDone);
    // The division is that of the season. None also when there was nothing to give.
    void ClaimLeagueReward(int divisionBefore, PackCallback onDone);
    // Gets what the player had before and has after it, none of both after a refusal.
    void ClaimDailyLoginReward(const DailyLoginRewardWrapper& today,
                               Callback<void(const std::optional<StateBeforePayment>&, const std::optional<StateAfterPayment>&)> onDone);

private:
    template <class Response>
    void Claim(const char* event, const std::string& request, void (RewardsModel::*refresh)(const Response&), PackCallback onDone,
               int priceInGems = 0);
    void TakeFreePacks(const OpenFreePackResponse& response) { RefreshFreePack(response.freePacks); }
    void TakeGoalPack(const OpenGoalPackResponse& response) { RefreshGoalPack(response.goalPack); }
    void TakeMatchPacks(const OpenMatchPackResponse& response) { RefreshMatchPacks(response.matchPacks); }
    void TakeNothing(const OpenMatchPackResponse&) {}
};
