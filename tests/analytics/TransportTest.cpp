#include "AnalyticsTest.h"

#include "../net/session/Peer.h"
#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "analytics/transport/HttpAnalytics.h"
#include "core/injection/InjectionMapper.h"
#include "net/session/SessionServerClock.h"
#include "server/LocalServer.h"
#include "net/settings/ServerCommunicationSettings.h"

#include <thread>

using namespace Kavrin::Analytics;
using Kavrin::Communication::AnalyticsSerializer;
using Kavrin::Communication::ProtoTypeOf;
using Kavrin::Communication::Session;
using Kavrin::Communication::SessionServerClock;
using Kavrin::Util::InjectionMapping::InjectionMapper;
using testing::ElementsAre;

namespace {

class Transport : public AnalyticsTest {
protected:
    // The game's time stands still meanwhile. False after ten real seconds.
    bool Wait(const std::function<bool()>& condition) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
        for (; !condition(); host.Step(1, 0)) {
            if (std::chrono::steady_clock::now() > end)
                return false;
            std::this_thread::sleep_for(std::chrono::microseconds(100));
        }
        return true;
    }
    std::unique_ptr<Peer> Accept(Listener& server) {
        std::unique_ptr<Peer> peer;
        if (!Wait([&] { return (peer = server.Accept()) != nullptr; }))
            throw std::runtime_error("Nobody has connected.");
        return peer;
    }
    // The ids of the events that come next.
    std::vector<int> NextBatch(Peer& peer) {
        std::optional<Frame> frame;
        if (!Wait([&] { return (frame = peer.Read()).has_value(); }))
            throw std::runtime_error("The client says nothing.");
        EXPECT_EQ(frame->type, Request);
        EXPECT_EQ(frame->code, 12002);
        return EventIds(frame->payload);
    }
    static std::vector<int> EventIds(const std::string& payload) {
        const auto batch = AnalyticsSerializer().Deserialize(ProtoTypeOf<BatchEventRequest>(), payload);
        std::vector<int> ids;
        for (const Event& event : batch.As<BatchEventRequest>()->events)
            ids.push_back(event.eventId);
        return ids;
    }
};

// Of a server without a certificate.
class PlainHttpAnalytics final : public HttpAnalytics {
public:
    explicit PlainHttpAnalytics(const LocalServer& server) {
        eventServletAddress = server.Url("/track-event");
        eventBatchServletAddress = server.Url("/track-events");
    }
};

} // namespace

TEST_F(Transport, EventsReachTheServerAfterEachNewConnection) {
    KavrinAnalytics& analytics = KavrinAnalytics::Instance();
    AnalyticsUtilTracker::AppsFlyerAppLaunch();
    Listener server;
    analytics.StartAnalytics("127.0.0.1", server.Port());
    UseTheGamesStrategy();
    AnalyticsUtilTracker::LimitReached(1);
    std::unique_ptr<Peer> peer = Accept(server);
    EXPECT_THAT(NextBatch(*peer), ElementsAre(821, 2019));

    AnalyticsUtilTracker::VideoNotAvailable();
    host.Step(6, 1);
    EXPECT_THAT(NextBatch(*peer), ElementsAre(2012));

    peer = nullptr;
    ASSERT_TRUE(Wait([&] { return !analytics.Flush(); }));
    AnalyticsUtilTracker::ApplePurchaseFailed();
    host.Step(6, 1);
    peer = Accept(server);
    EXPECT_THAT(NextBatch(*peer), ElementsAre(2063));
}

TEST_F(Transport, TriesAgainEveryFiveSeconds) {
    // Each session asks for its clock once.
    int sessions = 0;
    ServerCommunicationSettings::Instance().SetItem(ServerType::KavrinAnalytics,
                                                    MakePtr<SessionSettings>(SessionSettings{.SynchronizeTime = true}));
    InjectionMapper::RegisterInstantiator<SessionServerClock, Session&, const SessionSettings&>(
        [&](Session&, const SessionSettings&) {
            ++sessions;
            return nullptr;
        });
    const int closedPort = Listener().Port();
    KavrinAnalytics& analytics = KavrinAnalytics::Instance();
    analytics.StartAnalytics("127.0.0.1", closedPort);
    const auto hasTried = [&](int times) {
        analytics.Flush();
        return sessions == times;
    };
    host.Step(1, 5);
    EXPECT_TRUE(Wait([&] { return hasTried(2); }));
    host.Step(1, 4.9);
    Wait([&, checks = 0]() mutable { return hasTried(3) || ++checks == 500; });
    EXPECT_EQ(sessions, 2);
    host.Step(1, 0.2);
    EXPECT_TRUE(Wait([&] { return hasTried(3); }));
}

TEST_F(Transport, PostsToAWebServer) {
    LocalServer server;
    for (const char* path : {"/track-event", "/track-events"})
        server.Replace(path, [](auto&) { return LocalServer::Answer{}; });
    PlainHttpAnalytics analytics(server);
    analytics.Track(5, {{"a", "b"}});
    ASSERT_TRUE(Wait([&] { return server.Requests().size() == 1; }));
    const LocalServer::Request single = server.Requests()[0];
    EXPECT_EQ(single.path, "/track-event");
    const auto event = AnalyticsSerializer().Deserialize(ProtoTypeOf<Event>(), single.body).As<Event>();
    EXPECT_EQ(event->eventId, 5);
    ASSERT_EQ(event->pairs.size(), 2u);
    EXPECT_EQ(event->pairs[1].key, "platformId");
    EXPECT_EQ(event->pairs[1].value, "1");

    analytics.SetBatchingStrategy(MakePtr<EventCountBatchingStrategy>(2));
    analytics.Track(6, std::vector<EventParam>());
    analytics.Track(7, std::vector<EventParam>());
    ASSERT_TRUE(Wait([&] { return server.Requests().size() == 2; }));
    const LocalServer::Request batch = server.Requests()[1];
    EXPECT_EQ(batch.path, "/track-events");
    EXPECT_THAT(batch.headers, testing::Contains(testing::Pair("Event-Source", "client")));
    EXPECT_THAT(EventIds(batch.body), ElementsAre(6, 7));
}
