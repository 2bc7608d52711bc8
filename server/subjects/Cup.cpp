#include "server/subjects/Cup.h"

#include "records/MessageEvents.h"
#include "records/events/FreeKickRecords.h"
#include "records/store/VideoRecords.h"
#include "server/game/GameServer.h"
#include "server/subjects/Account.h"
#include "server/subjects/Events.h"
#include "server/subjects/Packs.h"
#include "server/subjects/Videos.h"

#include <charconv>

// The free-kick cup: each shot wins a pack by what it was worth. A stage has one free shot, others come from videos and the
// store. Shots are never lost: they lie in their stage until a match uses them.

namespace {

constexpr const char* ShotPlacement = "FreeShotInFreeKickEvent";

struct StageShots {
    int stageId = 0;
    bool freeOnesUsed = false;
    int others = 0; // from videos and the store, not played yet

    REFLECT(StageShots, stageId, freeOnesUsed, others);
};

struct CupMatch {
    std::string eventId;
    int stageId = 0;
    int shots = 0;
    std::int64_t startTime = 0;
    std::vector<FreeKickGoalType> outcomes;

    REFLECT(CupMatch, eventId, stageId, shots, startTime, outcomes);
};

struct CupState {
    std::int64_t round = -1; // of the calendar
    std::vector<StageShots> stages;
    std::optional<CupMatch> match; // may outlive its cup

    REFLECT(CupState, round, stages, match);
};

void FillPacks(ServedPlayer& player, std::vector<EventRewardInfo>& rewards) {
    for (EventRewardInfo& reward : rewards)
        reward.pack = PackInfoOf(player, reward.pack.typeId, RewardLevel(player, reward.pack.level));
}

FreeKickMatchStartingMessage MatchOf(ServedPlayer& player, int stageId) {
    for (const Json& match : player.Server().World("freekick")["matches"].Items())
        if (match["stageId"].Integer() == stageId) {
            auto message = match.As<FreeKickMatchStartingMessage>();
            FillPacks(player, *message.possibleRewards);
            return message;
        }
    throw Refusal("there is no such stage");
}

// The player's cup within a request.
struct Cup {
    ServedPlayer& player;
    ServedEvent event;
    CupState& state;

    static std::optional<Cup> Find(ServedPlayer& player) {
        std::optional<ServedEvent> event = CurrentEvent(player, "freekick");
        if (!event)
            return std::nullopt;
        CupState& state = player.State<CupState>();
        if (state.round != event->round) {
            state.round = event->round;
            state.stages.clear();
        }
        return Cup{player, *std::move(event), state};
    }
    // Refused when his calendar doesn't show it.
    static Cup Of(ServedPlayer& player, const std::string& eventId) {
        std::optional<Cup> cup = Find(player);
        if (!cup || cup->event.info.eventId != eventId)
            throw Refusal("there is no such cup now");
        return *std::move(cup);
    }
    bool Runs() const { return event.PhaseAt(player.Server().Now()) == EventPhase::InProgress; }
    void MustRun() const {
        if (!Runs())
            throw Refusal("the cup doesn't run");
    }

    StageShots& ShotsOf(int stageId) const {
        for (StageShots& stage : state.stages)
            if (stage.stageId == stageId)
                return stage;
        return state.stages.emplace_back(StageShots{.stageId = stageId});
    }

    // As the player's game gets them: whatever he has is free.
    FreeKickStages Stages() const {
        auto stages = player.Server().World("freekick")["stages"].As<FreeKickStages>();
        for (const Ptr<FreeKickStage>& stage : stages) {
            FillPacks(player, stage->rewards);
            const int free = FreeShots(*stage);
            std::erase_if(stage->prices, [](const FreeKickPrice& price) { return price.freeShot; });
            if (free > 0)
                stage->prices.insert(stage->prices.begin(), {.amount = free, .freeShot = true});
        }
        return stages;
    }
    int FreeShots(const FreeKickStage& stage) const {
        const StageShots& shots = ShotsOf(stage.id);
        int free = shots.others;
        for (const FreeKickPrice& price : stage.prices)
            if (price.freeShot && !shots.freeOnesUsed)
                free += price.amount;
        return free;
    }

    bool IsPlaying() const { return state.match && !state.match->outcomes.empty(); }
    // A match without a shot behind it gives way, and its shots back.
    void Begin(int stageId, int shots) const {
        if (state.match)
            ShotsOf(state.match->stageId).others += state.match->shots;
        state.match = CupMatch{event.info.eventId, stageId, shots, player.Server().Now(), {}};
        FreeKickMatchStartingMessage message = MatchOf(player, stageId);
        message.numOfShots = shots;
        player.Push(MessageEvents::FreeKickMatchStarting, ToJson(message));
    }
};

Json StartMatch(ServedPlayer& player, const StartFreeKickMatchRequest& request) {
    const Cup cup = Cup::Of(player, request.eventId);
    cup.MustRun();
    if (cup.IsPlaying())
        throw Refusal("a match has begun already");
    for (const Ptr<FreeKickStage>& stage : player.Server().World("freekick")["stages"].As<FreeKickStages>())
        if (stage->id == request.stage) {
            const int shots = cup.FreeShots(*stage);
            if (shots < 1)
                break;
            StageShots& left = cup.ShotsOf(stage->id);
            left.freeOnesUsed = true;
            left.others = 0;
            cup.Begin(stage->id, shots);
            return Json::Object().Set("success", true);
        }
    throw Refusal("the stage has no shots left");
}

CupMatch& RunningMatch(ServedPlayer& player, const std::string& eventId) {
    CupState& state = player.State<CupState>();
    if (!state.match || state.match->eventId != eventId)
        throw Refusal("no match of that cup runs");
    return *state.match;
}

Json ReportShot(ServedPlayer& player, const FreeKickMatchStatusUpdateRequest& request) {
    CupMatch& match = RunningMatch(player, request.eventId);
    const int shots = int(match.outcomes.size()) + 1;
    if (shots > match.shots)
        throw Refusal("no shot is left");
    const FreeKickMatchStartingMessage stage = MatchOf(player, match.stageId);
    CheckEventShot(stage.matchSettings, stage.levelInfo, request.goalType, shots, player.Server().Now() - match.startTime);
    match.outcomes.push_back(request.goalType);
    return Json::Object();
}

Json FinishMatch(ServedPlayer& player, const FreeKickMatchFinishMatch& request) {
    const CupMatch match = RunningMatch(player, request.eventId);
    if (int(match.outcomes.size()) < match.shots)
        throw Refusal("shots are left");
    player.State<CupState>().match.reset();
    Json steps = Json::List();
    const FreeKickMatchStartingMessage stage = MatchOf(player, match.stageId);
    for (const FreeKickGoalType outcome : match.outcomes)
        for (const EventRewardInfo& reward : *stage.possibleRewards)
            if (reward.goalType == outcome)
                steps.Add(GiveReward(player, {.pack = PackRewardItem{reward.pack.typeId, reward.pack.level}}));
    return Json::Object().Set("stateAfterMatchFinished", Json::Object().Set("temporaryStates", std::move(steps)));
}

Json AddShotForVideo(ServedPlayer& player, const FreeKickShotRequest& request) {
    const Cup cup = Cup::Of(player, request.eventId);
    cup.MustRun();
    MatchOf(player, request.stageId);
    const Json& reward = player.Server().World("videos")["Placements"][ShotPlacement]["ClientData"]["rewards"][std::size_t(0)];
    if (request.amountOfLives != reward["guaranteedReward"]["numberOfFreeKickEventLives"].Integer())
        throw Refusal("the video brings another number of shots");
    CountVideo(player, ShotPlacement);
    cup.ShotsOf(request.stageId).others += request.amountOfLives;
    TellVideos(player);
    return Json::Object().Set("success", true);
}

} // namespace

Json ActiveCupMatchOf(ServedPlayer& player) {
    std::optional<CupMatch>& match = player.State<CupState>().match;
    const auto isItsStage = [&](const Json& stage) { return stage["stageId"].Integer() == match->stageId; };
    if (match && std::ranges::none_of(player.Server().World("freekick")["matches"].Items(), isItsStage))
        match.reset(); // the world no longer has it
    if (!match)
        return nullptr;
    match->startTime = std::min(match->startTime, player.Server().Now()); // the clock may have run ahead
    ActiveFreeKickMatch active{MatchOf(player, match->stageId), {match->shots - int(match->outcomes.size()), match->outcomes}};
    active.matchStartingMessage.numOfShots = match->shots;
    return ToJson(active);
}

bool PlaysCup(ServedPlayer& player) { return player.IsConnected() && player.State<CupState>().match; }

bool GiveBoughtShots(ServedPlayer& player, const std::string& productId, const std::string& stageId) {
    const std::optional<Cup> cup = Cup::Find(player);
    int id = -1;
    std::from_chars(stageId.data(), stageId.data() + stageId.size(), id);
    if (!cup || !cup->Runs())
        return false;
    for (const Ptr<FreeKickStage>& stage : cup->Stages())
        for (const FreeKickPrice& price : stage->prices)
            if (stage->id == id && !productId.empty() && price.productId == productId) {
                if (cup->IsPlaying())
                    cup->ShotsOf(id).others += price.amount;
                else
                    cup->Begin(id, price.amount);
                return true;
            }
    return false;
}

void AddCup(GameServer& server) {
    server.On<GetFreeKickEventRequest>(MessageEvents::GetFreeKickEvent,
                                       [](ServedPlayer& player, const GetFreeKickEventRequest& request) {
                                           return ToJson(GetFreeKickEventResponse{Cup::Of(player, request.eventId).Stages()});
                                       });
    server.On<StartFreeKickMatchRequest>(MessageEvents::StartFreeKickMatch, StartMatch);
    server.On<FreeKickMatchStatusUpdateRequest>(MessageEvents::UpdateFreeKickMatchStatus, ReportShot);
    server.On<FreeKickMatchFinishMatch>(MessageEvents::FreeKickMatchFinish, FinishMatch);
    server.On<FreeKickShotRequest>(MessageEvents::VideoAdFreeKickShot, AddShotForVideo);
}
