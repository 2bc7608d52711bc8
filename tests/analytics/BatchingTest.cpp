/*
 * Checks when tracked events leave in batches, and what a batch says. Outbox takes the place of
 * the TCP transport through the injection mapper and keeps finished requests. Track gives events
 * rising numbers, and TakeBatches empties the outbox and turns each batch into a range, so a lost,
 * doubled or reordered event shows.
 */
#include "AnalyticsTest.h"

#include "analytics/batching/SerializedSizeBatchingStrategy.h"
#include "analytics/tracking/KavrinAnalyticsTrackerBase.h"
#include "analytics/transport/TcpAnalytics.h"
#include "core/injection/InjectionMapper.h"
#include "platform/scene/FrameLoop.h"

using namespace Kavrin::Analytics;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// Keeps what it would send.
class Outbox final : public TcpAnalytics {
public:
    void StartAnalytics(const std::string&, int) override {}

    bool isConnected = true;
    bool fails = false;
    std::vector<BatchEventRequest> batches;
    std::vector<Event> singles;

protected:
    bool Initialized() const override { return isConnected; }
    void SendImpl(const Event& event) override { singles.push_back(event); }
    void SendBatchImpl(std::vector<Event> events) override {
        // Throws before anything is kept, so a failed batch leaves no trace in batches.
        if (fails)
            throw InvalidOperationException("The line is cut.");
        batches.push_back(BuildBatchRequest(std::move(events)));
    }
};

class Batching : public AnalyticsTest {
protected:
    Batching() {
        // Registered before InitIfEnabled, so that the analytics get this outbox when they ask for
        // their transport.
        Kavrin::Util::InjectionMapping::InjectionMapper::RegisterInstantiator<TcpAnalytics>([this] { return outbox; });
        KavrinAnalytics::InitIfEnabled();
    }

    static void Track(int count) {
        // Goes on through the whole process, so the ranges that begin with 1 need each test to run
        // in a process of its own.
        static int number = 0;
        for (int i = 0; i < count; ++i)
            KavrinAnalyticsTrackerBase::Track(++number);
    }
    // The events of each batch, "1-20".
    std::vector<std::string> TakeBatches() {
        std::vector<std::string> ranges;
        for (const BatchEventRequest& batch : std::exchange(outbox->batches, {})) {
            const int first = batch.events.front().eventId;
            // The ends of a range don't show a gap, so each number in between is checked.
            for (std::size_t i = 0; i < batch.events.size(); ++i)
                EXPECT_EQ(*batch.events[i].eventId, first + int(i));
            ranges.push_back(std::to_string(first) + "-" + std::to_string(*batch.events.back().eventId));
        }
        return ranges;
    }

    Ptr<Outbox> outbox = MakePtr<Outbox>();
};

} // namespace

TEST_F(Batching, ByCountAndByTime) {
    UseTheGamesStrategy();
    // One event short of 20, and 3 of the 5 seconds: neither limit is reached.
    Track(19);
    host.Step(3, 1);
    EXPECT_THAT(TakeBatches(), IsEmpty());
    // The twentieth event sends the batch by itself, without a Step.
    Track(1);
    EXPECT_THAT(TakeBatches(), ElementsAre("1-20"));

    // Both count anew from there.
    Track(3);
    // 4 seconds after the last batch are too few; the 2 that follow make 6 and send the three
    // events.
    host.Step(4, 1);
    EXPECT_THAT(TakeBatches(), IsEmpty());
    host.Step(2, 1);
    EXPECT_THAT(TakeBatches(), ElementsAre("21-23"));

    // After a long silence the next one needn't wait.
    host.Step(10, 1);
    Track(1);
    EXPECT_THAT(TakeBatches(), ElementsAre("24-24"));
}

TEST_F(Batching, KeepsEverythingWhileThereIsNoConnection) {
    UseTheGamesStrategy();
    outbox->isConnected = false;
    // 100 events in 60 seconds, so both limits are passed several times over.
    for (int i = 0; i < 100; ++i) {
        Track(1);
        host.Step(1, 0.6);
    }
    EXPECT_FALSE(KavrinAnalytics::Instance().Flush());
    EXPECT_THAT(TakeBatches(), IsEmpty());
    outbox->isConnected = true;
    // One frame after the connection is back, everything leaves as a single batch, well beyond the
    // usual 20.
    host.Step();
    EXPECT_THAT(TakeBatches(), ElementsAre("1-100"));
}

TEST_F(Batching, AnotherStrategySendsFirstWhatWaits) {
    UseTheGamesStrategy();
    Track(3);
    KavrinAnalytics::Instance().SetBatchingStrategy(MakePtr<EventCountBatchingStrategy>(2));
    EXPECT_THAT(TakeBatches(), ElementsAre("1-3"));
    Track(1);
    // The 5 seconds of the replaced strategy pass twice here, and the one event is still below the
    // new limit of 2.
    host.Step(10, 1); // the old one is silent
    EXPECT_THAT(TakeBatches(), IsEmpty());
    Track(1);
    EXPECT_THAT(TakeBatches(), ElementsAre("4-5"));

    // Each event takes at least 40 bytes, for its identifier.
    KavrinAnalytics::Instance().SetBatchingStrategy(MakePtr<SerializedSizeBatchingStrategy>(90));
    // One event stays below 90 bytes and the second reaches it, so four events make two pairs.
    Track(4);
    EXPECT_THAT(TakeBatches(), ElementsAre("6-7", "8-9"));

    // Without a strategy an event isn't collected but goes out alone, through SendImpl.
    KavrinAnalytics::Instance().SetBatchingStrategy(nullptr);
    Track(1);
    EXPECT_THAT(outbox->singles, SizeIs(1));
}

TEST_F(Batching, AFailureCostsOneBatch) {
    UseTheGamesStrategy();
    outbox->fails = true;
    Track(3);
    host.Step(20, 1);
    // The 20 seconds hold several periods of 5, yet one failure is logged: the batch isn't tried
    // again. Either level will do.
    EXPECT_EQ(log.Count(LogLevel::Exception) + log.Count(LogLevel::Error), 1);
    outbox->fails = false;
    // The period is long over, so this event leaves at once, and without the three that were lost.
    Track(1);
    EXPECT_THAT(TakeBatches(), ElementsAre("4-4"));
}

TEST_F(Batching, AnEventSaysWhoseItIsAndWhen) {
    KavrinAnalytics& analytics = KavrinAnalytics::Instance();
    UseTheGamesStrategy();
    // The clock stands still without a Step, so the timestamps can be compared exactly.
    const std::int64_t now = DateTime::UtcNow().EpochMilliseconds();
    // Of the three pairs the one with a blank value and the one without a key are dropped.
    KavrinAnalyticsTrackerBase::Track(1, {{"a", "b"}, {"blank", " \t"}, {"", "keyless"}});
    // A blank first argument doesn't count as a start: the user stays -1 in the next event and
    // becomes 0 after the real one.
    analytics.StartAnalytics(" ", 1);
    KavrinAnalyticsTrackerBase::Track(2);
    analytics.StartAnalytics("server", 1);
    KavrinAnalyticsTrackerBase::Track(3);
    // Too large for 32 bits, so a narrower field on the way would show.
    analytics.SetUserId(5'000'000'000);
    KavrinAnalyticsTrackerBase::Track(4);
    analytics.Flush();

    ASSERT_THAT(outbox->batches, SizeIs(1));
    const BatchEventRequest& batch = outbox->batches[0];
    EXPECT_EQ(*batch.game, "zentac");
    EXPECT_EQ(*batch.env, "production");
    EXPECT_EQ(*batch.sendTimestamp, now);
    std::vector<std::int64_t> users;
    std::set<std::string> ids;
    for (const Event& event : batch.events) {
        users.push_back(event.loginId);
        ids.insert(event.eventUniqueId);
        EXPECT_EQ(*event.timestamp, now);
    }
    EXPECT_THAT(users, ElementsAre(-1, -1, 0, 5'000'000'000));
    // A set of four means that no two events share an identifier.
    EXPECT_THAT(ids, SizeIs(4));
    ASSERT_THAT(batch.events[0].pairs, SizeIs(1));
    EXPECT_EQ(batch.events[0].pairs[0].key, "a");
    EXPECT_EQ(batch.events[0].pairs[0].value, "b");
}

TEST_F(Batching, TellsWhenTheGameGoesAndComes) {
    UseTheGamesStrategy();
    KavrinAnalytics::Instance().StartAnalytics("server", 1);
    KavrinAnalytics::Instance().StartAnalytics("server", 1); // told once all the same
    // A pause sends its event at once, without waiting for a limit.
    FrameLoop::SetPaused(true);
    EXPECT_THAT(TakeBatches(), ElementsAre("407-407"));
    FrameLoop::SetPaused(false);
    EXPECT_THAT(TakeBatches(), IsEmpty());
    // Coming back sent nothing by itself; quitting sends 408 and 409 together.
    FrameLoop::Quit();
    host.Step();
    EXPECT_THAT(TakeBatches(), ElementsAre("408-409"));
}
