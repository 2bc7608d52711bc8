#pragma once

#include "analytics/tracking/KavrinAnalyticsTrackerBase.h"
#include "platform/base/Reflect.h"

#include <cstdint>
#include <string>

// The game's own events.
class TXAnalytics : public Kavrin::Analytics::KavrinAnalyticsTrackerBase {
public:
    // What becomes known of a shot from its start to its end. The event has the same names in the same order.
    struct TrackShotParams {
        double goal_x = 0;
        double goal_y = 0;
        double flick_dx = 0;
        double flick_dy = 0;
        bool wall = false;
        bool goal = false;
        bool crossbar = false;
        std::string mode;
        double flick_time = 0;
        bool left_post = false;
        bool right_post = false;
        bool goalkeeper = false;
        bool extra_life_offered = false;
        bool extra_life_earned = false;
        double swipe_intensity = 0;
        std::string session_id;
        int platform_id = 0;
        std::int64_t score = 0;
        int swipes_count = 0;
        int target_streak_length = 0;
        int level = 0;
        std::string target_hit;
        std::string shot_id;
        int shooterId = 0;
        int shooterLevel = 0;
        int goalkeeperId = 0;
        int arenaId = 0;
        std::string matchId;
    };

    // Of the last login to the game server.
    inline static std::string SessionId;
    // Of this start of the game, new each time that the root scene opens.
    inline static std::string TrackingSessionId;
    // The current shot's. Every shot begins with a new one.
    static TrackShotParams TrackShotParamsObject;

    static void StartAnalytics();

    static void TrackShot(const TrackShotParams& shot);
    static void TrackShotTutorial(const TrackShotParams& shot, int tutorialStep);
    static void MatchDuration(const std::string& name, float elapsedTime, bool wasInBackground);

    REFLECTED(TXAnalytics);
};
