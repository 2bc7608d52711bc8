/*
 * Checks how the session's clock works out the server's time from request and answer. Start
 * connects a session and clears the way to the first time request; Answer then replies after a
 * chosen delay with a chosen offset and waits for the clock's update event. The tests compare the
 * accuracy and the offset, and when the next request comes.
 */
#include "SessionTest.h"

#include "core/time/NTime.h"
#include "net/catalogue/GetServerTimeResponse.h"
#include "net/catalogue/TypeModel.h"
#include "net/session/SessionServerClock.h"

using namespace Kavrin::Communication;

namespace {

constexpr int GetServerTime = -1001;

class ClockTest : public SessionTest {
protected:
    void Start(SessionSettings settings) {
        settings.UseSessionLayerLogic = settings.SynchronizeTime = true;
        // Pings and timeouts are put off so far that they don't come between the time requests.
        settings.PingInterval = 1000000;
        settings.RequestTimeout = 1000000;
        session = Connect(server.Port(), settings);
        peer = Accept(server);
        peer->Write({Handshake, Next(*peer).id, 0, "id"});
        // The first ping comes in spite of the long interval and has to be taken here, or Answer
        // would read it as its request.
        EXPECT_EQ(Next(*peer).type, Ping);
        clock = session->ServerClock();
        clock->Subscribe(ServerClockEvents::Updated, Bind<&ClockTest::CountUpdate>(this));
    }

    static std::int64_t Now() {
        return Kavrin::Util::BaseLib::TimeUtils::ToEpochTimestamp(Kavrin::Util::BaseLib::NTime::Now());
    }
    // Answers so long after the request with a time that is ahead of the middle between them.
    void Answer(double seconds, std::int64_t ahead) {
        const Frame request = Next(*peer);
        ASSERT_EQ(request.code, GetServerTime);
        Step(1, seconds);
        // Times are in milliseconds, so half the delay is seconds * 500. With 0.2 seconds the
        // middle lies 100 before now.
        const std::int64_t middle = Now() - std::int64_t(seconds * 500);
        const int updatesBefore = updates;
        peer->Write({Response, request.id, GetServerTime,
                     Serializer().Serialize(GetServerTimeResponse{.serverTime = middle + ahead})});
        ASSERT_TRUE(Wait([&] { return updates > updatesBefore; }));
    }

    Ptr<Session> session;
    std::unique_ptr<Peer> peer;
    Ptr<SessionServerClock> clock;
    int updates = 0;

public:
    void CountUpdate(Kavrin::Util::EventManagement::EventManager::EventArgs&) { ++updates; }
};

TEST_F(ClockTest, NarrowsWhatItKnowsWithEachAnswer) {
    Start({.DesiredTimeAccuracy = 99, .RequiredTimeAccuracy = 150, .TimeMarginMultiplier = 1.5});
    EXPECT_FALSE(clock->RequiredAccuracyAchieved());
    EXPECT_EQ(clock->GetMargin(5), std::numeric_limits<std::int64_t>::max());
    Answer(0.2, 200);
    EXPECT_EQ(clock->Accuracy(), 200);
    EXPECT_EQ(clock->CurrentTime(), Now() + 200);
    EXPECT_EQ(clock->GetLocalTime(1000), 800);
    EXPECT_EQ(clock->InverseMargin(), -100);
    EXPECT_EQ(clock->GetMargin(100), 300);
    EXPECT_EQ(clock->GetMargin(400), 400);

    // Too little to be content with, so it asks again at once.
    Answer(0.1, 210);
    // The first answer allows offsets from 100 to 300, the second from 160 to 260. What they share
    // is 100 wide with 210 in its middle. That meets the required 150 but not the desired 99, so
    // the clock goes on asking.
    EXPECT_EQ(clock->Accuracy(), 100);
    EXPECT_EQ(clock->CurrentTime(), Now() + 210);

    // Now it takes its time: the third try waits for the third delay.
    Step(1, 4.5);
    EXPECT_FALSE(peer->Read());
    Step(1, 1);
    // Allows about 4995 to 5005, which shares nothing with 160 to 260. The accuracy becomes 0, and
    // no further request follows.
    Answer(0.01, 5000); // contradicts the others
    EXPECT_EQ(clock->Accuracy(), 0);
    Step(10, 10);
    EXPECT_FALSE(peer->Read());
}

TEST_F(ClockTest, StandsAnyTimeAndGivesUpSomeTime) {
    Start({.DesiredTimeAccuracy = 1, .TimeSyncTries = 3, .TimeSyncRetryDelays = {2}});
    for (int i = 0; i < 2; ++i) {
        // Three seconds outlast the only delay in the list, two seconds, which has to serve for
        // later tries too.
        Step(3, 1);
        Answer(0.1, std::numeric_limits<std::int64_t>::min());
    }
    Step(3, 1);
    EXPECT_EQ(Next(*peer).code, GetServerTime);
    clock->Terminate();
    // An answer after Terminate must not count, so the updates stay at the two from the loop.
    peer->Write({Response, 100, GetServerTime, ""});
    Step(10, 1);
    EXPECT_EQ(updates, 2);
}

} // namespace
