/*
 * Feeds small texts to Vocabulary and looks up keys, then asks NLocalization for texts of the
 * game. The first test covers how lines become entries, the second how keys are searched, and the
 * third how a missing key, a fallback and a placeholder behave. The last one goes through
 * InjectionMapper and a LogCollector, so its order of set-up matters.
 */
#include "core/injection/InjectionMapper.h"
#include "core/logger/NLog.h"
#include "platform/base/Log.h"
#include "settings/localization/NLocalizationZU.h"

#include <gmock/gmock.h>

namespace {

using Kavrin::Util::Localization::LanguageInfo;

TEST(Vocabulary, ReadsALineForEachText) {
    // The odd lines each probe one rule: the later k wins, "a=b=c" splits at its last equals sign,
    // and " #n" is a key because its space comes before the #.
    const Vocabulary vocabulary("a=1\r\nb=2\r\n\r\n#c=3\nlines=first\\nsecond\\t\nk=x\nk=y\na=b=c\n=v\nempty=\n #n=1\n"
                                "greek=Ελληνικά\nbroken=\xFFx\nd\nλ=key\nlast=value",
                                LanguageInfo::Greek);
    const std::pair<const char*, const char*> texts[] = {
        {"a", "1"},    {"b", "2"},   {"lines", "first\nsecond\\t"}, {"k", "y"},            {"a=b", "c"},
        {"empty", ""}, {" #n", "1"}, {"greek", "Ελληνικά"},         {"broken", "\uFFFDx"}, {"last", "value"},
        {"\u00CE\u00BB", "key"}, // keys are not decoded
    };
    for (const auto& [key, text] : texts) {
        // ASSERT ends the test on a missing key, so the next line never dereferences an empty
        // result.
        ASSERT_TRUE(vocabulary.Get(key)) << key;
        EXPECT_EQ(*vocabulary.Get(key), text);
    }
    EXPECT_EQ(vocabulary.Keys().size(), std::size(texts));
    // λ isn't found because its UTF-8 bytes CE and BB were stored as two characters.
    for (const char* key : {"#c", "c", "", "d", "λ"})
        EXPECT_FALSE(vocabulary.ContainsKey(key)) << key;
}

TEST(Vocabulary, FindsKeys) {
    const Vocabulary vocabulary("ball_3=c\nball_1=a\nfoot=\nball_2=b\nfootball_2=d", LanguageInfo::English);
    using testing::ElementsAre;
    // Matches come in the order of the text, not sorted. A count of 0 sets no limit.
    EXPECT_THAT(vocabulary.KeysThatBeginsWith("ball_", 2), ElementsAre("ball_3", "ball_1"));
    EXPECT_THAT(vocabulary.KeysThatBeginsWith("ball_", 0), ElementsAre("ball_3", "ball_1", "ball_2"));
    EXPECT_THAT(vocabulary.SafeKeysThatContain("ball_2"), ElementsAre("ball_2", "football_2"));
    EXPECT_THAT(vocabulary.SafeKeysThatMatch("^f.*[0-9]$"), ElementsAre("football_2"));
    // An unclosed bracket is no valid pattern, and here that gives an empty list instead of an
    // exception.
    EXPECT_THAT(vocabulary.SafeKeysThatMatch("("), ElementsAre());
    EXPECT_THAT(vocabulary.SafeKeysThatBeginsWith(""), ElementsAre());
    EXPECT_THROW(vocabulary.KeysThatContain(""), ArgumentException);
    EXPECT_TRUE(vocabulary.ContainsValue("d"));
}

TEST(Localization, GivesTheGamesTexts) {
    using Kavrin::Util::InjectionMapping::InjectionMapper;
    // Registered before the first Get, so that the texts come from NLocalizationZU.
    InjectionMapper::RegisterInstantiator<NLocalization>([] { return MakePtr<NLocalizationZU>(); });
    NLog::Initialize();
    LogCollector log;
    EXPECT_EQ(NLocalization::Get("native_share_android_title"), "Send with");
    EXPECT_EQ(NLocalization::Get("DownloadScreen_DescriptionLabelText", {"40"}), "Warming up the keepers: 40%");
    EXPECT_EQ(NLocalization::Get("no such key"), "");
    EXPECT_EQ(NLocalization::Get("no such key", {"Ana"}, "Hello {0}"), "Hello Ana");
    // Has to stand before the next call, whose {1} has no argument to match and puts an exception
    // in the log.
    EXPECT_EQ(log.Count(LogLevel::Exception), 0);
    EXPECT_EQ(NLocalization::Get("no such key", {"Ana"}, "Hello {1}"), "Hello {1}");
    EXPECT_TRUE(log.Contains("Exception during localization placeholders replacement."));
}

} // namespace
