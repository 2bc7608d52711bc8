#pragma once

#include "online/models/GameModel.h"
#include "store/rewards/StateAfterReward.h"
#include "store/videos/VideoAdsModel.h"

struct DailyLoginReward;

// Rewarded videos, for everybody who offers them: whether there is one, playing it, and claiming what it brings.
class VideoAdsService final : public GameModel<VideoAdsService> {
public:
    // A placement's name, and whether it has a video.
    Kavrin::Util::BaseLib::NDelegate<std::string, bool> VideoAvailabilityChanged;

    void Initialize(const LoginResponse& response) override;
    void Clear() override;

    // Nullptr before the server has named it.
    const Placement* GetPlacement(const std::string& name) const { return model ? model->GetPlacement(name) : nullptr; }
    bool IsVideoAdPlacementActive(const std::string& name) const { return GetPlacement(name); }
    bool IsLimitReached(const std::string& name) const;
    bool HasVideoAdReady(const std::string& name) const;
    std::vector<VideoAdRewardDefinition> GetClaimableRewards(const std::string& name) const;
    void CalculatePvPPercentageReward(std::int64_t entranceFee);

    // The callbacks get the server's answer, none when the video wasn't watched or the claim was refused, and whether it was
    // watched.
    template <class Response>
    using Claimed = Callback<void(const std::optional<Response>&, bool)>;

    void PlayVideoForSinglePlayerNoLives(std::int64_t currentCoinsPrize, Claimed<SinglePlayerNoLivesResponse> onDone);
    void PlayVideoForFreeKickShot(int stageId, const std::string& eventId, Claimed<SinglePlayerNoLivesResponse> onDone);
    void PlayVideoForFreeLivesInSagaEvent(const std::string& eventId, Claimed<SinglePlayerNoLivesResponse> onDone);
    void PlayVideoForMatchPackSpeedUp(int indexOfPack, Claimed<MatchPackUnlockSpeedUpResponse> onDone);

    // What the player had before his reward and has after it; the models know it already. Both are none when the video wasn't
    // watched or the claim was refused.
    using RewardClaimed = Callback<void(const std::optional<StateBeforePayment>&, const std::optional<StateAfterPayment>&)>;

    void PlayVideoForPvPMatchFinished(RewardClaimed onDone);
    void PlayVideoForFreeBall(RewardClaimed onDone);
    void PlayVideoForDailyBonus(int day, const Ptr<DailyLoginReward>& reward, RewardClaimed onDone);
    // Without a claim: the gift box and the goal pack are opened later, with this.
    void PlayVideoForGiftBox(Callback<void(const std::optional<VideoWatchedInfo>&)> onDone);
    void PlayVideoForGoalPack(Callback<void(const std::optional<VideoWatchedInfo>&)> onDone);
    void ClaimGiftBoxReward(const VideoWatchedInfo& video, RewardClaimed onDone);
    // A claim was refused: the next video brings the same.
    void KeepRewards(const std::string& name);

private:
    using Watched = Callback<void(const std::optional<VideoWatchedInfo>&)>;

    void PlayVideo(const std::string& name, Watched onDone);
    std::vector<VideoAdRewardDefinition> TakeRewards(const std::string& name);
    std::vector<VideoAdRewardInfo> TakeRewardInfos(const std::string& name);
    void OnVideoAvailabilityChanged(std::string name, bool isAvailable);

    Ptr<VideoAdsModel> model; // from one login to the next
    std::map<std::string, std::vector<VideoAdRewardDefinition>> claimed; // last, by placement
};
