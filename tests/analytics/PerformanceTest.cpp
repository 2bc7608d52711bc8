/*
 * Runs frames of known length and reads what PerformanceTracker reports about them. EventsById
 * stands in as the receiver and keeps the last parameters and the number of reports for each
 * event.
 */
#include "AnalyticsTest.h"

#include "analytics/performance/PerformanceTracker.h"
#include "analytics/tracking/KavrinAnalyticsTrackerBase.h"

#include <map>

using namespace Kavrin::Analytics;

namespace {

struct EventsById final : ITrackerImpl {
    void Track(int eventId, const std::vector<EventParam>& parameters) override {
        for (const EventParam& parameter : parameters)
            last[eventId][parameter.Key()] = parameter.Value();
        ++counts[eventId];
    }
    void Track(int, std::span<const std::uint8_t>) override {}

    std::map<int, std::map<std::string, std::string>> last;
    std::map<int, int> counts;
};

class PerformanceTest : public AnalyticsTest {
protected:
    PerformanceTest() {
        KavrinAnalyticsTrackerBase::SetTrackerImpl(events);
        PerformanceTracker::Initialize();
        // A second call mustn't double the reports; the count of 1 below would show it.
        PerformanceTracker::Initialize();
    }

    std::shared_ptr<EventsById> events = std::make_shared<EventsById>();
};

TEST_F(PerformanceTest, TellsEveryTwentySecondsHowLongFramesTook) {
    constexpr int Window = 6101;
    // 10 seconds and three frames of 0.05 make 10.15, too early for a report; the 11 seconds that
    // follow make 21.15.
    host.Step(600, 1.0 / 60);
    host.Step(3, 0.05);
    EXPECT_EQ(events->counts[Window], 0);
    host.Step(660, 1.0 / 60);
    ASSERT_EQ(events->counts[Window], 1);
    const std::map<std::string, std::string>& told = events->last[Window];
    // At 60 frames a second 0.05 seconds are three frames long.
    EXPECT_EQ(told.at("droppedframeCount"), "6"); // two for each slow one
    EXPECT_EQ(told.at("targetFrameRate"), "60");
    EXPECT_THAT(told.at("framerateBins"), testing::HasSubstr("{ 43.74, 52.50, 3 }"));
}

TEST_F(PerformanceTest, SlowFramesCountInTheLastBin) {
    std::vector<PerformanceTracker::BinPair> bins = PerformanceTracker::ConstructFrametimeBins();
    // A value equal to the maximum still belongs to that bin.
    PerformanceTracker::AddToBin(bins, bins.front().Maximum);
    PerformanceTracker::AddToBin(bins, 200);
    EXPECT_EQ(bins.front().Count, 1);
    EXPECT_EQ(bins.back().Count, 1);
    // Slightly more than 1/60 second isn't a dropped frame yet.
    EXPECT_EQ(PerformanceTracker::DroppedFrames(0.017, 60), 0);
}

} // namespace
