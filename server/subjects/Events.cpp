#include "server/subjects/Events.h"

#include "records/match/MatchSettings.h"
#include "server/game/GameServer.h"
#include "server/subjects/Account.h"
#include "server/subjects/Cup.h"
#include "server/subjects/Saga.h"
#include "server/subjects/Subjects.h"

namespace {

constexpr std::int64_t Day = 24 * 60 * 60 * 1000;

struct CalendarState {
    std::int64_t start = 0;

    REFLECT(CalendarState, start);
};

} // namespace

EventPhase ServedEvent::PhaseAt(std::int64_t now) const {
    return now < info.startTimestamp ? EventPhase::Announcement
           : now < info.endTimestamp ? EventPhase::InProgress
                                     : EventPhase::Finished;
}

std::optional<ServedEvent> CurrentEvent(ServedPlayer& player, const char* name) {
    GameServer& server = player.Server();
    const std::int64_t now = server.Now();
    CalendarState& calendar = player.State<CalendarState>();
    if (calendar.start == 0 || calendar.start > now) // that was a clock that ran ahead
        calendar.start = now;
    // The files say when each ends, counted from its own start.
    const auto cup = server.World("freekick")["event"].As<EventInfo>();
    const auto saga = server.World("saga")["event"].As<EventInfo>();
    const std::int64_t length = cup.endTimestamp + saga.claimTimestamp.value_or(saga.endTimestamp);
    const bool isSaga = saga.eventId == server.World(name)["event"]["eventId"].Text();

    ServedEvent event{isSaga ? saga : cup, (now - calendar.start) / length};
    const std::int64_t start = calendar.start + event.round * length + (isSaga ? cup.endTimestamp : 0);
    event.info.startTimestamp = start;
    event.info.endTimestamp += start;
    if (event.info.claimTimestamp)
        *event.info.claimTimestamp += start;
    const bool isShown = now >= start - Day && now < event.info.claimTimestamp.value_or(event.info.endTimestamp);
    return isShown ? std::optional(std::move(event)) : std::nullopt;
}

void CheckEventShot(const MatchSettings& settings, const FreeKickLevelInfo& level, FreeKickGoalType goalType, int shots,
                    std::int64_t elapsed) {
    if (double(elapsed) < double(settings.delayAfterShotBest) * 1000 * shots)
        throw Refusal("nobody shoots so fast");
    const auto hasCircle = [&](CircleTargetMeshType colour) {
        const auto& circles = level.movingTargets;
        return circles && std::any_of(circles->begin(), circles->end(), [&](const auto& circle) { return circle.meshType == colour; });
    };
    switch (goalType) {
    case FreeKickGoalType::Goal:
    case FreeKickGoalType::Miss: return;
    case FreeKickGoalType::RedTarget:
        if (hasCircle(CircleTargetMeshType::TargetRed))
            return;
        break;
    case FreeKickGoalType::BlueTarget:
        if (hasCircle(CircleTargetMeshType::TargetBlue))
            return;
        break;
    case FreeKickGoalType::GreenTarget:
        if (hasCircle(CircleTargetMeshType::TargetGreen))
            return;
        break;
    }
    throw Refusal("the stage has no such target");
}

void AddEvents(GameServer& server) {
    server.OnLogin([](ServedPlayer& player, Json& answer) {
        Json events = Json::List();
        if (const auto cup = CurrentEvent(player, "freekick"))
            events.Add(ToJson(cup->info));
        if (const auto saga = CurrentSaga(player))
            events.Add(ToJson(*saga));
        answer.Set("activeEvents", std::move(events));
    });
    AddCup(server);
    AddSaga(server);
}
