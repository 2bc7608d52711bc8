#pragma once

#include "analytics/performance/PerformanceTracker.h"
#include "analytics/tracking/EventParam.h"
#include "analytics/tracking/KavrinAnalyticsTrackerBase.h"
#include "platform/input/Input.h"

// The game's technical events.
class AnalyticsZuTracker : public Kavrin::Analytics::KavrinAnalyticsTrackerBase {
public:
    // All but the push messages, purchases and questions to the support.
    static constexpr bool AnalyticsEnabled = true;

    // Whether the player gets push messages; nothing on devices that can't tell.
    static void PushNotificationsState();

    // How the game ran for a while.
    static void Performance(const PerformanceTracker::MeasurementInfo& info);
    // What a scene took of the battery, from 0 to 1, in so many seconds.
    static void BatteryDelta(const std::string& scene, float delta, float time, std::optional<bool> battleAgainstAi = {});
    static void Timer(const std::string& name, float elapsedTime); // milliseconds

    using Text = const std::string&;

    // Tutorial, language and sound.
    static void TutorialEnded(Text tutorialName) { Track(7005, {"tutorial", tutorialName}); }
    static void TutorialHintShown(Text hintName) { Track(7006, {"hint", hintName}); }
    static void TrackLanguageChanged(Text language) { Track(7007, {"language", language}); }
    static void TrackSound(bool music, bool sound) {
        Track(7009, {{"music", music ? "ON" : "OFF"}, {"sound", sound ? "ON" : "OFF"}});
    }
    static void SurveyQuestionAnswers(Text question, Text answer) { Track(7021, {{"Question", question}, {"Answer", answer}}); }

    struct SocialAccount {
        std::string type;
        std::string id;
        int numberOfFriends = 0;
        std::string firstName;
        std::string lastName;
        std::string gender;
        std::string dateOfBirth;
        std::string email;
    };
    static void TrackSNLinked(const SocialAccount& account);
    static void TrackUserMail(std::int64_t loginId, Text email);
    static void ScreenChanged() { Track(6003); }
    static void ClickOnPaymentPurchaseOffer(Text productId) { Track(6401, {"productId", productId}); }
    static void ClickOnContactSupport(std::int64_t userId) { Track(6008, {"userId", userId}); }

    // Rating the game.
    static void RateThisAppShowed(bool firstTime, bool alreadyDeclined) { TrackRating(6005, firstTime, alreadyDeclined); }
    static void RateThisAppConfiremd(bool firstTime, bool alreadyDeclined) { TrackRating(6006, firstTime, alreadyDeclined); }
    static void RateThisAppCanceled(bool firstTime, bool alreadyDeclined) { TrackRating(6007, firstTime, alreadyDeclined); }

    // The network and what comes over it.
    static void DownloadSpeed(Text name, float totalSize, float elapsed) {
        Track(6203, {{"name", name},
                     {"totalSize", ToInvariantText(totalSize, "0.000")},
                     {"elapsed", ToInvariantText(elapsed, "0.000")}});
    }
    static void DownloadProgress(Text status);
    static void PatchingEfficiency(int version, int downloaded, int patched, int unchanged, std::int64_t size) {
        Track(6205, {{"version", version},
                     {"downloaded", downloaded},
                     {"patched", patched},
                     {"unchanged", unchanged},
                     {"size", size}});
    }
    static void FreeDiskSpace(std::uint64_t availableBytes) { Track(6104, {"availableBytes", availableBytes}); }
    static void ConnectionIssuesPerScene(Text scene, int sessionId, int connectFailed, int connectTimeout, int dnsFailed,
                                         int sendFailed) {
        Track(6206, {{"scene", scene},
                     {"sessionId", sessionId},
                     {"connectFailed", connectFailed},
                     {"connectTimeout", connectTimeout},
                     {"dnsFailed", dnsFailed},
                     {"sendFailed", sendFailed}});
    }

    // Of a battle: milliseconds, and lost packages.
    struct Connection {
        std::string battleId;
        std::string internetReachability;
        std::string locationCode;
        std::string sessionID;
    };
    struct LatencyFigures {
        double aggregationLimit = 0;
        double min = 0;
        double max = 0;
        double avg = 0;
        double stddev = 0;
        int count = 0;
    };
    static void Latency(const Connection& connection, const LatencyFigures& figures);
    static void PackageDrop(const Connection& connection, double droppedPackages, int count);
    static void UdpConnectionLostCnt(const Connection& connection, int connectionLostCnt);
    static void Lag() { Track(6000); }
    static void FPS(int /*currentFps*/, float /*timeScale*/) {} // nobody wants to know yet

    struct TouchData {
        int TouchID = 0;
        ::TouchPhase TouchState{};
        std::int64_t Timestamp = 0;
        Vector2 Cordinates;
    };
    // Only that there was one.
    static void Touch(const TouchData& /*data*/) { Track(6002); }

    // Which quality a device got, where two services agree on it.
    static void RemoteTuningFetchStatus(bool qualitySettingsMatch, Text qualityFromDynamicSettings, Text qualityFromRemoteTuning);

    // Trials with the times of notifications.
    static void NotificatonABTest(Text group, bool userHasPermissions) {
        Track(6300, {{"testGroup", group}, {"userHasPermissions", userHasPermissions}});
    }
    static void NotificationABTestInit(Text userGroup);

private:
    static void TrackRating(int eventId, bool firstTime, bool alreadyDeclined);

    REFLECTED(AnalyticsZuTracker);
};
