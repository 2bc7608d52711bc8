/*
 * Checks which events the trackers send, with which parameters and in which order. Notebook is set
 * as the receiver by Listen and writes each event as a line of text, which the tests compare whole
 * or in part. Take empties it, so each check sees just the events since the last one.
 */
#include "AnalyticsTest.h"

#include "analytics/identifiers/AnalyticsIdsProvider.h"
#include "analytics/tracking/AnalyticsTrackLogger.h"
#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "analytics/tracking/CommonEventParamsTX.h"
#include "analytics/tracking/TXAnalytics.h"
#include "core/injection/InjectionMapper.h"
#include "engine/scenes/Navigation.h"
#include "net/catalogue/Event.h"
#include "platform/scene/SceneManager.h"

#include <fstream>

using namespace Kavrin::Analytics;
using Kavrin::Util::EngineLib::Navigation;
using Kavrin::Util::EngineLib::SceneInfo;
using testing::ElementsAre;

namespace {

// Writes each event into a line.
struct Notebook final : ITrackerImpl {
    void Track(int eventId, const std::vector<EventParam>& parameters) override {
        std::string line = std::to_string(eventId);
        for (const EventParam& parameter : parameters)
            line += " " + parameter.Key() + "=" + parameter.Value();
        lines.push_back(line);
        // Stored at the moment of the call, so that a test can look at it afterwards.
        method = AnalyticsTrackLogger::GetTrackerMethodName().value_or("none");
    }
    void Track(int eventId, std::span<const std::uint8_t> payload) override {
        lines.push_back(std::to_string(eventId) + " with " + std::to_string(payload.size()) + " bytes");
    }
    std::vector<std::string> Take() { return std::exchange(lines, {}); }

    std::vector<std::string> lines;
    std::string method;
};

class Tracker : public AnalyticsTest {
protected:
    // Not part of the constructor, because one test needs the state without a receiver.
    void Listen() { KavrinAnalyticsTrackerBase::SetTrackerImpl(notebook); }

    std::shared_ptr<Notebook> notebook = std::make_shared<Notebook>();
};

} // namespace

TEST_F(Tracker, NeedsAReceiver) {
    try {
        AnalyticsUtilTracker::AppResumed();
        // Reached when nothing was thrown; it ends the test as failed.
        FAIL();
    } catch (const InvalidOperationException& exception) {
        EXPECT_EQ(exception.Message(), "KavrinAnalyticsTrackerBase.trackerImpl is not set. Initialize KavrinAnalytics "
                                       "before trying to track an event.");
    }
}

TEST_F(Tracker, TellsFirstWhatEveryEventTells) {
    Listen();
    // No scene is set yet, so the line has no scene_id.
    KavrinAnalyticsTrackerBase::Track(1, std::vector<EventParam>());
    Navigation::Instance().currentScene = SceneInfo("Shop", 3);
    KavrinAnalyticsTrackerBase::Track(1);
    // Common parameters come before those of the event, and a bool is written as True.
    KavrinAnalyticsTrackerBase::Track(2, {{"a", 0.25}, {"b", true}});
    const std::uint8_t payload[] = {1, 2};
    // Raw bytes are passed on as they are, without the scene.
    KavrinAnalyticsTrackerBase::Track(3, payload);
    EXPECT_THAT(notebook->Take(), ElementsAre("1", "1 scene_id=3", "2 scene_id=3 a=0.25 b=True", "3 with 2 bytes"));
}

TEST_F(Tracker, TheGameAddsItsSessionAndScene) {
    using Kavrin::Util::InjectionMapping::InjectionMapper;
    // Replaces the common parameters, so the line below has the session and the scene's name in
    // place of scene_id.
    InjectionMapper::RegisterInstantiator<CommonEventParams>([] { return MakePtr<CommonEventParamsTX>(); });
    Listen();
    TXAnalytics::TrackingSessionId = "session";
    TXAnalytics::Track(1);
    EXPECT_THAT(notebook->Take(),
                ElementsAre("1 tracking_session_id=session sceneName=" + SceneManager::Active().Name()));
}

TEST_F(Tracker, OneIdForAllOfARun) {
    Listen();
    const std::string id = KavrinAnalyticsTrackerBase::AnalyticsUniqueId().Value();
    // Ends with the device identifier that AnalyticsTest sets.
    EXPECT_THAT(id, testing::MatchesRegex("[0-9]{13}-device"));
    // Time passes between reading the identifier and using it, so one made anew from the clock
    // would differ.
    host.Step(2, 1);
    AnalyticsUtilTracker::LoginFlowVersionSkip();
    AnalyticsUtilTracker::ApplicationStarted();
    EXPECT_THAT(notebook->Take(), ElementsAre("379 unique_auto_id=" + id,
                                              "2000 device_id=device unique_auto_id=" + id + " platform_id=1"));
}

TEST_F(Tracker, EventsTellTheirOwn) {
    Listen();
    // Read once up front, since the expected lines are built from it.
    const std::string id = " unique_auto_id=" + KavrinAnalyticsTrackerBase::AnalyticsUniqueId().Value();
    // The pairs of similar calls show what an argument changes: a third parameter of 0 is written
    // while one left out isn't, the flag of SceneChangeEnded adds the identifier, and an error
    // text takes the place of sn_type. isOnWifi=True goes with the LocalArea network of the
    // fixture.
    const struct {
        std::function<void()> track;
        std::string line;
    } cases[] = {
        {[] { AnalyticsUtilTracker::VideoDebugLog("d", "1", "2"); }, "94 description=d param1=1 param2=2"},
        {[] { AnalyticsUtilTracker::VideoDebugLog("d", "1", "2", 0); }, "94 description=d param1=1 param2=2 param3=0"},
        {[] { AnalyticsUtilTracker::SceneChangeEnded(7, false); }, "355 scene_id=7"},
        {[] { AnalyticsUtilTracker::SceneChangeEnded(7, true); }, "355 scene_id=7" + id},
        {[] { AnalyticsUtilTracker::LoginFlowFriendsFetched(2, ""); }, "387 sn_type=2" + id},
        {[] { AnalyticsUtilTracker::LoginFlowFriendsFetched(2, "late"); }, "387 error=late" + id},
        {[] { AnalyticsUtilTracker::PaymentValidated("100"); }, "369 token_amount=100 platform=Android"},
        {[] { AnalyticsUtilTracker::PaymentFailed("gems", "5"); }, "370 productId=gems dealId=5"},
        {[] { AnalyticsUtilTracker::VideoAdFetchingTime(5'000'000'000, "ads", false); },
         "2009 fetchingTimeInMilliseconds=5000000000 providerName=ads videoAvailable=False isOnWifi=True"
         " locationCode=XX"},
    };
    for (const auto& [track, line] : cases) {
        track();
        // Demands exactly one event for each call.
        EXPECT_THAT(notebook->Take(), ElementsAre(line));
    }
    // The arguments don't matter here, just the name under which the logger knows the calling
    // method.
    AnalyticsUtilTracker::PlayVideo("ads", 1, 2, true, 3);
    EXPECT_EQ(notebook->method, "PlayVideo");
}

TEST_F(Tracker, TheLogSortsParametersByWhoAddedThem) {
    Listen();
    Navigation::Instance().currentScene = SceneInfo("Shop", 3);
    // Sends an event with scene_id among its common parameters before the logger is asked to sort.
    KavrinAnalyticsTrackerBase::Track(1);
    // Made by hand with the kinds mixed, to show that each parameter finds its group and that a
    // stays before b.
    const Event event{.pairs = {{"a", "1"}, {"scene_id", "3"}, {"device_id", "device"}, {"b", "2"}}};
    std::string text;
    using enum AnalyticsTrackLogger::ParamType;
    // Each call appends a line to the same text, so the order of the types here is the order of
    // the lines.
    for (const auto type : {Mandatory, AppStart, Custom})
        AnalyticsTrackLogger::AppendParameters(text, event, type);
    EXPECT_EQ(text, "\nMandatory params: {\"scene_id\":\"3\"}\nAppStart params: {\"device_id\":\"device\"}"
                    "\nCustom params: {\"a\":\"1\", \"b\":\"2\"}");
}

TEST_F(Tracker, OrderNumbersGoOnAfterAnEnd) {
    const std::string guid = AnalyticsIdsProvider::GetDeviceGuid();
    // 32 digits and four hyphens.
    EXPECT_EQ(guid.size(), 36u);
    EXPECT_EQ(AnalyticsIdsProvider::GetNextOrder(), 1);
    EXPECT_EQ(AnalyticsIdsProvider::GetNextOrder(), 2);
    // The file holds the next number, not the last one given out: after 1 and 2 it is 3, in eight
    // bytes with the lowest first.
    std::ifstream file(Folders::Get().gameData / "analytics_next_order.bytes", std::ios::binary);
    const std::string next{std::istreambuf_iterator<char>(file), {}};
    // The length has to be given, since the text would otherwise end at its first zero byte.
    EXPECT_EQ(next, std::string("\3\0\0\0\0\0\0\0", 8));
}

TEST_F(Tracker, TheWayToTheMenuTellsOfTheDevice) {
    Listen();
    TXAnalytics::ClientLoginStarted();
    TXAnalytics::TrackButtonClick("settings", "language");
    const std::vector<std::string> lines = notebook->Take();
    // The rest of the line depends on the build and the device, so just its beginning is compared.
    EXPECT_THAT(lines[0], testing::StartsWith("11 application_version="));
    // The event's own parameters come last, after those about the device.
    EXPECT_THAT(lines[1], testing::EndsWith("platform=1 screen=settings button=language"));
}
