#include "platform/base/Culture.h"
#include "platform/base/Format.h"
#include "platform/base/Json.h"
#include "platform/base/Parse.h"
#include "platform/base/Text.h"

#include <gtest/gtest.h>

#include <map>

namespace {

enum class Kick { INSIDE, Chip };
REFLECT_ENUM(Kick, INSIDE, Chip);

struct Training {
    std::map<std::string, double> IdealPower;
    Kick kick = Kick::INSIDE;
    DateTime at;

    REFLECT(Training, IdealPower, kick, at);
};

} // namespace

TEST(Culture, PlayersTextsFollowItAndTheOthersNeverDo) {
    const DateTime moment(2016, 3, 5, 14, 7, 9);
    const struct {
        const char* culture;
        const char* number;
        const char* upper;
        const char* month;
    } cases[] = {
        {"en-US", "1,234.5", "TITLE", "March"},
        {"de_DE", "1.234,5", "TITLE", "März"},
        {"tr-TR", "1.234,5", "TİTLE", "Mart"},
        {"fr-FR", "1\u00A0234,5", "TITLE", "mars"},
        {"ar-EG", "1,234.5", "TITLE", "مارس"},
        {"ar-SA", "1,234.5", "TITLE", "مارس"},
        {"fa-IR", "1,234.5", "TITLE", "مارس"},
        {"th-TH", "1,234.5", "TITLE", "มีนาคม"},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.culture);
        Culture::SetCurrent(expected.culture);
        EXPECT_EQ(Format("{0:N1}", 1234.5), expected.number);
        EXPECT_EQ(Culture::Current().ToUpper("title"), expected.upper);
        EXPECT_EQ(moment.ToString("MMMM"), expected.month);
        EXPECT_EQ(moment.ToString("dd.MM.yyyy HH:mm"), "05.03.2016 14:07") << "the Gregorian calendar, digits 0 to 9";

        EXPECT_EQ(FormatInvariant("{0} {1:N1}", 1.5, 1234.5), "1.5 1,234.5");
        EXPECT_EQ(Parse<double>("1.5"), 1.5);
        EXPECT_EQ(TypeOf<Training>().FullName(), "Training");
        EXPECT_EQ(ToText(Kick::INSIDE), "INSIDE");
        EXPECT_TRUE(EqualsIgnoreCase("INSIDE", "inside")) << "in keys I is i, also in Turkey";
        const std::string json = R"({"IdealPower":{"I":1234.5},"kick":0,"at":"2016-03-05T14:07:09Z"})";
        const auto training = ReadJson<Training>(json);
        EXPECT_EQ(training.IdealPower.at("I"), 1234.5);
        EXPECT_EQ(ReadJson<Training>(R"({"kick": "INSIDE"})").kick, Kick::INSIDE);
        EXPECT_EQ(WriteRecordJson(Training{training.IdealPower, training.kick, training.at.ToUtc()}), json);
        EXPECT_EQ(Parse<double>(ToText(1234.5, "N2"), Culture::Current()), 1234.5);
    }
}

TEST(Culture, SortsAsPeopleDo) {
    EXPECT_LT(Culture::Get("de").Compare("Äpfel", "Birnen"), 0);
    EXPECT_GT(Culture::Get("sv").Compare("Äpplen", "Zebra"), 0) << "ä is the last but one letter";
    EXPECT_NE(Culture::Get("en").Compare("a", "A"), 0);
    EXPECT_EQ(Culture::Get("en").Compare("a", "A", true), 0);
}

TEST(Culture, FindsTextsAndSaysWhereTheyAre) {
    const Culture& english = Culture::Get("en-US");
    const std::string text = "😀 Dvořák";
    const auto found = english.FindIgnoringCaseAndDiacritics(text, "DVORA");
    ASSERT_TRUE(found);
    EXPECT_EQ(text.substr(found->start, found->length), "Dvořá");
    EXPECT_FALSE(english.FindIgnoringCaseAndDiacritics(text, "dvx"));
    EXPECT_FALSE(english.Find(text, "dvo"));
    EXPECT_TRUE(english.Find(text, "dvo", true));
    EXPECT_TRUE(english.StartsWith("é!", "e\u0301")) << "written as one character and as two";
    EXPECT_EQ(english.Find("a\u200Db", "\u200D")->start, 1u) << "left out by the rules for sorting, but there";
}
