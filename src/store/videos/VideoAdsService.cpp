#include "store/videos/VideoAdsService.h"

#include "analytics/tracking/TXAnalytics.h"
#include "online/channel/SocketIOSession.h"
#include "platform/base/Guid.h"
#include "platform/base/Log.h"
#include "records/LoginRecords.h"
#include "store/rewards/ClaimWriter.h"

namespace {

// The answer, none for a refusal.
template <class Response, class Request>
void Claim(const char* eventName, const Request& request, VideoAdsService::Claimed<Response> onDone) {
    SocketIOSession::Instance().Ask(
        eventName, WriteClaim(request), [](const Response& response) { return response; },
        Bind([onDone, video = request.videoWatchedInfo](const std::optional<Response>& answer) {
            bool isPaid = answer.has_value();
            if constexpr (requires { answer->success; })
                isPaid = answer && answer->success;
            if (!isPaid && video)
                VideoAdsService::Instance().KeepRewards(video->placementName);
            if (onDone)
                onDone(answer, true);
        }));
}

// With the reward given to the models.
template <class Request>
void ClaimReward(const char* eventName, const Request& request, VideoAdsService::RewardClaimed onDone) {
    Claim<GiftBoxResponse>(eventName, request, Bind([onDone](const std::optional<GiftBoxResponse>& answer, bool) {
                               std::optional<StateAfterPayment> after;
                               if (answer && answer->success)
                                   after = {answer->temporaryStates};
                               onDone(StateAfterRewardProcessor::ProcessStateAfterReward(after), after);
                           }));
}

// Each of them with an id of its own.
void TrackRewards(const std::string& name, const std::vector<VideoAdRewardDefinition>& definitions) {
    for (const VideoAdRewardDefinition& definition : definitions) {
        const VideoAdRewardInfo reward = definition.rewardInfo.value_or(VideoAdRewardInfo());
        if (reward.ball)
            TXAnalytics::TrackVideoAdBallClaim(name, NewGuid(), reward.ball->typeId);
        if (reward.pack)
            TXAnalytics::TrackVideoAdPackClaim(name, NewGuid(), int(reward.pack->typeId));
        if (reward.player)
            TXAnalytics::TrackVideoAdPlayerClaim(name, NewGuid(), reward.player->id);
        if (reward.currencies)
            TXAnalytics::TrackVideoAdCurrenciesClaim(name, NewGuid(), reward.currencies->coins, reward.currencies->gems);
    }
}

template <class T>
const T& FirstOrDefault(const std::vector<T>& items) {
    static const T None{};
    return items.empty() ? None : items.front();
}

} // namespace

void VideoAdsService::Initialize(const LoginResponse& response) {
    model = MakePtr<VideoAdsModel>(
        response.userInfoExtended ? response.userInfoExtended->userInfo.userIdentity.userId : 0);
    model->VideoAvailabilityChanged += Bind<&VideoAdsService::OnVideoAvailabilityChanged>(this);
}

void VideoAdsService::Clear() {
    GameModel::Clear();
    model = nullptr;
    claimed.clear();
}

void VideoAdsService::OnVideoAvailabilityChanged(std::string name, bool isAvailable) {
    VideoAvailabilityChanged.Dispatch(name, isAvailable);
}

bool VideoAdsService::IsLimitReached(const std::string& name) const {
    const Placement* const placement = GetPlacement(name);
    return !placement || !placement->Enabled;
}

bool VideoAdsService::HasVideoAdReady(const std::string& name) const {
    const Placement* const placement = GetPlacement(name);
    if (!placement || !placement->Enabled) {
        EngineLog::Info(placement ? "Placement is not active. Limit has been reached probably"
                                  : "Placement or provider are null. Broadcast wasn't received yet!");
        return false;
    }
    const std::string* const adUnit = model->AdUnit(*placement);
    return adUnit && model->GetBestProvider().HasVideoAdReady(*adUnit);
}

std::vector<VideoAdRewardDefinition> VideoAdsService::GetClaimableRewards(const std::string& name) const {
    return model ? model->ClaimableRewards(name) : std::vector<VideoAdRewardDefinition>();
}

void VideoAdsService::CalculatePvPPercentageReward(std::int64_t entranceFee) {
    if (model)
        model->CalculatePvPPercentageReward(entranceFee);
}

std::vector<VideoAdRewardDefinition> VideoAdsService::TakeRewards(const std::string& name) {
    return model ? claimed[name] = std::exchange(model->ClaimableRewards(name), {}) : std::vector<VideoAdRewardDefinition>();
}

void VideoAdsService::KeepRewards(const std::string& name) {
    const Placement* const placement = GetPlacement(name);
    if (!placement)
        return;
    if (model->ClaimableRewards(name).empty())
        model->ClaimableRewards(name) = claimed[name];
    if (const std::string* const adUnit = model->AdUnit(*placement))
        model->GetBestProvider().FetchVideo(*adUnit);
}

std::vector<VideoAdRewardInfo> VideoAdsService::TakeRewardInfos(const std::string& name) {
    const std::vector<VideoAdRewardDefinition> rewards = TakeRewards(name);
    TrackRewards(name, rewards);
    std::vector<VideoAdRewardInfo> infos;
    for (const VideoAdRewardDefinition& definition : rewards)
        if (definition.rewardInfo)
            infos.push_back(*definition.rewardInfo);
    return infos;
}

void VideoAdsService::PlayVideo(const std::string& name, Watched onDone) {
    const Placement* const placement = GetPlacement(name);
    const std::string* const adUnit = placement ? model->AdUnit(*placement) : nullptr;
    if (!adUnit) {
        onDone(std::nullopt);
        return;
    }
    VideoAdProvider& provider = model->GetBestProvider();
    provider.ShowVideo(*adUnit, Bind(this, [onDone, video = VideoWatchedInfo{provider.Name(), name}](bool wasWatched) {
        onDone(wasWatched ? std::optional(video) : std::nullopt);
    }));
}

void VideoAdsService::PlayVideoForSinglePlayerNoLives(std::int64_t currentCoinsPrize,
                                                      Claimed<SinglePlayerNoLivesResponse> onDone) {
    PlayVideo(VideoAdsModel::SinglePlayerNoLivesPlacement,
              Bind(this, [this, currentCoinsPrize, onDone](const std::optional<VideoWatchedInfo>& video) {
                  if (!video) {
                      onDone(std::nullopt, false);
                      return;
                  }
                  const std::vector<VideoAdRewardDefinition> rewards = TakeRewards(video->placementName);
                  const VideoAdRewardDefinition& reward = FirstOrDefault(rewards);
                  const float share = float(reward.currencyBonusMultiplierInPercent.value_or(0)) / 100;
                  Claim<SinglePlayerNoLivesResponse>(
                      MessageEvents::VideoAdSinglePlayerNoLives,
                      SinglePlayerNoLivesRequest{
                          .amountOfLives = reward.numberOfSingleplayerLives.value_or(0),
                          .amountOfCoins = std::int64_t(std::nearbyint(float(currentCoinsPrize) * share)),
                          .videoWatchedInfo = video},
                      onDone);
              }));
}

void VideoAdsService::PlayVideoForFreeKickShot(int stageId, const std::string& eventId,
                                               Claimed<SinglePlayerNoLivesResponse> onDone) {
    PlayVideo(VideoAdsModel::FreeKickFreeShotPlacement,
              Bind(this, [this, stageId, eventId, onDone](const std::optional<VideoWatchedInfo>& video) {
                  if (!video) {
                      onDone(std::nullopt, false);
                      return;
                  }
                  const std::vector<VideoAdRewardDefinition> rewards = TakeRewards(video->placementName);
                  TrackRewards(video->placementName, rewards);
                  Claim<SinglePlayerNoLivesResponse>(
                      MessageEvents::VideoAdFreeKickShot,
                      FreeKickShotRequest{
                          .stageId = stageId,
                          .eventId = eventId,
                          .amountOfLives = FirstOrDefault(rewards).numberOfFreeKickEventLives.value_or(0),
                          .videoWatchedInfo = video},
                      onDone);
              }));
}

void VideoAdsService::PlayVideoForFreeLivesInSagaEvent(const std::string& eventId,
                                                       Claimed<SinglePlayerNoLivesResponse> onDone) {
    PlayVideo(VideoAdsModel::FreeLivesInSagaEventPlacement,
              Bind(this, [this, eventId, onDone](const std::optional<VideoWatchedInfo>& video) {
                  if (!video) {
                      onDone(std::nullopt, false);
                      return;
                  }
                  const std::vector<VideoAdRewardDefinition> rewards = TakeRewards(video->placementName);
                  Claim<SinglePlayerNoLivesResponse>(
                      MessageEvents::VideoAdFreeLivesInSagaEvent,
                      AddLivesSagaEventRequest{
                          .eventId = eventId,
                          .amountOfLives = FirstOrDefault(rewards).numberOfFreeKickEventLives.value_or(0),
                          .videoWatchedInfo = video},
                      onDone);
              }));
}

void VideoAdsService::PlayVideoForMatchPackSpeedUp(int indexOfPack, Claimed<MatchPackUnlockSpeedUpResponse> onDone) {
    PlayVideo(VideoAdsModel::MatchPackUnlockSpeedUpPlacement,
              Bind(this, [this, indexOfPack, onDone](const std::optional<VideoWatchedInfo>& video) {
                  if (!video) {
                      onDone(std::nullopt, false);
                      return;
                  }
                  const std::vector<VideoAdRewardDefinition> rewards = TakeRewards(video->placementName);
                  Claim<MatchPackUnlockSpeedUpResponse>(
                      MessageEvents::VideoAdMatchPackSpeedUp,
                      MatchPackUnlockSpeedUpRequest{
                          .indexOfPack = indexOfPack,
                          .speedUpIntervalInSeconds = FirstOrDefault(rewards).matchPackSpeedUpInSeconds.value_or(0),
                          .videoWatchedInfo = video},
                      onDone);
              }));
}

void VideoAdsService::PlayVideoForPvPMatchFinished(RewardClaimed onDone) {
    PlayVideo(VideoAdsModel::PvPMatchFinishedPlacement,
              Bind(this, [this, onDone](const std::optional<VideoWatchedInfo>& video) {
                  if (video)
                      ClaimReward(MessageEvents::VideoAdPvPMatchFinished,
                                  PvPMatchFinishedRequest{TakeRewardInfos(video->placementName), video}, onDone);
                  else
                      onDone(std::nullopt, std::nullopt);
              }));
}

void VideoAdsService::PlayVideoForFreeBall(RewardClaimed onDone) {
    PlayVideo(VideoAdsModel::FreeBallPlacement, Bind(this, [this, onDone](const std::optional<VideoWatchedInfo>& video) {
                  if (!video) {
                      onDone(std::nullopt, std::nullopt);
                      return;
                  }
                  const std::vector<VideoAdRewardInfo> rewards = TakeRewardInfos(video->placementName);
                  ClaimReward(MessageEvents::VideoAdAddBall, FreeBallRequest{FirstOrDefault(rewards), video}, onDone);
              }));
}

void VideoAdsService::PlayVideoForDailyBonus(int day, const Ptr<DailyLoginReward>& reward, RewardClaimed onDone) {
    PlayVideo(VideoAdsModel::DailyBonusPlacement, Bind(this, [=](const std::optional<VideoWatchedInfo>& video) {
                  if (!video) {
                      onDone(std::nullopt, std::nullopt);
                      return;
                  }
                  Claim<ClaimVideoAdDailyLoginRewardResponse>(
                      MessageEvents::ClaimVideoAdDailyLoginReward, ClaimVideoAdDailyLoginRewardRequest{day, reward, video},
                      Bind([onDone](const std::optional<ClaimVideoAdDailyLoginRewardResponse>& answer, bool) {
                          const std::optional<StateAfterPayment> after =
                              answer && answer->status ? answer->stateAfterClaiming : std::nullopt;
                          onDone(StateAfterRewardProcessor::ProcessStateAfterReward(after), after);
                      }));
              }));
}

void VideoAdsService::PlayVideoForGiftBox(Watched onDone) { PlayVideo(VideoAdsModel::GiftBoxPlacement, std::move(onDone)); }
void VideoAdsService::PlayVideoForGoalPack(Watched onDone) {
    PlayVideo(VideoAdsModel::GoalPackPlacement, std::move(onDone));
}

void VideoAdsService::ClaimGiftBoxReward(const VideoWatchedInfo& video, RewardClaimed onDone) {
    ClaimReward(MessageEvents::VideoAdGiftbox, GiftBoxRequest{TakeRewardInfos(video.placementName), video}, std::move(onDone));
}
