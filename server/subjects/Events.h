#pragma once

#include "records/events/EventInfo.h"
#include "records/events/FreeKickLevelInfo.h"
#include "server/game/Player.h"

struct MatchSettings;

// Each player has his own calendar, from his first login on: the free-kick cup, then the saga, which is announced on the cup's
// last day, then its day to collect, and all of it again.

struct ServedEvent {
    EventInfo info;
    std::int64_t round = 0; // how often the calendar has begun anew

    EventPhase PhaseAt(std::int64_t now) const;
};

// What the calendar shows now of the event whose data are the world's file NAME.json: "freekick" or "saga".
std::optional<ServedEvent> CurrentEvent(ServedPlayer& player, const char* name);

// Refuses what the stage's targets don't allow, or the milliseconds since the first of so many shots became possible.
void CheckEventShot(const MatchSettings& settings, const FreeKickLevelInfo& level, FreeKickGoalType goalType, int shots,
                    std::int64_t elapsed);
