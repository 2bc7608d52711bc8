#include "analytics/tracking/TXAnalytics.h"

#include "analytics/client/KavrinAnalytics.h"
#include "analytics/device/DeviceInfoUtil.h"
#include "core/time/NTime.h"
#include "core/time/TimeUtils.h"
#include "engine/debug/Commands.h"
#include "engine/device/StoreData.h"
#include "platform/base/Exception.h"
#include "records/store/ReportedOffer.h"
#include "settings/application/VersionSettings.h"
#include "settings/deployment/Deployment.h"

using Kavrin::Analytics::EventParam;

DESCRIBE(TXAnalytics) {
    type.Base<KavrinAnalyticsTrackerBase>();
    type COMMANDS(TXAnalytics, StartAnalytics, TrackSessionStarted, TrackOffer, TrackShot, TrackShotTutorial,
                               TrackServerConnected, TrackServerConnectionError, TrackServerError, TrackClientError,
                               TrackVideo, TrackRealFreeKickShot, TrackLoginFromFriendlyChallengeMessage,
                               TrackLoginFromRealFreeKickMessage, TrackLoginFromRealFreeKickMessageCopy);
    type.Method<static_cast<void (*)(Text, int, Text, Text)>(&TXAnalytics::TrackButtonClick)>("TrackButtonClick")
        .Mark<ExecutableCommandAttribute>();
}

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

void TXAnalytics::MatchDuration(Text name, float elapsedTime, bool wasInBackground) {
    Track(5, {{"name", name}, {"time", ToInvariantText(elapsedTime, "0.00")}, {"wasInBackground", wasInBackground}});
}

void TXAnalytics::TrackRealFreeKickShot(const TrackShotParams& shot, Text platform, int freeKickId) {
    const auto parameters = EventParam::FetchListFromPool();
    AddShot(*parameters, shot);
    for (EventParam& parameter : *parameters)
        if (parameter.Key() == "platform_id")
            parameter = {"platform", platform};
    parameters->emplace_back("free_kick_id", freeKickId);
    Track(6001, *parameters);
}

void TXAnalytics::TrackWithDevice(int eventId) {
    const Kavrin::Torvane::DeviceInfo device = DeviceInfoUtil::GetDeviceInfo(false);
    Track(eventId, {{"application_version", VersionSettings::Instance().ApplicationVersion()},
                    {"platform_id", StoreData::Instance().PlatformId},
                    {"device_manufacturer", device.manufacturer},
                    {"device_model", device.model},
                    {"device_memory_size", device.memorySize},
                    {"device_screen_dpi", device.screenDpi},
                    {"gpu", device.gpu},
                    {"graphicsApi", device.graphicsApi},
                    {"cpuType", device.cpuType},
                    {"deviceId", device.deviceId},
                    {"deviceLanguage", device.deviceLanguage},
                    {"graphicsMemory", device.graphicsMemory},
                    {"shaderLevel", device.shaderLevel},
                    {"cpuCount", device.cpuCount},
                    {"cpuFrequency", device.cpuFrequency},
                    {"buildVersion", device.buildVersion},
                    {"osVersion", device.osVersion},
                    {"screenHeight", device.screenHeight},
                    {"screenWidth", device.screenWidth}});
}

void TXAnalytics::TrackServerConnected(Text sessionId, int platform) {
    Track(6006, {{"session_id", sessionId}, {"platform", platform}});
}

void TXAnalytics::TrackServerConnectionError(Text error, int platform, Text additionalData) {
    Track(6007, {{"error", error}, {"platform", platform}, {"additional_data", additionalData}});
}

void TXAnalytics::TrackServerError(Text sessionId, int platform, Text request) {
    Track(6008, {{"session_id", sessionId}, {"platform", platform}, {"error", request}});
}

void TXAnalytics::TrackClientError(Text sessionId, int platform, int line, int column, Text file, Text error) {
    Track(6009, {{"session_id", sessionId},
                 {"platform", platform},
                 {"line", line},
                 {"column", column},
                 {"file", file},
                 {"error", error}});
}

void TXAnalytics::TrackButtonClick(Text sessionId, int platform, Text screen, Text button) {
    Track(6010, {{"session_id", sessionId}, {"platform", platform}, {"screen", screen}, {"button", button}});
}

void TXAnalytics::TrackButtonClick(Text screen, Text button) {
    TrackButtonClick(SessionId, StoreData::Instance().PlatformId, screen, button);
}

void TXAnalytics::TrackVideo(Text sessionId, int platform, Text reason, Text type) {
    Track(6011, {{"session_id", sessionId}, {"platform", platform}, {"reason", reason}, {"type", type}});
}

void TXAnalytics::TrackLoginFromFriendlyChallengeMessage(Text sessionId, int platform, Text contextId,
                                                         std::int64_t opponentId) {
    Track(6014,
          {{"session_id", sessionId}, {"platform", platform}, {"context_id", contextId}, {"opponent_id", opponentId}});
}

void TXAnalytics::TrackLoginFromRealFreeKickMessage(Text sessionId, int platform, int freeKickId) {
    Track(6015, {{"session_id", sessionId}, {"platform", platform}, {"free_kick_id", freeKickId}});
}

void TXAnalytics::TrackLoginFromRealFreeKickMessageCopy(Text sessionId, int platform, Text openScreen) {
    Track(6016, {{"session_id", sessionId}, {"platform", platform}, {"open_screen", openScreen}});
}

void TXAnalytics::PromotionOfferEvent(Text screen, Text action, const ReportedOffer& offer) {
    using namespace Kavrin::Util::BaseLib;
    Track(2101, {{"action", action},
                 {"deal_id", offer.dealId},
                 {"campaign_id", offer.campaignId},
                 {"started_at_ts_bigint", offer.startTime},
                 {"millis_until_end", double(offer.endTime - TimeUtils::ToEpochTimestamp(NTime::UtcNow()))},
                 {"offer_index", offer.offerIndex},
                 {"offer_id", offer.offerId},
                 {"screen", screen}});
}

void TXAnalytics::ResourcePrefetching(Text type, double millis, int context) {
    Track(219, {{"session_id", SessionId},
                {"platform", StoreData::Instance().PlatformId},
                {"type", type},
                {"timestamp", millis},
                {"context", context}});
}

void TXAnalytics::InternetSpeed(Text type, double elapsedTime) {
    Track(15, {{"type", type}, {"time", elapsedTime}, {"platform_id", StoreData::Instance().PlatformId}});
}

void TXAnalytics::RateThisAppBroadcastReceived(bool shouldShowConfirmationPopup) {
    Track(220, {"shouldShowConfirmationPopup", shouldShowConfirmationPopup});
}

void TXAnalytics::TrackSnContact(Text snType, Text snId, int numberOfFriends, Text firstName, Text lastName, Text gender,
                                 Text dateOfBirth, Text email) {
    Track(7010, {{"sn_type", snType},
                 {"sn_id", snId},
                 {"number_of_friends", numberOfFriends},
                 {"first_name", firstName},
                 {"last_name", lastName},
                 {"gender", gender},
                 {"date_of_birth", dateOfBirth},
                 {"email", email}});
}

void TXAnalytics::TrackFreeKickEventShot(int stageId, int goalType, int quartzWon, int emeraldWon, int sapphireWon,
                                         int rubyWon) {
    Track(900, {{"stageId", stageId},
                {"goalType", goalType},
                {"quartzWon", quartzWon},
                {"emeraldWon", emeraldWon},
                {"sapphireWon", sapphireWon},
                {"rubyWon", rubyWon}});
}

void TXAnalytics::TrackVideoAdBallClaim(Text placementName, Text groupId, int ballType) {
    Track(2024, {{"placementName", placementName}, {"groupId", groupId}, {"ballType", ballType}});
}

void TXAnalytics::TrackVideoAdPackClaim(Text placementName, Text groupId, int packType) {
    Track(2025, {{"placementName", placementName}, {"groupId", groupId}, {"packType", packType}});
}

void TXAnalytics::TrackVideoAdPlayerClaim(Text placementName, Text groupId, int playerId) {
    Track(2026, {{"placementName", placementName}, {"groupId", groupId}, {"playerId", playerId}});
}

void TXAnalytics::TrackVideoAdCurrenciesClaim(Text placementName, Text groupId, std::int64_t coinsAmount,
                                              std::int64_t gemsAmount) {
    Track(2027, {{"placementName", placementName},
                 {"groupId", groupId},
                 {"coinsAmount", coinsAmount},
                 {"gemsAmount", gemsAmount}});
}

void TXAnalytics::TrackOffer() {
    throw NotImplementedException();
}
