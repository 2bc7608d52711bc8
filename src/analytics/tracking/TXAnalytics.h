#pragma once

#include "analytics/tracking/KavrinAnalyticsTrackerBase.h"
#include "platform/base/Reflect.h"

#include <cstdint>
#include <string>

struct ReportedOffer;

// The game's own events.
class TXAnalytics : public Kavrin::Analytics::KavrinAnalyticsTrackerBase {
    using Text = const std::string&;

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

    static void StartAnalytics();

    static void TrackShot(const TrackShotParams& shot);
    static void TrackShotTutorial(const TrackShotParams& shot, int tutorialStep);
    static void TrackRealFreeKickShot(const TrackShotParams& shot, Text platform, int freeKickId);
    static void MatchDuration(Text name, float elapsedTime, bool wasInBackground);

    // The way to the menu. Each tells of the device, too.
    static void ApplicationStarted() { TrackWithDevice(4); }
    static void FetchingDynamicSettingsStarted() { TrackWithDevice(7); }
    static void FetchingDynamicSettingsFinished() { TrackWithDevice(8); }
    static void LoginToSocialNetworkStarted() { TrackWithDevice(9); }
    static void LoginToSocialNetworkFinished() { TrackWithDevice(10); }
    static void ClientLoginStarted() { TrackWithDevice(11); }
    static void ClientReloginStarted() { TrackWithDevice(12); }
    static void TrackSessionStarted() { TrackWithDevice(2000); }

    // The channel to the game server. The session is that of the socket, then of the login.
    static void TrackServerConnected(Text sessionId, int platform);
    static void TrackServerConnectionError(Text error, int platform, Text additionalData);
    static void TrackServerError(Text sessionId, int platform, Text request);
    static void TrackClientError(Text sessionId, int platform, int line, int column, Text file, Text error);

    // What the player presses: the names of the screen and of the button are those that the maker's reports know.
    static void TrackButtonClick(Text sessionId, int platform, Text screen, Text button);
    static void TrackButtonClick(Text screen, Text button);

    static void TrackVideo(Text sessionId, int platform, Text reason, Text type);
    static void TrackLoginFromFriendlyChallengeMessage(Text sessionId, int platform, Text contextId,
                                                       std::int64_t opponentId);
    static void TrackLoginFromRealFreeKickMessage(Text sessionId, int platform, int freeKickId);
    static void TrackLoginFromRealFreeKickMessageCopy(Text sessionId, int platform, Text openScreen);

    // Offers for real money, and the screen where they stand.
    static void PromotionOfferShow(Text screen, const ReportedOffer& offer) { PromotionOfferEvent(screen, "show", offer); }
    static void PromotionOfferOpen(Text screen, const ReportedOffer& offer) { PromotionOfferEvent(screen, "open", offer); }
    static void PromotionOfferStartPurchase(Text screen, const ReportedOffer& offer) {
        PromotionOfferEvent(screen, "start purchase", offer);
    }
    // Also of one that failed.
    static void PromotionOfferPurchaseCanceled(Text screen, const ReportedOffer& offer) {
        PromotionOfferEvent(screen, "purchase canceled", offer);
    }
    static void PromotionOfferEvent(Text screen, Text action, const ReportedOffer& offer);

    // "start" or "end", and the milliseconds since the game's start.
    static void ResourcePrefetching(Text type, double millis, int context);
    static void InternetSpeed(Text type, double elapsedTime);
    static void RateThisAppBroadcastReceived(bool shouldShowConfirmationPopup);
    static void ChallengeTimeout() { Track(221); }
    static void ChallengeStarted(std::int64_t opponentUserId) { Track(222, {"opponentUserId", opponentUserId}); }
    // The player's own profile in a network that he has linked.
    static void TrackSnContact(Text snType, Text snId, int numberOfFriends, Text firstName, Text lastName, Text gender,
                               Text dateOfBirth, Text email);
    static void TrackFreeKickEventShot(int stageId, int goalType, int quartzWon, int emeraldWon, int sapphireWon,
                                       int rubyWon);

    // What a rewarded video has brought, an event for each item.
    static void TrackVideoAdBallClaim(Text placementName, Text groupId, int ballType);
    static void TrackVideoAdPackClaim(Text placementName, Text groupId, int packType);
    static void TrackVideoAdPlayerClaim(Text placementName, Text groupId, int playerId);
    static void TrackVideoAdCurrenciesClaim(Text placementName, Text groupId, std::int64_t coinsAmount,
                                            std::int64_t gemsAmount);
    // Throws: nobody has said what it should tell.
    static void TrackOffer();

private:
    static void TrackWithDevice(int eventId);

    REFLECTED(TXAnalytics);
};
