#include "store/videos/VideoAdsModel.h"

#include "online/channel/SocketIOSession.h"
#include "online/models/ArenasModel.h"
#include "platform/base/Json.h"
#include "store/videos/DiscreteDistribution.h"

VideoAdsModel::VideoAdsModel(std::int64_t userId)
    : provider(MakePtr<FacebookVideoAdProvider>("FacebookVideoAds", userId)) {
    provider->VideoAvailabilityChangedEvent += Bind<&VideoAdsModel::OnVideoAvailabilityChanged>(this);
    SocketIOSession::Instance().Subscribe(MessageEvents::VideoAdsBroadcast, Bind<&VideoAdsModel::OnBroadcastReceived>(this));
}

VideoAdsModel::~VideoAdsModel() {
    SocketIOSession::Instance().Unsubscribe(MessageEvents::VideoAdsBroadcast,
                                            Bind<&VideoAdsModel::OnBroadcastReceived>(this));
    provider->Clear();
}

const Placement* VideoAdsModel::GetPlacement(const std::string& name) const {
    const auto found = allPlacements.find(name);
    return found == allPlacements.end() ? nullptr : &found->second;
}

const std::string* VideoAdsModel::AdUnit(const Placement& placement) const {
    const auto found = placement.ProviderDashboardPlacementIds.find(provider->Name());
    return found == placement.ProviderDashboardPlacementIds.end() ? nullptr : &found->second;
}

void VideoAdsModel::OnBroadcastReceived(const std::string& json) { PopulatePlacements(ReadJson<VideoAdBroadcast>(json)); }

void VideoAdsModel::PopulatePlacements(const VideoAdBroadcast& broadcast) {
    for (const auto& [name, sent] : broadcast.Placements) {
        Placement& placement = allPlacements[name] = sent;
        if (name == PvPMatchFinishedPlacement)
            continue;
        for (VideoAdReward& reward : placement.clientData.rewards) {
            if (reward.guaranteedReward)
                reward.guaranteedReward = Repack(*reward.guaranteedReward);
            else if (reward.possibleRewards)
                for (VideoAdPossibleReward& possible : *reward.possibleRewards)
                    possible.reward = Repack(possible.reward);
        }
        // What was drawn waits for its claim.
        const auto [claimable, isNew] = claimableRewards.try_emplace(name);
        if (!placement.Enabled && !isNew)
            claimable->second.clear();
        else if (claimable->second.empty())
            claimable->second = Roll(placement.clientData);
    }
    for (const auto& [name, placement] : broadcast.Placements) {
        const std::string* const adUnit = AdUnit(placement);
        if (placement.Enabled && adUnit && !provider->HasVideoAdReady(*adUnit))
            provider->FetchVideo(*adUnit);
    }
    PlacementsUpdated.Dispatch();
}

std::vector<VideoAdRewardDefinition> VideoAdsModel::Roll(const ClientData& data) {
    std::vector<VideoAdRewardDefinition> drawn;
    for (const VideoAdReward& reward : data.rewards) {
        if (reward.guaranteedReward) {
            drawn.push_back(*reward.guaranteedReward);
        } else if (reward.possibleRewards && !reward.possibleRewards->empty()) {
            DiscreteDistribution<VideoAdRewardDefinition> distribution;
            for (const VideoAdPossibleReward& possible : *reward.possibleRewards)
                distribution.AddElement(possible.reward, possible.probability);
            if (const VideoAdRewardDefinition* const definition = distribution.GetRandomElement())
                drawn.push_back(*definition);
        }
    }
    return drawn;
}

// A share of the entrance fee, but never a handful.
static std::int64_t ShareOfFee(std::int64_t fee, int percent) {
    constexpr float LeastCoins = 200;
    return std::int64_t(std::max(float(fee) * (float(percent) / 100), LeastCoins));
}

VideoAdRewardDefinition VideoAdsModel::Repack(const VideoAdRewardDefinition& definition) {
    const Ptr<ArenaInfo> arena = ArenasModel::Instance().MaxUnlockedArena();
    if (!arena)
        return definition;
    if (definition.currencyBonusMultiplierInPercent) {
        const Currencies coins{
            .coins = ShareOfFee(arena->coinsEntryFee, *definition.currencyBonusMultiplierInPercent), .gems = 0};
        return {.rewardInfo = VideoAdRewardInfo{.currencies = coins}};
    }
    if (definition.rewardInfo && definition.rewardInfo->pack && definition.rewardInfo->pack->level == 0) {
        VideoAdRewardInfo info{.pack = definition.rewardInfo->pack};
        info.pack->level = arena->level;
        return {.rewardInfo = info};
    }
    return definition;
}

void VideoAdsModel::CalculatePvPPercentageReward(std::int64_t entranceFee) {
    const auto found = allPlacements.find(PvPMatchFinishedPlacement);
    if (found == allPlacements.end())
        return;
    std::vector<VideoAdRewardDefinition> rewards;
    for (VideoAdReward& reward : found->second.clientData.rewards) {
        if (!reward.guaranteedReward)
            continue;
        VideoAdRewardDefinition& definition = *reward.guaranteedReward;
        if (definition.currencyBonusMultiplierInPercent)
            definition.rewardInfo = VideoAdRewardInfo{
                .currencies = Currencies{.coins = ShareOfFee(entranceFee, *definition.currencyBonusMultiplierInPercent),
                                         .gems = 0}};
        rewards.push_back(definition);
    }
    claimableRewards[PvPMatchFinishedPlacement] = std::move(rewards);
}

void VideoAdsModel::OnVideoAvailabilityChanged(std::string, std::string adUnit, bool isAvailable) {
    std::vector<std::string> changed;
    for (const auto& [name, placement] : allPlacements)
        if (const std::string* const unit = AdUnit(placement); placement.Enabled && unit && *unit == adUnit)
            changed.push_back(name);
    for (const std::string& name : changed)
        VideoAvailabilityChanged.Dispatch(name, isAvailable);
}
