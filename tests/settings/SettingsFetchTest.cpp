/*
 * Fetches settings from a local server through DynamicSettingsManager and follows what becomes of
 * them. Each test chooses the server's answer, starts a fetch and steps the host until the
 * callback comes, then looks at the shared settings, the log, the requests sent and the tracked
 * events. General settings and payment settings have separate fetches, and both can fall back on
 * an earlier answer. Several tests replace a settings object by hand, so that a value found later
 * must have come from the cache.
 */
#include "SettingsTest.h"

#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "settings/application/AppSettings.h"
#include "settings/application/ClientInfo.h"
#include "settings/application/VersionSettingsZU.h"
#include "settings/fetch/DynamicSettingsManager.h"
#include "settings/payments/PaymentsSettings.h"

using testing::ElementsAre;
using testing::Pair;

namespace {

using Answer = LocalServer::Answer;
using Request = LocalServer::Request;

// Stands in for the real tracker and keeps the event numbers in the order they came, without their
// parameters. Events given as bytes are ignored.
class EventIds final : public Kavrin::Analytics::ITrackerImpl {
public:
    void Track(int eventId, const std::vector<Kavrin::Analytics::EventParam>&) override { ids.push_back(eventId); }
    void Track(int, std::span<const std::uint8_t>) override {}

    std::vector<int> ids;
};

class SettingsFetchTest : public SettingsTest {
protected:
    // The base class has started the app by now and events already exists, since members are built
    // before this body runs.
    SettingsFetchTest() { AnalyticsUtilTracker::SetTrackerImpl(events); }

    // Since the last time.
    std::vector<int> TakeEvents() { return std::exchange(events->ids, {}); }

    // What the callback got.
    bool FetchGeneral() {
        // Starts empty, so a callback that never came can be told from one that reported false.
        std::optional<bool> success;
        manager.FetchGeneralSettings(Bind([&success](bool value) { success = value; }));
        EXPECT_TRUE(WaitUntil([&success] { return success.has_value(); }));
        return success.value_or(false);
    }
    void FetchPayments(std::initializer_list<DynamicSettingsManager::PromotionRule> rules = {}) {
        bool isDone = false;
        // The user id doesn't fit into 32 bits, which shows any narrowing on the way to the
        // request.
        manager.FetchPaymentSettings(7000000000, 0, rules, Bind([&isDone] { isDone = true; }));
        EXPECT_TRUE(WaitUntil([&isDone] { return isDone; }));
    }
    void AnswerWith(const std::string& text, int status = 200) {
        // Text and status are captured by value, because the server calls this long after
        // AnswerWith has returned.
        server.Replace("/settings", [text, status](const Request&) { return Answer{.status = status, .body = text}; });
    }

    std::shared_ptr<EventIds> events = std::make_shared<EventIds>();
    // Taken after the base constructor has run, when the instantiators are registered.
    DynamicSettingsManager& manager = DynamicSettingsManager::Instance();
};

TEST_F(SettingsFetchTest, TheAnswerChangesTheLiveSettings) {
    // A fetch puts a new object in place and doesn't change the old one. Whoever holds a reference
    // from before still reads 0, so ask Instance() again after a fetch.
    const VersionSettings& before = VersionSettings::Instance();
    EXPECT_TRUE(FetchGeneral());
    EXPECT_EQ(AppSettings::Instance().LocationCode(), "GB");
    EXPECT_EQ(VersionSettings::Instance().Latest, 276);
    EXPECT_EQ(VersionSettings::Instance().ApplicationVersion(), 276);
    EXPECT_EQ(before.Latest, 0);

    std::vector<std::string> names;
    for (const auto& [name, value] : server.Requests().at(0).Form())
        names.push_back(name);
    // ElementsAre fixes the number and order of the fields too. A new field has to be added here
    // at its place.
    EXPECT_THAT(names, ElementsAre("action", "platformId", "version", "model", "phoneLocale", "store", "width", "height",
                                   "dpi", "selectedLocale", "localizationEnvironment", "sim", "manufacturer", "sdCard",
                                   "eglVersion", "osSdk", "wifi", "deviceModel", "ram", "gpu", "graphicsApi",
                                   "graphicsMemory", "shaderLevel", "cpuCount", "cpuFrequency"));
    const LocalServer::Fields form = server.Requests().at(0).Form();
    EXPECT_THAT(form, testing::IsSupersetOf(LocalServer::Fields{{"action", "1"}, {"platformId", "1"}, {"version", "276"},
                                             {"model", "Slate 8"}, {"phoneLocale", "German"}, {"dpi", "320"},
                                             {"store", "GooglePlay"}, {"localizationEnvironment", "prod"}}));
}

TEST_F(SettingsFetchTest, WithTheServiceDownTheBuiltInValuesStay) {
    AnswerWith(R"({"ClientInfo": {"CountryCode": "DE"}})");
    EXPECT_TRUE(FetchGeneral());
    // Without this the DE of the first answer would still be in memory, and the last check would
    // prove nothing about the cache.
    ClientInfo::SetInstance(MakePtr<ClientInfo>()); // as the next start finds it

    AnswerWith("", 503);
    EXPECT_FALSE(FetchGeneral());
    // One request for the fetch that worked and two for the one that failed, which is tried a
    // second time.
    EXPECT_EQ(server.Requests().size(), 3u);
    // The first answer was kept although caching was off. The switch decides whether it is used,
    // so until it is set the built-in XX stays.
    EXPECT_EQ(AppSettings::Instance().LocationCode(), "XX");
    EXPECT_TRUE(log.Contains("Dynamic settings not fetched or parse failed."));
    EXPECT_THAT(TakeEvents(), ElementsAre(375, 376));

    AppSettings::Instance().ShouldCacheDynamicSettings = true;
    EXPECT_TRUE(FetchGeneral());
    EXPECT_EQ(AppSettings::Instance().LocationCode(), "DE");
    EXPECT_THAT(TakeEvents(), ElementsAre(431));
}

TEST_F(SettingsFetchTest, AServiceThatKeepsSilentIsAskedAgain) {
    // The first request gets no answer at all, later ones an empty object, which counts as
    // success.
    server.Replace("/settings", [count = 0](const Request&) mutable {
        return count++ == 0 ? std::nullopt : std::optional(Answer{.body = "{}"});
    });
    std::optional<bool> success;
    manager.FetchGeneralSettings(Bind([&success](bool value) { success = value; }));
    EXPECT_TRUE(WaitUntil([this] { return server.Requests().size() == 1; }));
    // Nine seconds are not enough for a second try, and 10.5 in all are. The waits around these
    // steps barely move the clock.
    host.Step(9, 1);
    EXPECT_EQ(server.Requests().size(), 1u);
    host.Step(1, 1.5);
    EXPECT_TRUE(WaitUntil([&success] { return success.has_value(); }));
    EXPECT_EQ(success, true);
    EXPECT_EQ(server.Requests().size(), 2u);
}

TEST_F(SettingsFetchTest, AfterClearNobodyIsCalled) {
    // Never answers, so the fetch is still open when Clear is called.
    server.Replace("/settings", [](const Request&) { return std::nullopt; });
    bool isCalled = false;
    manager.FetchGeneralSettings(Bind([&isCalled](bool) { isCalled = true; }));
    EXPECT_TRUE(WaitUntil([this] { return server.Requests().size() == 1; }));
    manager.Clear();
    // Well past the ten seconds or so after which a silent service would be asked again.
    host.Step(30, 1);
    EXPECT_FALSE(isCalled);
    EXPECT_EQ(server.Requests().size(), 1u);
}

TEST_F(SettingsFetchTest, AnswersThatCantBeReadAreReported) {
    for (const auto& [text, report] : {
             std::pair{"", "Dynamic settings JSON file is empty!"},
             {"<html>Welcome to our network</html>", "Error occurred while initializing dynamic settings!"},
             {R"({"Versions": {"Minimal": 300}, "GuestSettings": {"RetryAutoLinkingDaysCount": null}})",
              "Error occurred while initializing dynamic settings!"},
         }) {
        // Two of the cases expect the same report, so one left from the round before would hide a
        // missing one.
        log.Clear();
        // In the last case a null where a number belongs stops the reading, but Versions stands
        // before it and has been applied by then. The order within the JSON matters for the check
        // after the loop.
        AnswerWith(text);
        EXPECT_FALSE(FetchGeneral()) << text;
        EXPECT_TRUE(log.Contains(report)) << text;
        EXPECT_THAT(TakeEvents(), ElementsAre(375, 376)) << text;
    }
    // What came before the fault holds.
    EXPECT_EQ(VersionSettings::Instance().Minimal, 300);
}

TEST_F(SettingsFetchTest, PaymentSettingsComeFromTheCacheWhenTheServiceFails) {
    // Asks for the instance on each call, because fetches and the loop below replace it.
    const auto firstOffer = [] { return PaymentsSettings::Instance().PaymentOffers.at(0)->ProductId; };
    FetchPayments({{.Id = 7}, {.Id = 9, .TestGroup = 2}});
    const LocalServer::Fields form = server.Requests().at(0).Form();
    // Just the last three fields belong to payments in particular. A rule without a test group is
    // sent with 0.
    EXPECT_THAT(std::vector(form.end() - 3, form.end()),
                ElementsAre(Pair("userId", "7000000000"), Pair("registrationDate", "0"),
                            Pair("promotions", R"([{"id":7,"testGroup":0},{"id":9,"testGroup":2}])")));
    EXPECT_EQ(form.at(0).second, "2");
    EXPECT_THAT(PaymentsSettings::Instance().PaidPremiumCurrency.Providers.Order, ElementsAre("Google"));
    EXPECT_EQ(firstOffer(), "gems_1");
    EXPECT_EQ(PaymentsSettings::Instance().PaymentOffers[0]->Items.at("Premium"), 80);

    EXPECT_THAT(TakeEvents(), ElementsAre(432));

    // A refused request tracks 434 alone. An answer with status 200 that can't be read tracks 432
    // first and then 434.
    const std::tuple<const char*, int, std::vector<int>> failures[] = {
        {"", 500, {434}}, {R"({"Payments": {"PaymentOffers": 5}})", 200, {432, 434}}};
    for (const auto& [text, status, tracked] : failures) {
        // Empty settings make sure that gems_1 comes from the cache. The second round also shows
        // that an unreadable answer doesn't overwrite what was kept.
        PaymentsSettings::SetInstance(MakePtr<PaymentsSettings>());
        AnswerWith(text, status);
        FetchPayments();
        EXPECT_EQ(firstOffer(), "gems_1") << status;
        EXPECT_EQ(TakeEvents(), tracked) << status;
    }
    // Without rules the field is still sent, as an empty list.
    EXPECT_EQ(server.Requests().back().Form().back().second, "[]");
}

} // namespace
