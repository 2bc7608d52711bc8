#include "SettingsTest.h"

#include "analytics/tracking/KavrinAnalyticsTrackerBase.h"
#include "content/cache/NCache.h"
#include "core/injection/InjectionMapper.h"
#include "platform/device/Folders.h"
#include "settings/application/LocationSettings.h"
#include "settings/localization/DateTimeLocalizationExtensions.h"
#include "settings/localization/LocalizationSettings.h"
#include "settings/localization/NLocalizationZU.h"

#include <fstream>
#include <zip.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using namespace Kavrin::Util::Localization;
using Kavrin::Util::InjectionMapping::InjectionMapper;

class Events : public Kavrin::Analytics::ITrackerImpl {
public:
    void Track(int eventId, const std::vector<Kavrin::Analytics::EventParam>&) override { ids.push_back(eventId); }
    void Track(int, std::span<const std::uint8_t>) override {}

    std::vector<int> ids;
};

class LanguageChange : public SettingsTest {
protected:
    LanguageChange() {
        InjectionMapper::RegisterInstantiator<LocalizationSettings>([] { return MakePtr<LocalizationSettingsZU>(); });
        InjectionMapper::RegisterInstantiator<NLocalization>([] { return MakePtr<NLocalizationZU>(); });
        Kavrin::Analytics::KavrinAnalyticsTrackerBase::SetTrackerImpl(tracked);
        texts = &NLocalization::Instance();
        texts->Subscribe(NLocalization::LanguageChanged, Bind([this](NLocalization::EventArgs& args) {
            const auto& change = dynamic_cast<NLocalization::LanguageChangedEventArgs&>(args);
            changes.push_back(std::string(texts->CurrentLanguage().GetLanguageInfo()->Code) + " after " +
                              std::to_string(change.OldLanguageId.value_or(-1)));
        }));
        texts->Subscribe(NLocalization::LanguageChangeFailed, Bind([this] { changes.push_back("failed"); }));
    }

    // Until something has happened, and a little longer: more would be too much.
    void Wait() {
        const std::size_t before = changes.size();
        EXPECT_TRUE(host.StepUntil([&] { return changes.size() > before; }));
        host.Step(20);
    }
    std::vector<std::string> TakeChanges() { return std::exchange(changes, {}); }
    static std::string Yes() { return NLocalization::Get("alert_yesbutton_text"); }

    std::shared_ptr<Events> tracked = std::make_shared<Events>();
    NLocalization* texts;
    std::vector<std::string> changes;
};

TEST_F(LanguageChange, DownloadsEachFileOnce) {
    static int localized = 0;
    NLocalization::LocalizeAllLabels = [] { ++localized; };
    EXPECT_EQ(Yes(), "Yes");
    EXPECT_EQ(DateTimeLocalizationExtensions::ToLocalizedDateString(DateTime(2026, 3, 4)), "04/03");

    texts->ChangeLanguage(LanguageInfo::German, 1);
    EXPECT_EQ(Yes(), "Yes");
    Wait();
    EXPECT_THAT(TakeChanges(), ElementsAre("de_DE after 1"));
    EXPECT_EQ(Yes(), "Ja");
    EXPECT_EQ(NLocalization::Get("alert_yesbutton_text", {}, {}, true), "Yes");
    EXPECT_EQ(localized, 1);
    EXPECT_EQ(DateTimeLocalizationExtensions::ToLocalizedDateString(DateTime(2026, 3, 4)), "04.03");

    texts->ChangeLanguage(LanguageInfo::French);
    Wait();
    EXPECT_EQ(Yes(), "Oui");
    TakeChanges();
    // From the disk, within the call.
    texts->ChangeLanguage(LanguageInfo::German, 6);
    EXPECT_THAT(TakeChanges(), ElementsAre("de_DE after 6"));
    EXPECT_EQ(Yes(), "Ja");
    texts->ChangeLanguage(LanguageInfo::German);
    EXPECT_THAT(TakeChanges(), ElementsAre("de_DE after -1"));
    EXPECT_EQ(server.Requests().size(), 2u);

    texts->Reinitialize();
    EXPECT_EQ(Yes(), "Yes");
}

TEST_F(LanguageChange, TheLastRequestCounts) {
    texts->ChangeLanguage(LanguageInfo::German);
    texts->ChangeLanguage(LanguageInfo::German);
    Wait();
    EXPECT_THAT(TakeChanges(), ElementsAre("de_DE after -1"));
    EXPECT_EQ(server.Requests().size(), 1u);

    texts->ChangeLanguage(LanguageInfo::Italian);
    texts->ChangeLanguage(LanguageInfo::French);
    Wait();
    EXPECT_THAT(TakeChanges(), ElementsAre("fr_FR after -1"));

    // Back to the one in use before the other has come.
    texts->ChangeLanguage(LanguageInfo::Polish);
    texts->ChangeLanguage(LanguageInfo::French);
    EXPECT_THAT(TakeChanges(), ElementsAre("fr_FR after -1"));
    EXPECT_TRUE(host.StepUntil([&] { return NCache::IsCachedURL(server.Url("/content/locales/v111/engine/pl_PL.zip"), 111); }));
    host.Step(20);
    EXPECT_THAT(TakeChanges(), IsEmpty());
    EXPECT_EQ(Yes(), "Oui");
}

// A sound archive with a file, or with a folder.
std::string Archive(const char* file, const std::string& text = {}) {
    const std::string path = (Folders::Get().temporary / "test.zip").string();
    zip_t* const archive = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    if (file)
        zip_file_add(archive, file, zip_source_buffer(archive, text.data(), text.size(), 0), 0);
    else
        zip_dir_add(archive, "folder", 0);
    zip_close(archive);
    std::ifstream written(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(written), {}};
}

TEST_F(LanguageChange, ADamagedFileIsRefusedAndAskedForAgain) {
    const std::string path = "/content/locales/v111/engine/de_DE.zip";
    std::ifstream file(LocalServer::BuiltContent() / path.substr(9), std::ios::binary);
    const std::string archive{std::istreambuf_iterator<char>(file), {}};
    std::string changed = archive;
    changed[200] ^= 1;

    for (const std::string& bad : {archive.substr(0, archive.size() / 2), changed, std::string("<html>Sign in</html>"), std::string(),
                                   Archive("de_DE.txt"), Archive("de_DE.txt", "<html>\nSign in\n</html>"), Archive(nullptr)}) {
        server.Replace(path, [bad](const LocalServer::Request&) { return LocalServer::Answer{.body = bad}; });
        texts->ChangeLanguage(LanguageInfo::German);
        Wait();
        EXPECT_THAT(TakeChanges(), ElementsAre("failed"));
        EXPECT_EQ(*texts->CurrentLanguage().GetLanguageInfo(), LanguageInfo::Default);
        EXPECT_FALSE(NCache::IsCachedURL(server.Url(path), 111));
    }
    server.Replace(path, [](const LocalServer::Request&) { return LocalServer::Answer{.status = 404}; });
    texts->ChangeLanguage(LanguageInfo::German);
    Wait();
    EXPECT_THAT(TakeChanges(), ElementsAre("failed"));
    EXPECT_THAT(tracked->ids, testing::AllOf(testing::SizeIs(8), testing::Each(417)));
    EXPECT_TRUE(log.Contains("File not loaded correctly. Error message: "));

    server.Replace(path, [archive](const LocalServer::Request&) { return LocalServer::Answer{.body = archive}; });
    texts->ChangeLanguage(LanguageInfo::German);
    Wait();
    EXPECT_EQ(Yes(), "Ja");
}

TEST_F(LanguageChange, AnAddressThatCantBeMadeIsAFailureToo) {
    LocationSettings::Instance().LocalizationFileUrlTemplate = "{2}.zip";
    texts->ChangeLanguage(LanguageInfo::German);
    EXPECT_THAT(TakeChanges(), ElementsAre("failed"));
}

TEST_F(LanguageChange, AsksForTheNewestFileThatItKnows) {
    NLocalizationZU::CachedLocalizationVersion().SetValue(120);
    texts->ChangeLanguage(LanguageInfo::German);
    Wait();
    EXPECT_EQ(server.Requests().at(0).path, "/content/locales/v120/engine/de_DE.zip");
}

} // namespace
