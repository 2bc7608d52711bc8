#include "server/subjects/Videos.h"

#include "records/MessageEvents.h"
#include "server/game/GameServer.h"
#include "server/subjects/Account.h"
#include "server/subjects/Balls.h"
#include "server/subjects/Packs.h"
#include "server/subjects/SinglePlayer.h"
#include "server/subjects/Squad.h"
#include "server/subjects/Subjects.h"
#include "server/subjects/Wallet.h"

namespace {

struct VideosState {
    std::int64_t day = 0;
    std::map<std::string, int> watched; // of that day, by placement
    std::optional<std::int64_t> duelFee; // what the last duel has cost, until a sponsor has paid his share of it

    REFLECT(VideosState, day, watched, duelFee);
};

VideosState& VideosOf(ServedPlayer& player) {
    VideosState& state = player.State<VideosState>();
    CorrectDay(player, state.day);
    if (const std::int64_t today = TodayOf(player); state.day < today) // he may have flown west
        state = {.day = today, .duelFee = state.duelFee};
    return state;
}

// Placements whose claims the server knows.
constexpr const char* AfterDuel = "PvPMatchFinished";
constexpr const char* Placements[] = {"SinglePlayerNoLives", "MatchPackUnlockSpeedUp", "FreeBall", "GiftBox", "GoalPack",
                                      "FreeLivesInSagaEvent", "FreeShotInFreeKickEvent", "DoubleDailyLoginReward", AfterDuel};

std::vector<VideoAdReward> RewardsOf(ServedPlayer& player, const std::string& placement) {
    return player.Server().World("videos")["Placements"][placement]["ClientData"]["rewards"].As<std::vector<VideoAdReward>>();
}

// A share of the best arena's fee, or of what the duel before has cost, and never less than is worth a video.
Currencies CoinsByPercent(ServedPlayer& player, const std::string& placement, int percent) {
    const Json& arena = player.Server().World("arenas")["arenas"][std::size_t(AccountOf(player).bestArena)];
    const std::int64_t fee = placement == AfterDuel ? VideosOf(player).duelFee.value_or(0) : arena["coinsEntryFee"].Integer();
    return {.coins = std::max<std::int64_t>(200, fee * percent / 100)};
}

// The client has worked it out: coins by their share, packs for an arena. It rolls ahead, so the arena may have been an earlier
// one.
bool Brings(ServedPlayer& player, const std::string& placement, const VideoAdRewardDefinition& definition, const VideoAdRewardInfo& reward) {
    if (definition.currencyBonusMultiplierInPercent)
        return !reward.pack && !reward.ball && !reward.player && reward.currencies && reward.currencies->gems == 0 &&
               reward.currencies->coins >= 0 &&
               reward.currencies->coins <= CoinsByPercent(player, placement, *definition.currencyBonusMultiplierInPercent).coins;
    if (!definition.rewardInfo)
        return false;
    VideoAdRewardInfo expected = *definition.rewardInfo;
    if (expected.pack && expected.pack->level == 0 && reward.pack)
        expected.pack->level = std::clamp(reward.pack->level, 0, AccountOf(player).bestArena);
    return WriteDocumentJson(expected) == WriteDocumentJson(reward);
}

bool Brings(ServedPlayer& player, const std::string& placement, const VideoAdReward& entry, const VideoAdRewardInfo& reward) {
    if (entry.guaranteedReward)
        return Brings(player, placement, *entry.guaranteedReward, reward);
    const std::vector<VideoAdPossibleReward> possible = entry.possibleRewards.value_or(std::vector<VideoAdPossibleReward>());
    return std::any_of(possible.begin(), possible.end(),
                       [&](const VideoAdPossibleReward& one) { return Brings(player, placement, one.reward, reward); });
}

// Each entry of the placement brings one reward at most, and they come in the entries' order.
Json ClaimRewards(ServedPlayer& player, const std::string& placement, const std::vector<VideoAdRewardInfo>& claimed) {
    const std::vector<VideoAdReward> entries = RewardsOf(player, placement);
    auto entry = entries.begin();
    for (const VideoAdRewardInfo& reward : claimed) {
        entry = std::find_if(entry, entries.end(), [&](const VideoAdReward& one) { return Brings(player, placement, one, reward); });
        if (entry == entries.end())
            throw Refusal("the video brings something else");
        ++entry;
    }
    CountVideo(player, placement);
    Json steps = Json::List();
    for (const VideoAdRewardInfo& reward : claimed)
        steps.Add(GiveReward(player, reward));
    TellVideos(player);
    return Json::Object().Set("success", true).Set("temporaryStates", std::move(steps));
}

} // namespace

void SponsorDuel(ServedPlayer& player, std::int64_t fee) { VideosOf(player).duelFee = fee; }

bool HasVideo(ServedPlayer& player, const std::string& placement) {
    const Json& limit = player.Server().World("videos")["limits"][placement];
    return AccountOf(player).bestArena >= limit["fromArena"].Integer() &&
           VideosOf(player).watched[placement] < limit["perDay"].Integer();
}

void CountVideo(ServedPlayer& player, const std::string& placement) {
    if (!HasVideo(player, placement))
        throw Refusal("no video is left for " + placement);
    ++VideosOf(player).watched[placement];
}

void TellVideos(ServedPlayer& player) {
    Json placements = Json::Object();
    for (const char* const name : Placements) {
        Json placement = player.Server().World("videos")["Placements"][name];
        placements.Set(name, placement.Set("Enabled", HasVideo(player, name)));
    }
    player.Push(MessageEvents::VideoAdsBroadcast, Json::Object().Set("Placements", std::move(placements)));
}

Json GiveReward(ServedPlayer& player, const VideoAdRewardInfo& reward) {
    Json step = Json::Object().Set("currencies", nullptr).Set("pack", nullptr).Set("squad", nullptr).Set("balls", nullptr);
    if (reward.currencies) {
        Wallet(player).Add(*reward.currencies);
        step.Set("currencies", Wallet(player).Document());
    }
    if (reward.pack)
        step.Set("pack", OpenPack(player, reward.pack->typeId, RewardLevel(player, reward.pack->level)));
    if (reward.ball) {
        GiveBalls(player, reward.ball->TypeId(), reward.ball->amount);
        step.Set("balls", ToJson(BallsOf(player)));
    }
    if (reward.player) {
        GiveCopies(player, reward.player->id, reward.player->amount);
        step.Set("squad", SquadDocument(player));
    }
    return step;
}

void AddVideos(GameServer& server) {
    server.AfterLogin(TellVideos);
    server.On<SinglePlayerNoLivesRequest>(
        MessageEvents::VideoAdSinglePlayerNoLives, [](ServedPlayer& player, const SinglePlayerNoLivesRequest&) {
            ClaimPromisedVideo(player); // it was counted when its life was played
            TellVideos(player);
            return Json::Object().Set("success", true);
        });
    server.On<MatchPackUnlockSpeedUpRequest>(
        MessageEvents::VideoAdMatchPackSpeedUp, [](ServedPlayer& player, const MatchPackUnlockSpeedUpRequest& request) {
            const std::string placement = "MatchPackUnlockSpeedUp";
            const std::vector<VideoAdReward> rewards = RewardsOf(player, placement);
            const std::int64_t seconds = rewards.at(0).guaranteedReward->matchPackSpeedUpInSeconds.value_or(0);
            if (request.speedUpIntervalInSeconds < 0 || request.speedUpIntervalInSeconds > seconds)
                throw Refusal("the video saves less time");
            CountVideo(player, placement);
            SpeedUpMatchPack(player, request.indexOfPack, request.speedUpIntervalInSeconds * 1000);
            TellVideos(player);
            return Json::Object().Set("success", true).Set("matchPacks", MatchPacksOf(player));
        });
    server.On<FreeBallRequest>(MessageEvents::VideoAdAddBall, [](ServedPlayer& player, const FreeBallRequest& request) {
        if (!request.rewardInfo)
            throw Refusal("no ball is named");
        return ClaimRewards(player, "FreeBall", {*request.rewardInfo});
    });
    server.On<GiftBoxRequest>(MessageEvents::VideoAdGiftbox, [](ServedPlayer& player, const GiftBoxRequest& request) {
        return ClaimRewards(player, "GiftBox", request.rewardInfo);
    });
    server.On<PvPMatchFinishedRequest>(
        MessageEvents::VideoAdPvPMatchFinished, [](ServedPlayer& player, const PvPMatchFinishedRequest& request) {
            if (!VideosOf(player).duelFee)
                throw Refusal("no duel has ended since the last one");
            Json answer = ClaimRewards(player, AfterDuel, request.rewardInfo);
            VideosOf(player).duelFee.reset();
            return answer;
        });
}
