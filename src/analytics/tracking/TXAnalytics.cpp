#include "analytics/tracking/TXAnalytics.h"

#include "analytics/client/KavrinAnalytics.h"
#include "settings/deployment/Deployment.h"

using Kavrin::Analytics::EventParam;

DESCRIBE(TXAnalytics) {
    type.Base<KavrinAnalyticsTrackerBase>();
}

TXAnalytics::TrackShotParams TXAnalytics::TrackShotParamsObject;

void TXAnalytics::StartAnalytics() {
    constexpr int ServerPort = 7705;
    Kavrin::Analytics::KavrinAnalytics::Instance().StartAnalytics(Deployment::Get().analyticsServerAddress, ServerPort);
}

// Up to the shot's id, which is all that the tutorial tells.
static void AddShot(std::vector<EventParam>& parameters, const TXAnalytics::TrackShotParams& shot) {
    parameters.emplace_back("goal_x", shot.goal_x);
    parameters.emplace_back("goal_y", shot.goal_y);
    parameters.emplace_back("flick_dx", shot.flick_dx);
    parameters.emplace_back("flick_dy", shot.flick_dy);
    parameters.emplace_back("wall", shot.wall);
    parameters.emplace_back("goal", shot.goal);
    parameters.emplace_back("crossbar", shot.crossbar);
    parameters.emplace_back("mode", shot.mode);
    parameters.emplace_back("flick_time", shot.flick_time);
    parameters.emplace_back("left_post", shot.left_post);
    parameters.emplace_back("right_post", shot.right_post);
    parameters.emplace_back("goalkeeper", shot.goalkeeper);
    parameters.emplace_back("extra_life_offered", shot.extra_life_offered);
    parameters.emplace_back("extra_life_earned", shot.extra_life_earned);
    parameters.emplace_back("swipe_intensity", shot.swipe_intensity);
    parameters.emplace_back("session_id", shot.session_id);
    parameters.emplace_back("platform_id", shot.platform_id);
    parameters.emplace_back("score", shot.score);
    parameters.emplace_back("swipes_count", shot.swipes_count);
    parameters.emplace_back("target_streak_length", shot.target_streak_length);
    parameters.emplace_back("level", shot.level);
    parameters.emplace_back("target_hit", shot.target_hit);
    parameters.emplace_back("shot_id", shot.shot_id);
}

void TXAnalytics::TrackShot(const TrackShotParams& shot) {
    const auto parameters = EventParam::FetchListFromPool();
    AddShot(*parameters, shot);
    parameters->emplace_back("shooterId", shot.shooterId);
    parameters->emplace_back("shooterLevel", shot.shooterLevel);
    parameters->emplace_back("goalkeeperId", shot.goalkeeperId);
    parameters->emplace_back("arenaId", shot.arenaId);
    parameters->emplace_back("matchId", shot.matchId);
    Track(6000, *parameters);
}

void TXAnalytics::TrackShotTutorial(const TrackShotParams& shot, int tutorialStep) {
    const auto parameters = EventParam::FetchListFromPool();
    AddShot(*parameters, shot);
    parameters->emplace_back("tutorial_step", tutorialStep);
    Track(6001, *parameters);
}

void TXAnalytics::MatchDuration(const std::string& name, float elapsedTime, bool wasInBackground) {
    Track(5, {{"name", name}, {"time", ToInvariantText(elapsedTime, "0.00")}, {"wasInBackground", wasInBackground}});
}
