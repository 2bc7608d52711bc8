/*
 * Checks the game's running time and the calendar helpers. The first test moves the clock by hand,
 * and those that depend on a time zone set it first, so results do not hang on the machine's
 * settings. Timestamps are in milliseconds since 1970.
 */
#include "core/time/NTime.h"
#include "core/time/TimeUtils.h"
#include "platform/base/Clock.h"
#include "platform/base/Exception.h"

#include <gtest/gtest.h>

using namespace Kavrin::Util::BaseLib;

TEST(NTime, CountsOnWhateverHappensToDateAndTimeZone) {
    // Must come first: from here on time passes only through Advance, so the two readings below
    // can be compared for equality.
    Clock::StepByHand();
    SetLocalTimeZone("Europe/Berlin");
    const DateTime now = NTime::Now();
    const DateTime utcNow = NTime::UtcNow();
    EXPECT_EQ(now, utcNow);
    SetLocalTimeZone("Asia/Tokyo");
    // Zone and date change between the readings, yet the differences must show only the 90 seconds
    // advanced.
    Clock::SetDate(0);
    Clock::Advance(90);
    EXPECT_EQ((NTime::UtcNow() - utcNow).TotalSeconds(), 90);
    EXPECT_EQ((NTime::Now() - now).TotalSeconds(), 90);
    EXPECT_EQ(NTime::TimeSinceStartup().TotalSeconds(), 90);
    EXPECT_EQ(NTime::Now().Kind(), DateTimeKind::Local);
}

TEST(TimeUtils, SpansAreExactAcrossDaylightSaving) {
    SetLocalTimeZone("Europe/Berlin");
    const std::int64_t beforeSwitch = TimeUtils::ToEpochTimestamp(DateTime(2016, 3, 27, 1, 0));
    const std::int64_t afterSwitch = TimeUtils::ToEpochTimestamp(DateTime(2016, 3, 27, 4, 0));
    // Clocks jump from 2:00 to 3:00 that night, so 1:00 to 4:00 lasts two hours.
    EXPECT_EQ(TimeUtils::TimeSpanBetweenEpochs(afterSwitch, beforeSwitch).TotalHours(), 2);
    EXPECT_EQ(TimeUtils::TimeSpanBetweenEpochs(0, 60'000).TotalMinutes(), -1);
    EXPECT_THROW(TimeUtils::TimeSpanBetweenEpochs(INT64_MAX, 0), ArgumentOutOfRangeException);
    EXPECT_EQ(TimeUtils::EpochToLocal(0).Hour(), 1);
    // 9000 ticks are 0.9 ms before the epoch, which is cut to 0 and not lowered to -1.
    EXPECT_EQ(TimeUtils::ToEpochTimestamp(TimeUtils::EpochUtc() - TimeSpan(9000)), 0) << "toward zero";
}

TEST(TimeUtils, CalendarDays) {
    SetLocalTimeZone("Europe/Berlin");
    EXPECT_FALSE(TimeUtils::IsSameDay(DateTime(2016, 5, 1, 23, 59), DateTime(2016, 5, 2, 0, 1)));
    // In Berlin 23:00 UTC is already 1:00 on 3 May. The days still match because the dates are
    // compared as they stand, without conversion.
    EXPECT_TRUE(TimeUtils::IsSameDay(DateTime(2016, 5, 2, DateTimeKind::Local), DateTime(2016, 5, 2, 23, 0, 0, 0, DateTimeKind::Utc)));
    EXPECT_TRUE(TimeUtils::IsToday(DateTime::Now()));
    EXPECT_FALSE(TimeUtils::IsToday(DateTime::Now().AddDays(1.1)));
}

TEST(TimeUtils, PartsAndRounding) {
    EXPECT_EQ(TimeUtils::FloorToHour(std::int64_t(7'199'999)), 3'600'000);
    EXPECT_EQ(TimeUtils::FloorToHour(std::int64_t(-1)), 0);
    EXPECT_EQ(TimeUtils::FloorToDay(std::int64_t(86'400'005)), 86'400'000);
    // 90,000,000 ms are 25 hours; full days are dropped, leaving 1.
    EXPECT_EQ(TimeUtils::HoursInTimestamp(90'000'000), 1);
    EXPECT_EQ(TimeUtils::MinutesInTimestamp(3'719'999), 1);
    EXPECT_EQ(TimeUtils::MinutesInTimestamp(-60'000), -1);
    // Halves go to the even neighbour: 0.5 becomes 0, 1.5 becomes 2 and -2.5 becomes -2.
    EXPECT_EQ(TimeUtils::ToMiliseconds(0.0005f), 0);
    EXPECT_EQ(TimeUtils::ToMiliseconds(0.0015f), 2);
    EXPECT_EQ(TimeUtils::ToMiliseconds(-0.0025f), -2);
    EXPECT_THROW(TimeUtils::ToMiliseconds(1e30f), OverflowException);
}
