#include "core/injection/InjectionMapper.h"
#include "platform/base/Culture.h"
#include "platform/base/Json.h"
#include "platform/device/DeviceFacts.h"
#include "platform/device/Folders.h"
#include "settings/localization/LanguageUtil.h"
#include "settings/localization/LocalizationSettings.h"
#include "settings/localization/LocalizationStringExtensions.h"

#include <gmock/gmock.h>

namespace {

using namespace Kavrin::Util::Localization;
using Kavrin::Util::InjectionMapping::InjectionMapper;

class Languages : public testing::Test {
protected:
    Languages() {
        InjectionMapper::RegisterInstantiator<LocalizationSettings>([] { return MakePtr<LocalizationSettingsZU>(); });
    }

    static std::vector<int> OfferedIds() {
        std::vector<int> ids;
        for (const LanguageInfo* language : LanguageUtil::GetSupportedLanguagesSortedById())
            ids.push_back(language->Id);
        return ids;
    }

    ScratchFolders folders;
};

TEST_F(Languages, AreFoundByWhatTheDeviceAndTheServerSay) {
    const std::pair<const char*, const LanguageInfo*> ofDevices[] = {
        {"de_AT", &LanguageInfo::German},
        {"en_US", &LanguageInfo::English},
        {"is_IS", &LanguageInfo::English},
        {"pt_PT", &LanguageInfo::Brasilian},
        {"ar_EG", &LanguageInfo::English},
        {"nb_NO", &LanguageInfo::Norvegian},
        {"zh_CN", &LanguageInfo::SimplifiedChinese},
        {"zh_TW", &LanguageInfo::TaiwanChinese},
        {"zh_HK", &LanguageInfo::TaiwanChinese},
    };
    for (const auto& [locale, language] : ofDevices) {
        DeviceFacts::Set({.locale = locale});
        EXPECT_EQ(LanguageUtil::FindBestLanguageBasedOnSystemLanguage(), *language) << locale;
    }
    EXPECT_EQ(LanguageUtil::FindLanguageBasedOnLocale("pt_BR"), LanguageInfo::Brasilian);
    EXPECT_EQ(LanguageUtil::FindLanguageBasedOnLocale("de_de"), LanguageInfo::English);
}

TEST_F(Languages, ThePlayersOneIsKept) {
    EXPECT_EQ(LanguageUtil::GetCachedLanguageId(), -1);
    EXPECT_EQ(LanguageUtil::GetCachedLanguageCode(), "en_US");
    LanguageUtil::SetCachedLanguageId(LanguageInfo::Brasilian.Id);
    EXPECT_EQ(LanguageUtil::GetCachedLanguageCode(), "pt_BR");
    EXPECT_EQ(LanguageUtil::GetCachedLanguageCodeShort(), "pt");
    EXPECT_EQ(LanguageUtil::GetGoogleWebInterfaceCashedLanguageCode(), "pt-BR");
    EXPECT_FALSE(LanguageUtil::IsRightToLeftLanguageActive());
    LanguageUtil::SetCachedLanguageId(LanguageInfo::Hebrew.Id);
    EXPECT_TRUE(LanguageUtil::IsRightToLeftLanguageActive());
    EXPECT_FALSE(LanguageUtil::IsArabicLanguageActive());
}

TEST_F(Languages, AServerCanTakeThemAway) {
    const std::vector<int> all = {1, 2, 3, 4, 6, 25, 35, 37, 42, 65, 89, 93, 97, 99, 109, 118, 129, 132};
    EXPECT_EQ(OfferedIds(), all);
    EXPECT_EQ(OfferedIds(), all);

    ReadJson(R"({"LanguagesToRemove": ["de_DE", "it_IT"]})", LocalizationSettings::Instance());
    LanguageUtil::SetCachedLanguageId(LanguageInfo::Italian.Id);
    EXPECT_THAT(OfferedIds(), testing::Not(testing::Contains(LanguageInfo::German.Id)));
    EXPECT_THAT(OfferedIds(), testing::Contains(LanguageInfo::Italian.Id));
    EXPECT_EQ(LanguageUtil::FindLanguageBasedOnLocale("de_DE"), LanguageInfo::English);

    // The framework alone knows American English only.
    auto answer = ReadJson<LocalizationSettings>(R"({"LanguagesToRemove": ["en_US"], "AvailableLanguages": ["fr_FR"]})");
    EXPECT_THAT(answer.SupportedLanguages, testing::ElementsAre(&LanguageInfo::AmericanEnglish));
    EXPECT_TRUE(LanguageInfo::AmericanEnglish.Enabled);
    ReadJson(R"({"AvailableLanguages": ["fr_FR", "pl_PL"]})", LocalizationSettings::Instance());
    EXPECT_EQ(OfferedIds(), (std::vector{6, 97}));
}

TEST(LanguagePairs, StandTogether) {
    LanguageInfo a(1, "a", "", "", "", "", ""), b(2, "b", "", "", "", "", ""), c(3, "c", "", "", "", "", ""),
        z(4, "z", "", "", "", "", "");
    const auto pair = [](std::vector<LanguageInfo*> list, const LanguageInfo& first, const LanguageInfo& second) {
        LanguageUtil::PutTwoLanguagesNextToEachother(list, first, second);
        std::string codes;
        for (const LanguageInfo* language : list)
            codes += language->Code;
        return codes;
    };
    EXPECT_EQ(pair({&a, &z, &b, &c}, c, z), "aczb");
    EXPECT_EQ(pair({&a, &z, &b, &c}, a, c), "aczb");
    EXPECT_EQ(pair({&a, &b, &c}, a, b), "abc");
    EXPECT_EQ(pair({&a, &b}, a, c), "ab");
}

TEST(Capitals, FollowTheLanguage) {
    const struct {
        const LanguageInfo& language;
        const char* text;
        const char* capitals;
    } cases[] = {
        {LanguageInfo::English, "title ı straße", "TITLE I STRASSE"},
        {LanguageInfo::Turkish, "title ı", "TİTLE I"},
        {LanguageInfo::Greek, "ώρα ΐ", "ΩΡΑ Ϊ"},
        {LanguageInfo::Romanian, "șiț", "ȘIȚ"},
    };
    for (const char* phone : {"en-US", "tr-TR"}) {
        Culture::SetCurrent(phone);
        for (const auto& [language, text, capitals] : cases)
            EXPECT_EQ(LocalizationStringExtensions::ToUpper(text, language.Code), capitals) << phone;
    }
}

} // namespace
