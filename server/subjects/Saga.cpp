#include "server/subjects/Saga.h"

#include "records/MessageEvents.h"
#include "records/events/SagaRecords.h"
#include "server/game/GameServer.h"
#include "server/subjects/Account.h"
#include "server/subjects/Events.h"
#include "server/subjects/Videos.h"
#include "server/subjects/Wallet.h"

#include <charconv>

// The saga: whoever passes a stage gets his life back, and whoever passes them all a share of the pool. The players he shares it
// with are the crowd of the world's data.

namespace {

constexpr const char* LivesPlacement = "FreeLivesInSagaEvent";
constexpr int MostFriends = 10; // who bring lives

struct StartedStage {
    int stageId = 0;
    std::int64_t startTime = 0;

    REFLECT(StartedStage, stageId, startTime);
};

struct SagaState {
    std::int64_t round = -1; // of the calendar
    int lives = 0;
    int passed = 0; // stages, from the first one on
    std::optional<StartedStage> stage;
    bool isClaimed = false;
    int friends = 0;                          // who have brought lives
    std::vector<LifeFromReferral> newFriends; // of whom he wasn't told yet

    REFLECT(SagaState, round, lives, passed, stage, isClaimed, friends, newFriends);
};

// Through whose invitation a player has come, until that one was thanked.
struct InviterState {
    std::int64_t player = 0;

    REFLECT(InviterState, player);
};

// A player's saga within a request.
struct Saga {
    ServedEvent event;
    SagaState& state;
    SagaEventMessage world;

    std::int64_t Now;

    // Refused when his calendar doesn't show it.
    static Saga Of(ServedPlayer& player, const std::string& eventId) {
        std::optional<Saga> saga = Find(player);
        if (!saga || saga->event.info.eventId != eventId)
            throw Refusal("there is no such saga now");
        return *std::move(saga);
    }
    static std::optional<Saga> Find(ServedPlayer& player) {
        std::optional<ServedEvent> event = CurrentEvent(player, "saga");
        if (!event)
            return std::nullopt;
        SagaState& state = player.State<SagaState>();
        auto world = player.Server().World("saga")["sagaEvent"].As<SagaEventMessage>();
        if (state.round != event->round)
            state = {.round = event->round, .lives = world.lives};
        if (state.isClaimed)
            return std::nullopt;
        return Saga{*std::move(event), state, std::move(world), player.Server().Now()};
    }

    EventPhase Phase() const { return event.PhaseAt(Now); }
    void MustRun() const {
        if (Phase() != EventPhase::InProgress)
            throw Refusal("the saga doesn't run");
    }
    bool IsWon() const { return std::size_t(state.passed) >= world.progressState.stages.size(); }

    // As the player's game gets it.
    SagaEventMessage Message() const {
        SagaEventMessage message = world;
        message.lives = state.lives;
        const double length = double(event.info.endTimestamp - event.info.startTimestamp);
        const double elapsed = Clamp(double(Now - event.info.startTimestamp) / length, 0.0, 1.0);
        int index = 0;
        for (SagaStage& stage : message.progressState.stages) {
            stage.completed = index++ < state.passed;
            stage.usersCompleted = int(double(stage.usersCompleted) * elapsed) + stage.completed;
        }
        if (Phase() == EventPhase::Finished) {
            const int winners = message.progressState.stages.back().usersCompleted;
            message.finishedState = {.usersCompleted = winners, .userReward = IsWon() ? message.prizePool / winners : 0};
        }
        return message;
    }
    Json Answer() const { return Json::Object().Set("sagaEvent", ToJson(Message())); }
};

const Json& MatchOf(ServedPlayer& player, int stageId) {
    for (const Json& match : player.Server().World("saga")["matches"].Items())
        if (match["stageId"].Integer() == stageId)
            return match;
    throw Refusal("there is no such stage");
}

Json StartStage(ServedPlayer& player, const SagaMatchStartRequest& request) {
    const Saga saga = Saga::Of(player, request.eventId);
    saga.MustRun();
    if (saga.IsWon() || saga.world.progressState.stages[std::size_t(saga.state.passed)].id != request.stage)
        throw Refusal("it isn't this stage's turn");
    if (saga.state.lives < 1)
        throw Refusal("no life is left");
    const Json& match = MatchOf(player, request.stage);
    --saga.state.lives;
    saga.state.stage = {.stageId = request.stage, .startTime = saga.Now}; // one that was never finished is lost
    return match;
}

Json FinishStage(ServedPlayer& player, const FinishSagaMatchRequest& request) {
    const Saga saga = Saga::Of(player, request.eventId);
    if (!saga.state.stage || saga.state.stage->stageId != request.stageId)
        throw Refusal("that stage wasn't started");
    const auto match = MatchOf(player, request.stageId).As<SagaMatchStartResponse>();
    CheckEventShot(match.matchSettings, match.levelInfo, request.goalType, 1, saga.Now - saga.state.stage->startTime);
    saga.state.stage.reset();
    if (std::find(match.objectives.begin(), match.objectives.end(), request.goalType) != match.objectives.end()) {
        ++saga.state.passed;
        ++saga.state.lives;
    }
    return saga.Answer();
}

Json ClaimPrize(ServedPlayer& player, const SagaEventFinishedRequest& request) {
    const Saga saga = Saga::Of(player, request.eventId);
    if (saga.Phase() != EventPhase::Finished)
        throw Refusal("the saga isn't over");
    if (request.prize != saga.Message().finishedState->userReward)
        throw Refusal("that isn't his share");
    saga.state.isClaimed = true;
    Wallet(player).Add({.gems = request.prize});
    return Json::Object().Set("currencies", Wallet(player).Document());
}

Json AddLivesForVideo(ServedPlayer& player, const AddLivesSagaEventRequest& request) {
    const Saga saga = Saga::Of(player, request.eventId);
    saga.MustRun();
    const Json& reward = player.Server().World("videos")["Placements"][LivesPlacement]["ClientData"]["rewards"][std::size_t(0)];
    if (request.amountOfLives != reward["guaranteedReward"]["numberOfFreeKickEventLives"].Integer())
        throw Refusal("the video brings another number of lives");
    CountVideo(player, LivesPlacement);
    saga.state.lives += request.amountOfLives;
    TellVideos(player);
    return Json::Object().Set("success", true);
}

} // namespace

std::optional<EventInfo> CurrentSaga(ServedPlayer& player) {
    const std::optional<Saga> saga = Saga::Find(player);
    if (!saga)
        return std::nullopt;
    EventInfo info = saga->event.info;
    if (!saga->state.newFriends.empty())
        info.lives = std::exchange(saga->state.newFriends, {});
    return info;
}

void ThankInviter(ServedPlayer& newcomer) {
    ServedPlayer* const player = newcomer.Server().Find(std::exchange(newcomer.State<InviterState>().player, 0));
    if (!player || player == &newcomer)
        return;
    const std::optional<Saga> saga = Saga::Find(*player);
    if (!saga || saga->Phase() == EventPhase::Finished || saga->state.friends >= MostFriends)
        return;
    const int lives = saga->world.numberOfLivesReferralGives;
    saga->state.lives += lives;
    ++saga->state.friends;
    saga->state.newFriends.push_back({UserInfoOf(newcomer), lives});
}

bool PlaysSaga(ServedPlayer& player) { return player.IsConnected() && player.State<SagaState>().stage; }

bool GiveBoughtLives(ServedPlayer& player, const std::string& productId) {
    const std::optional<Saga> saga = Saga::Find(player);
    if (!saga || saga->Phase() == EventPhase::Finished)
        return false;
    for (const SagaLifePrice& price : saga->world.prices)
        if (price.productId == productId) {
            saga->state.lives += price.amount;
            player.Push(MessageEvents::SagaLivesBought, ToJson(SagaLivesBoughtBroadcast{saga->event.info.eventId, price.amount}));
            return true;
        }
    return false;
}

void AddSaga(GameServer& server) {
    server.OnRegistered([](ServedPlayer& player, const Json& request) {
        if (const Json& inviter = request["trackingInfo"]["viralLoginId"]; inviter.IsInteger())
            player.State<InviterState>().player = inviter.Integer();
    });
    server.OnLogin([](ServedPlayer& player, Json&) { player.State<SagaState>().stage.reset(); }); // nothing leads back into it
    server.On<GetSagaEventInfoRequest>(MessageEvents::GetSagaEvent,
                                       [](ServedPlayer& player, const GetSagaEventInfoRequest& request) {
                                           return Saga::Of(player, request.eventId).Answer();
                                       });
    server.On<SagaMatchStartRequest>(MessageEvents::StartSagaMatch, StartStage);
    server.On<FinishSagaMatchRequest>(MessageEvents::SagaMatchFinish, FinishStage);
    server.On<SagaEventFinishedRequest>(MessageEvents::SagaEventFinished, ClaimPrize);
    server.On<AddLivesSagaEventRequest>(MessageEvents::VideoAdFreeLivesInSagaEvent, AddLivesForVideo);
}
