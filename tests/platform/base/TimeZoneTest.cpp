#include "platform/base/TimeZone.h"

#include <gtest/gtest.h>

#include <cstdlib>

TEST(TimeZone, TellsSummerFromWinter) {
    setenv("TZ", "Europe/Berlin", 1);
    const TimeZone summer = TimeZone::At(DateTime(2026, 7, 1, DateTimeKind::Utc));
    EXPECT_EQ(summer.offset, TimeSpan(2, 0, 0));
    EXPECT_EQ(summer.daylightSaving, TimeSpan(1, 0, 0));
    EXPECT_TRUE(summer.isDaylightSaving);
    const TimeZone winter = TimeZone::At(DateTime(2026, 1, 1, DateTimeKind::Utc));
    EXPECT_EQ(winter.offset, TimeSpan(1, 0, 0));
    EXPECT_EQ(winter.daylightSaving, TimeSpan(1, 0, 0));
    EXPECT_FALSE(winter.isDaylightSaving);
}
