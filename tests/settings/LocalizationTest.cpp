#include "core/injection/InjectionMapper.h"
#include "core/logger/NLog.h"
#include "platform/base/Log.h"
#include "settings/localization/NLocalizationZU.h"

#include <gtest/gtest.h>

namespace {

TEST(Vocabulary, ReadsALineForEachText) {
    const Vocabulary vocabulary("a=1\r\nb=2\r\n\r\n#c=3\nlines=first\\nsecond\\t\nk=x\nk=y\na=b=c\n=v\nempty=\n #n=1\n"
                                "greek=Ελληνικά\nbroken=\xFFx\nlast=value");
    const std::pair<const char*, const char*> texts[] = {
        {"a", "1"},   {"b", "2"},    {"lines", "first\nsecond\\t"}, {"k", "y"},           {"a=b", "c"},
        {"empty", ""}, {" #n", "1"}, {"greek", "Ελληνικά"},         {"broken", "\uFFFDx"}, {"last", "value"},
    };
    for (const auto& [key, text] : texts) {
        ASSERT_TRUE(vocabulary.Get(key)) << key;
        EXPECT_EQ(*vocabulary.Get(key), text);
    }
    for (const char* key : {"#c", "c", "", "d"})
        EXPECT_FALSE(vocabulary.Get(key)) << key;
    EXPECT_TRUE(Vocabulary("d").Get("d") == nullptr);
}

TEST(Localization, GivesTheGamesTexts) {
    using Kavrin::Util::InjectionMapping::InjectionMapper;
    InjectionMapper::RegisterInstantiator<NLocalization>([] { return MakePtr<NLocalizationZU>(); });
    NLog::Initialize();
    LogCollector log;
    EXPECT_EQ(NLocalization::Get("native_share_android_title"), "Send with");
    EXPECT_EQ(NLocalization::Get("DownloadScreen_DescriptionLabelText", {"40"}), "Warming up the keepers: 40%");
    EXPECT_EQ(NLocalization::Get("no such key"), "");
    EXPECT_EQ(NLocalization::Get("no such key", {"Ana"}, "Hello {0}"), "Hello Ana");
    EXPECT_EQ(log.Count(LogLevel::Exception), 0);
    EXPECT_EQ(NLocalization::Get("no such key", {"Ana"}, "Hello {1}"), "Hello {1}");
    EXPECT_TRUE(log.Contains("Exception during localization placeholders replacement."));
}

} // namespace
