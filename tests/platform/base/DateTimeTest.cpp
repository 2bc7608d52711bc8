#include "platform/base/Culture.h"
#include "platform/base/DateTime.h"
#include "platform/base/Exception.h"
#include "platform/base/Reflect.h"

#include <gtest/gtest.h>

TEST(DateTime, KeepsMomentsApartFromTheirLocalTime) {
    SetLocalTimeZone("Europe/Berlin");
    const DateTime before(2016, 3, 27, 1, 30, 0, 0, DateTimeKind::Local);
    const DateTime after(2016, 3, 27, 3, 30, 0, 0, DateTimeKind::Local);
    EXPECT_EQ((after - before).TotalHours(), 1) << "clocks went from 2 to 3 in between";
    EXPECT_EQ(before.ToUtc().Hour(), 0);
    EXPECT_EQ(before.AddHours(1).ToString("HH:mm zzz"), "03:30 +02:00");

    SetLocalTimeZone("America/New_York");
    EXPECT_EQ(before.ToString("yyyy-MM-dd HH:mm"), "2016-03-26 20:30");
    EXPECT_EQ(before.Date().ToString("s"), "2016-03-26T00:00:00");
    EXPECT_THROW(SetLocalTimeZone("Nowhere/Land"), ArgumentException);
}

TEST(DateTime, KnowsTheCalendar) {
    const DateTime leapDay(2016, 2, 28, 23, 59, 59, 999, DateTimeKind::Utc);
    const DateTime next = leapDay + TimeSpan(TimeSpan::TicksPerMillisecond);
    EXPECT_EQ(next.ToString("ddd d MMMM yyyy HH:mm:ss.fff", Culture::Get("en-GB")), "Mon 29 February 2016 00:00:00.000");
    EXPECT_EQ(DateTime().ToUtc().ToString("s"), "0001-01-01T00:00:00");
    EXPECT_EQ(DateTime(9999, 12, 31, 23, 59, 59, 999, DateTimeKind::Utc).ToString("s"), "9999-12-31T23:59:59");
    EXPECT_EQ(DateTime(1969, 12, 31, 23, 59, 59, 0, DateTimeKind::Utc).EpochMilliseconds(), -1000);
    EXPECT_THROW(DateTime(2015, 2, 29), ArgumentOutOfRangeException);
    EXPECT_THROW(DateTime(2016, 257, 1), ArgumentOutOfRangeException);
    EXPECT_THROW(DateTime(9999, 12, 31, DateTimeKind::Utc).AddDays(1), ArgumentOutOfRangeException);
    EXPECT_THROW(DateTime::FromEpochMilliseconds(INT64_MAX), ArgumentOutOfRangeException);
}

TEST(DateTime, WritesPatterns) {
    const DateTime moment(2016, 5, 4, 0, 5, 6, 70, DateTimeKind::Utc);
    const struct {
        const char* pattern;
        const char* text;
    } cases[] = {
        {"hh:mm tt", "12:05 AM"}, {"HH:mm:ss.fff ", "00:05:06.070 "}, {"d.M.yy", "4.5.16"}, {"yyyy年M月d日", "2016年5月4日"},
        {"dd/MM", "04/05"},       {"'day' d \\d", "day 4 d"},         {"%d", "4"},          {"s.FFF", "6.07"},
        {"o", "2016-05-04T00:05:06.0700000Z"}, {"D", "Wednesday, May 4, 2016"}, {"", "5/4/16 12:05:06 AM"},
    };
    for (const auto& expected : cases)
        EXPECT_EQ(moment.ToString(expected.pattern, Culture::Get("en-US")), expected.text) << expected.pattern;
    EXPECT_EQ(moment.ToString("D", Culture::Get("de-DE")), "Mittwoch, 4. Mai 2016");
    EXPECT_EQ(moment.ToString("h t", Culture::Get("ar-EG")), "12 ص") << "one letter, not one byte";
    EXPECT_THROW(moment.ToString("'open"), FormatException);
}

TEST(DateTime, ReadsIsoTexts) {
    SetLocalTimeZone("Europe/Berlin");
    const DateTime expected(2016, 5, 14, 7, 30, 0, 500, DateTimeKind::Utc);
    for (const char* text : {"2016-05-14T07:30:00.5Z", "2016-05-14T09:30:00.500+02:00", "2016-05-14 03:30:00.5-0400", "2016-05-14T09:30:00.5"})
        EXPECT_EQ(DateTime::TryParseIso(text), expected) << text;
    EXPECT_EQ(DateTime::TryParseIso("2016-05-14")->ToString("HH:mm"), "00:00");
    EXPECT_EQ(DateTime::TryParseIso(expected.ToString("o")), expected);
    for (const char* text : {"", "2016-5-14", "2016-13-01", "2016-05-14T", "2016-05-14T25:00", "2016-05-14x", "2016-05-14T09:30:00.Z"})
        EXPECT_EQ(DateTime::TryParseIso(text), std::nullopt) << text;
}

TEST(TimeSpan, PartsAndText) {
    const TimeSpan span = TimeSpan::FromMilliseconds(-90'061'001);
    EXPECT_EQ(span.Days(), -1);
    EXPECT_EQ(span.Hours(), -1);
    EXPECT_EQ(span.Milliseconds(), -1);
    EXPECT_EQ(span.ToString(), "-1.01:01:01.0010000");
    EXPECT_EQ(TimeSpan(0, 1, 30).TotalMinutes(), 1.5);
    EXPECT_THROW(TimeSpan::FromDays(1e300), OverflowException);
}

TEST(DateTime, IsStoredAsText) {
    SetLocalTimeZone("Europe/Berlin");
    const TextOperations& text = TypeOf<DateTime>().Text();
    DateTime moment(2016, 5, 14, 9, 30, 0, 500, DateTimeKind::Local);
    EXPECT_EQ(text.print(&moment), "2016-05-14T09:30:00.5+02:00");
    EXPECT_TRUE(text.parse("2016-05-14T07:30:01Z", &moment));
    EXPECT_EQ(moment.Second(), 1);
    EXPECT_FALSE(text.parse("yesterday", &moment));
}
