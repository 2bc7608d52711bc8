/*
 * Reads JSON answers into the settings classes, or sets them up by hand, and checks the values the
 * game then sees. Many tests go through Instance(), since reading an answer puts new objects in
 * place of the shared ones. Others construct an object of their own and leave the shared one
 * alone. The fixture from SettingsTest starts the engine with fixed device facts, on which
 * expected values such as font sizes depend, and its host moves the clock.
 */
#include "SettingsTest.h"

#include "platform/base/Json.h"
#include "platform/device/Preferences.h"
#include "settings/application/LocationSettings.h"
#include "settings/application/VersionSettings.h"
#include "settings/fetch/SettingsSchema.h"
#include "settings/fonts/AtlasSettings.h"
#include "settings/fonts/FontSettings.h"
#include "settings/fonts/PreferencesArray.h"
#include "settings/gui/GuiSettingsZU.h"
#include "settings/gui/PopupSettings.h"
#include "settings/localization/LanguageUtil.h"
#include "settings/payments/PaymentsSettings.h"
#include "settings/quality/QualitySetup.h"
#include "net/settings/ServerCommunicationSettings.h"
#include "settings/social/CrossPromotionSettings.h"
#include "settings/social/GuestSettings.h"

using testing::ElementsAre;

namespace {

class SettingsClassesTest : public SettingsTest {
protected:
    // The result of ReadJson isn't needed, because reading itself replaces the shared instances
    // that the tests look at.
    static void Read(const std::string& answer) { ReadJson<SettingsSchemaZU>(answer); }
};

TEST_F(SettingsClassesTest, AnAnswerBuildsWhatItNamesAnew) {
    // Names that no setting has are passed over without an error, both at the top and inside a
    // known object.
    Read(R"({"Versions": {"Minimal": 300, "Unknown": 1}, "Unknown": {}, "QualitySettings": {"shadowType": "NoShadows"}})");
    EXPECT_EQ(VersionSettings::Instance().Minimal, 300);
    // The answer names no localization version, so 111 is the value a new object starts with.
    EXPECT_EQ(VersionSettings::Instance().Localization(), 111);
    EXPECT_EQ(QualitySetup::Instance().shadowType, ShadowsTypeEnum::NoShadows);
    // Null leaves the present object in place, while the empty object further down builds a new
    // one and so takes Minimal from 300 back to 0.
    Read(R"({"Versions": null})");
    EXPECT_EQ(VersionSettings::Instance().Minimal, 300);
    Read(R"({"Versions": {}})");
    EXPECT_EQ(VersionSettings::Instance().Minimal, 0);

    EXPECT_EQ(GuiSettings::Instance().MadeForHeight, 1422);
    EXPECT_NEAR(GuiSettings::Instance().FieldOfView(), 49.7455f, 0.0001f);
    EXPECT_EQ(GuiSettings::Instance().MadeForWidth(), 800);
    // What isn't named stays as the game needs it.
    Read(R"({"GuiSettings": {"HoldPeriod": 0.5}, "Fonts": {"DefaultFontSize": 30}, "PopupSettings": {"YesButtonText": "Yep"},
             "Localizations": {"LanguagesToRemove": ["de_DE"]}})");
    EXPECT_EQ(GuiSettings::Instance().HoldPeriod, 0.5f);
    EXPECT_EQ(GuiSettings::Instance().MadeForHeight, 1422);
    EXPECT_EQ(FontSettings::Instance().SupportedFontSizes().size(), 28u);
    EXPECT_EQ(PopupSettings::Instance().YesText(), "Yep");
    // Counted after de_DE has been taken out by the answer above.
    EXPECT_EQ(Kavrin::Util::Localization::LanguageUtil::GetSupportedLanguagesSortedById().size(), 17u);
}

TEST_F(SettingsClassesTest, SessionsAreSetByServer) {
    // Sessions are keyed by the number of the server type, and 1002 is KavrinAnalytics. Its
    // PingInterval isn't named and stays at 15000, and the other servers keep their sessions.
    Read(R"({"ServerCommunication": {"SessionSettings": {"1002": {"ConnectTimeout": 5000}}}})");
    const ServerCommunicationSettings& settings = ServerCommunicationSettings::Instance();
    EXPECT_EQ(settings.Item(ServerType::KavrinAnalytics)->ConnectTimeout, 5000);
    EXPECT_EQ(settings.Item(ServerType::KavrinAnalytics)->PingInterval, 15000);
    EXPECT_TRUE(settings.Item(ServerType::Gameworld)->SynchronizeTime);
    EXPECT_EQ(settings.Item(ServerType::Chat)->ConnectTimeout, 10000);
    // A key that is no number makes the whole read fail with an exception.
    EXPECT_THROW(Read(R"({"ServerCommunication": {"SessionSettings": {"chat": {}}}})"), FormatException);
}

TEST_F(SettingsClassesTest, LanguageFilesHaveAnAddressForEachVersion) {
    using Kavrin::Util::Localization::LanguageInfo;
    // The test server's address appears here because SettingsTest hands its port to Deployment
    // before the start.
    EXPECT_EQ(LocationSettings::Instance().GetLocalizationFileUrl(112, LanguageInfo::German),
              server.Url("/content/locales/v112/engine/de_DE.zip"));
}

TEST_F(SettingsClassesTest, VersionsTellOfTheirChanges) {
    int changes = 0;
    VersionSettings& settings = VersionSettings::Instance();
    VersionSettings::OnVersionChanged() += Bind([&changes] { ++changes; });
    // 111 is already the current version, so setting it again tells nobody.
    settings.SetLocalization(111);
    EXPECT_EQ(changes, 0);
    settings.SetLocalization(112);
    EXPECT_EQ(changes, 1);
}

TEST_F(SettingsClassesTest, PromotionsForTheWorldCountForEachCountry) {
    // The first entry that fits wins. WW stands before DE and takes it, but after FR, which
    // therefore gets its own. The null and the entry without a location are passed over, even for
    // an empty country code.
    Read(R"({"CrossPromotionSettings": {"CrossPromotions": [null, {}, {"Location": "FR"}, {"Location": "WW"}, {"Location": "DE"}]}})");
    const CrossPromotionSettings& settings = CrossPromotionSettings::Instance();
    EXPECT_EQ(settings.GetCrossPromotionForLocation("DE")->Location, "WW");
    EXPECT_EQ(settings.GetCrossPromotionForLocation("FR")->Location, "FR");
    EXPECT_EQ(settings.GetCrossPromotionForLocation("")->Location, "WW");
    // Without a list there is nothing to give, and the result is empty.
    EXPECT_FALSE(CrossPromotionSettings().GetCrossPromotionForLocation("DE"));

    const CrossPromotion promotion;
    EXPECT_FALSE(promotion.IsSeen());
    promotion.MarkAsSeen();
    // One frame that lasts 23 hours. The mark still holds then and is gone after 25 hours in all.
    host.Step(1, 23 * 3600);
    EXPECT_TRUE(promotion.IsSeen());
    host.Step(1, 2 * 3600);
    EXPECT_FALSE(promotion.IsSeen());
}

TEST_F(SettingsClassesTest, SharedIdentifiersAreBad) {
    // The answer lists just 12345678. The empty, blank, seven-character and upper-case serials are
    // refused by rules of the class itself.
    const GuestSettings settings = ReadJson<GuestSettings>(R"({"BadSerialIdsArray": ["12345678"]})");
    for (const char* serial : {"", "         ", "1234567", "0123456789ABCDEF", "12345678"})
        EXPECT_TRUE(settings.IsSerialBad(serial)) << serial;
    // Differs from the refused serial in case alone, so the comparison has to tell upper from
    // lower case.
    EXPECT_FALSE(settings.IsSerialBad("0123456789abcdef"));
    EXPECT_TRUE(settings.IsAndroidIdBad("e78ffe4c50967b89"));
    // Listed as a serial, which has no bearing on Android identifiers.
    EXPECT_FALSE(settings.IsAndroidIdBad("12345678"));
}

TEST_F(SettingsClassesTest, FontSizesAreTheAllowedOnes) {
    FontSettings& game = FontSettings::Instance();
    EXPECT_EQ(game.SupportedFontSizes().size(), 28u);
    // Sizes off the list move to an allowed one: 26 becomes 25, 1 rises to the smallest, 8, and
    // 500 drops to the largest, 128.
    for (const auto& [size, pixels] : {std::pair{26, 25}, {8, 8}, {1, 8}, {500, 128}})
        EXPECT_EQ(game.SizeInActualPixelsForRelativeFontSize(size), pixels) << size;
    // 100 units for two lines leave 50 for each. Zero lines must not lead to a division by zero,
    // and a height of 5 still gets the smallest size.
    for (const auto& [height, lines, size] : {std::tuple{100.0f, 2, 50}, {53.0f, 0, 50}, {5.0f, 1, 8}})
        EXPECT_EQ(game.BestFontSizeForHeightAndNumberOfLines(height, lines), size) << height;

    // 20 sp have to be 2.6 mm high at least.
    Dimension::RecalculateScalingData();
    // With a scale of 1 the 20 sp would be 20 pixels. At the 320 dpi of the test device 2.6 mm are
    // 2.6 / 25.4 * 320 = 32.8 pixels, so the result is 33.
    Dimension::ScaledPixelScale = 1;
    FontSettings framework;
    EXPECT_EQ(framework.SizeInActualPixelsForRelativeFontSize(20), 33);
    EXPECT_EQ(framework.SizeInActualPixelsForRelativeFontSize(48), 82);
}

TEST_F(SettingsClassesTest, AtlasesFallBackToTheSizesThatThereAre) {
    using Existence = AtlasSettings::AtlasInfo::Existence;
    const auto settings = MakePtr<AtlasSettings>();
    // The lists given to find below match these sizes by position: the first entry speaks of 480,
    // the last of 2048.
    settings->AtlasSizes = {480, 800, 1422, 2048};
    AtlasSettings::SetInstance(settings);
    EXPECT_EQ(settings->UsedSizeForDevice(), 1422);
    const auto find = [](std::vector<Existence> sizes, bool embeddedOnly) {
        return AtlasSettings::AtlasInfo("A", std::move(sizes)).GetAtlasSizeForDevice(embeddedOnly);
    };
    using enum Existence;
    // The device wants 1422, which doesn't exist, so the next smaller one, 800, is taken. It has
    // to be downloaded, so with embeddedOnly the search goes on to 480.
    EXPECT_EQ(find({Embedded, Downloadable, DoesntExist, Embedded}, false), 800);
    EXPECT_EQ(find({Embedded, Downloadable, DoesntExist, Embedded}, true), 480);
    // With nothing smaller to be had, a larger atlas is taken.
    EXPECT_EQ(find({DoesntExist, DoesntExist, DoesntExist, Embedded}, true), 2048);
    EXPECT_EQ(find({}, false), std::nullopt);
}

TEST_F(SettingsClassesTest, PicturesAreKeptByTheirAddress) {
    // The scheme is dropped. A path with a file extension loses its query, while one without keeps
    // it, except for hash and ext: id=5 and size=2 become id5size2. Steps upwards in the query are
    // removed, so the path stays under the cache folder.
    for (const auto& [url, path] : {
             std::pair{"https://host/img/a.png?id=5", "Cached files/host/img/a.png/0.png"},
             {"https://host/api/?id=5&hash=ab&ext=7&size=2", "Cached files/host/api/id5size2/0"},
             {"https://host/api/?id=/../../../x", "Cached files/host/api/id/x/0"},
         })
        EXPECT_EQ(GuiSettingsZU::UrlToRelativeCachePath(url, 0), path) << url;
    // Addresses without a web host get no path at all.
    for (const char* url : {"img/a.png", "file:///etc/passwd"})
        EXPECT_FALSE(GuiSettingsZU::UrlToRelativeCachePath(url, 0)) << url;
}

TEST_F(SettingsClassesTest, ListsAreKeptAsTexts) {
    EXPECT_TRUE(PreferencesArray::SetIntArray("numbers", {1, -2, 3}));
    EXPECT_EQ(Preferences::GetText("numbers"), "1|-2|3");
    // An empty list is refused and leaves the stored one untouched, as the next line shows.
    EXPECT_FALSE(PreferencesArray::SetIntArray("numbers", {}));
    EXPECT_THAT(PreferencesArray::GetIntArray("numbers"), ElementsAre(1, -2, 3));
    EXPECT_THAT(PreferencesArray::GetIntArray("none"), ElementsAre());
    // For a missing entry the default 7 is repeated 3 times.
    EXPECT_THAT(PreferencesArray::GetIntArray("none", 7, 3), ElementsAre(7, 7, 7));
    PreferencesArray::SetStringArray("texts", {"a b", "", "c"});
    // The empty text in the middle has to survive, or the later ones would move up by one place.
    EXPECT_THAT(PreferencesArray::GetStringArray("texts"), ElementsAre("a b", "", "c"));
    PreferencesArray::SetBoolArray("flags", {true, false});
    EXPECT_EQ(Preferences::GetText("flags"), "True|False");
    PreferencesArray::SetVector3("place", {0.5f, -1, 2});
    EXPECT_EQ(PreferencesArray::GetVector3("place"), (Vector3{0.5f, -1, 2}));
    EXPECT_EQ(PreferencesArray::GetVector3("none"), Vector3());
}

} // namespace
