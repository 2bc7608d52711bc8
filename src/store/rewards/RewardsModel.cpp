#include "store/rewards/RewardsModel.h"

#include "core/logger/NLog.h"
#include "login/user/LeaderboardsModel.h"
#include "online/channel/SocketIOSession.h"
#include "records/LoginRecords.h"
#include "store/rewards/ClaimWriter.h"

void RewardsModel::Initialize(const LoginResponse& response) {
    GameModel::Initialize(response);
    if (response.divisionInfo)
        LeagueRewards = response.divisionInfo->divisionReward;
    FreeGiftReward = nullptr;
    RefreshFreePack(response.freeGiftReward);
    GoalGiftReward = response.goalGiftReward;
    MatchPacks.assign(std::max<std::size_t>(response.matchPacks.size(), SlotCount), nullptr);
    RefreshMatchPacks(response.matchPacks);
    if (response.dailyLoginRewardsInfo)
        DailyLoginRewardsInfo = MakePtr<DailyLoginRewardsInfoWrapper>(*response.dailyLoginRewardsInfo);
}

void RewardsModel::Clear() {
    GameModel::Clear();
    ClearDailyLoginInfo();
}

int RewardsModel::CurrentlyUnlockingPackIndex() const {
    for (std::size_t i = 0; i < MatchPacks.size(); ++i)
        if (MatchPacks[i] && MatchPacks[i]->unlockInProgress && !MatchPacks[i]->IsReady())
            return int(i);
    return -1;
}

Ptr<MatchPackInfo> RewardsModel::CurrentlyUnlockingPackInfo() const {
    const int index = CurrentlyUnlockingPackIndex();
    return index < 0 ? nullptr : MatchPacks[std::size_t(index)];
}

void RewardsModel::RefreshFreePack(const Ptr<FreeGiftRewardInfo>& packs) {
    if (!packs)
        return;
    FreeGiftReward = packs;
    for (const Ptr<FreePackInfo>& pack : packs->rewardPack)
        pack->CalculateTimeWhenPackUnlocks();
}

void RewardsModel::RefreshGoalPack(const Ptr<GoalGiftRewardInfo>& pack) {
    if (pack)
        GoalGiftReward = pack;
}

void RewardsModel::RefreshMatchPacks(const std::vector<Ptr<MatchPackInfo>>& packs) {
    for (std::size_t i = 0; i < std::min(packs.size(), MatchPacks.size()); ++i) {
        MatchPacks[i] = packs[i];
        if (!packs[i])
            continue;
        packs[i]->index = int(i);
        packs[i]->CalculateTimeWhenPackUnlocks();
    }
    OnMatchPacksRefreshed.Dispatch();
}

template <class Response>
void RewardsModel::Claim(const char* event, const std::string& request, void (RewardsModel::*refresh)(const Response&),
                         PackCallback onDone, int priceInGems) {
    SocketIOSession::Instance().Ask(
        event, request,
        [this, refresh, priceInGems](const Response& response) {
            if (!response.packContent)
                throw InvalidOperationException("The answer has no pack.");
            const OpenedPack opened =
                OpenedPack::Apply(*response.packContent, LeaderboardsModel::Instance().MyDivisionBonusMultiplier(), priceInGems);
            (this->*refresh)(response);
            return opened;
        },
        std::move(onDone));
}

void RewardsModel::ClaimFreeGiftReward(PackCallback onDone) {
    Claim(MessageEvents::ClaimFreeGiftReward, WriteRecordJson(ClaimLoginRewardRequest{}), &RewardsModel::TakeFreePacks,
          std::move(onDone));
}

void RewardsModel::ClaimGoalPackReward(PackCallback onDone, const std::optional<VideoWatchedInfo>& video) {
    Claim(MessageEvents::ClaimGoalGiftReward, WriteDocumentJson(ClaimGoalPackRequest{video}), &RewardsModel::TakeGoalPack,
          std::move(onDone));
}

void RewardsModel::StartMatchPackUnlock(int index, Callback<void(bool)> onDone) {
    SocketIOSession::Instance().Ask(
        MessageEvents::UnlockMatchPack, WriteRecordJson(StartMatchPackUnlockRequest{index}),
        [this](const StartMatchPackUnlockResponse& response) {
            if (response.matchPacks.empty()) // a refusal
                throw InvalidOperationException("The answer has no packs.");
            RefreshMatchPacks(response.matchPacks);
            return true;
        },
        std::move(onDone));
}

void RewardsModel::OpenMatchPackReward(int index, Callback<void(PackType, const std::optional<OpenedPack>&)> onDone) {
    const PackType type = MatchPacks.at(std::size_t(index))->packInfo.typeId;
    Claim(MessageEvents::OpenMatchPack, WriteRecordJson(OpenMatchPackRequest{index}), &RewardsModel::TakeMatchPacks,
          Bind(this, [type, onDone](const std::optional<OpenedPack>& opened) {
              if (onDone)
                  onDone(type, opened);
          }));
}

void RewardsModel::InstantOpenMatchPack(int index, int priceInGems, bool isFromMatchEnd, PackCallback onDone) {
    Claim(MessageEvents::InstantOpenMatchPack, WriteRecordJson(InstantOpenMatchPackRequest{index, priceInGems}),
          isFromMatchEnd ? &RewardsModel::TakeNothing : &RewardsModel::TakeMatchPacks, std::move(onDone), priceInGems);
}

void RewardsModel::ClaimLeagueReward(int divisionBefore, PackCallback onDone) {
    SocketIOSession::Instance().Ask(
        MessageEvents::ClaimLeagueReward, MessageEvents::EmptyRequest,
        [divisionBefore](const Json& pack) -> std::optional<OpenedPack> {
            if (pack.IsNull())
                return std::nullopt;
            return OpenedPack::Apply(pack.As<PackContent>(),
                                     LeaderboardsModel::Instance().MyDivisionBonusMultiplier(divisionBefore));
        },
        std::move(onDone));
    LeagueRewards = nullptr;
}

void RewardsModel::ClaimDailyLoginReward(
    const DailyLoginRewardWrapper& today,
    Callback<void(const std::optional<StateBeforePayment>&, const std::optional<StateAfterPayment>&)> onDone) {
    SocketIOSession::Instance().Ask(
        MessageEvents::ClaimDailyLoginReward, WriteClaim(ClaimDailyLoginRewardRequest{today.Day, today.RewardMessage}),
        [this](const ClaimDailyLoginRewardResponse& response) {
            const std::optional<StateAfterPayment>& after = response.stateAfterClaiming;
            if (!after) // a refusal
                throw InvalidOperationException("The answer has no gift.");
            const auto before = StateAfterRewardProcessor::ProcessStateAfterReward(after);
            ClearDailyLoginInfo();
            return std::pair(before, after);
        },
        std::move(onDone));
}
