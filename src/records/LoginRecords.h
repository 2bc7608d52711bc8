#pragma once

#include "records/Currencies.h"
#include "records/events/EventInfo.h"
#include "records/login/DeviceRecord.h"
#include "records/login/UserRecords.h"
#include "records/pvp/ArenaRecords.h"
#include "records/pvp/DivisionRecords.h"
#include "records/squad/BallRecords.h"
#include "records/squad/PlayerRecords.h"
#include "records/store/CashbackRecords.h"
#include "records/store/DailyLoginRewards.h"
#include "records/store/RewardRecords.h"

#include <optional>

// What "login" sends and brings. Members that a part of the game adds to the answer stand here, too.

struct TimeZoneInfo {
    int rawOffsetMillis = 0; // without daylight saving
    int currentOffsetMillis = 0;
    int daylightSavingsOffsetMillis = 0;

    REFLECT(TimeZoneInfo, rawOffsetMillis, currentOffsetMillis, daylightSavingsOffsetMillis);
};

namespace Kavrin::Torvane {

// Where the player found the game.
struct TrackingInfo {
    std::optional<std::string> source;
    std::optional<std::string> campaign;
    std::optional<std::string> medium;
    std::string store;
    std::int64_t viralLoginId = 0;

    REFLECT(TrackingInfo, source, campaign, medium, store, viralLoginId);
};

} // namespace Kavrin::Torvane

// Sent in the document form: what is missing is null.
struct LoginRequest {
    std::optional<Kavrin::Torvane::SnIdentity> snIdentity;
    std::optional<std::int64_t> userId;
    std::string platform;
    int appVersion = 0;
    TimeZoneInfo timeZone;
    Kavrin::Torvane::DeviceInfo deviceInfo;
    Kavrin::Torvane::TrackingInfo trackingInfo;
    std::string trackingSessionId;
    std::string countryCode;

    REFLECT(LoginRequest, snIdentity, userId, platform, appVersion, timeZone, deviceInfo, trackingInfo,
            trackingSessionId, countryCode);
};

enum class LoginStatus {
    Ok = 1,
    NoUser = 2,
};
REFLECT_ENUM(LoginStatus, Ok, NoUser);

struct LoginResponse {
    std::string locale;
    std::optional<Currencies> currencies;
    bool justRegistered = false;
    std::string sessionId;
    std::string worldId;
    bool soundEnabled = false;
    bool tutorialShotExplanationFinished = false;
    bool tutorialMetaExplanationFinished = false;
    Ptr<Kavrin::Torvane::UserInfoExtended> userInfoExtended;
    Ptr<SquadInfo> squad;
    LoginStatus status{};
    Ptr<BallsInventoryInfo> ballsInventory;
    std::string trackingId;
    Ptr<FreeGiftRewardInfo> freeGiftReward;
    Ptr<GoalGiftRewardInfo> goalGiftReward;
    std::vector<Ptr<MatchPackInfo>> matchPacks;
    Ptr<DivisionInfo> divisionInfo;
    Ptr<DailyLoginRewardsInfo> dailyLoginRewardsInfo;
    std::optional<std::vector<Ptr<EventInfo>>> activeEvents;
    std::vector<Ptr<ArenaInfo>> arenas;
    Ptr<CashbackEvent> cashbackEvent;

    REFLECT(LoginResponse, locale, currencies, justRegistered, sessionId, worldId, soundEnabled,
            tutorialShotExplanationFinished, tutorialMetaExplanationFinished, userInfoExtended, squad, status,
            ballsInventory, trackingId, freeGiftReward, goalGiftReward, matchPacks, divisionInfo, dailyLoginRewardsInfo,
            activeEvents, arenas, cashbackEvent);
};
