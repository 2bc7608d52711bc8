#pragma once

#include "records/login/UserRecords.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

// An event that runs for some days: a free-kick cup or a saga.

enum class EventType {
    FreeKick = 0,
    Saga = 1,
};
REFLECT_ENUM(EventType, FreeKick, Saga);

enum class EventPhase { Announcement = 0, InProgress = 1, Finished = 2 };

using Kavrin::Torvane::LifeFromReferral;

// Times are milliseconds since 1970.
struct EventInfo {
    EventType typeId = EventType::FreeKick;
    std::int64_t startTimestamp = 0;
    std::int64_t endTimestamp = 0;
    std::optional<std::int64_t> claimTimestamp; // until then its prize can be collected
    std::string eventId;
    std::optional<std::vector<LifeFromReferral>> lives;

    // Its play hasn't ended; it may not have begun.
    bool IsActive() const;
    EventPhase CurrentPhase() const;
    std::int64_t CurrentPhaseEndTimestamp() const;
    // Nothing is left to collect either.
    bool IsFinished() const;
    // As texts and pictures are named: "FreeKick" or "Saga".
    std::string TypeName() const;

    // What the game's clock says.
    static std::int64_t Now();

    REFLECT(EventInfo, typeId, startTimestamp, endTimestamp, claimTimestamp, eventId, lives);
};
