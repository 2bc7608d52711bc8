#include "../online/OnlineTest.h"

#include "analytics/identifiers/AndroidIdsProvider.h"
#include "gameworld/accounts/GuestManager.h"
#include "login/countries/CountryInfo.h"
#include "login/networks/FacebookManager.h"
#include "login/networks/SocialNetworkModelTX.h"
#include "login/recovery/RecoverAccountModel.h"
#include "login/user/UserModelTX.h"
#include "platform/device/services/GameServices.h"
#include "platform/device/services/SocialNetwork.h"
#include "settings/social/GuestSettings.h"

using Kavrin::Torvane::SnIdentity;
using Kavrin::Torvane::SocialNetworkModelTX;
using testing::ElementsAre;
using testing::StartsWith;

namespace {

struct SignedInPlayer final : GameServices {
    bool IsSignedIn() const override { return isSignedIn; }
    void SignIn(Answer answer) override {
        isSignedIn = true;
        answer(true);
    }
    void SignOut() override { isSignedIn = false; }
    Player GetPlayer() const override { return {"g-1", "Ada", "http://pictures/ada"}; }

    bool isSignedIn = false;
};

// Answers each query with a text; what it doesn't know is an error.
struct Graph final : SocialNetwork {
    bool IsLoggedIn() const override { return isLoggedIn; }
    void LogIn(const std::vector<std::string>& permissions, Answer answer) override {
        asked = permissions;
        isLoggedIn = true;
        answer({});
    }
    void LogOut() override { isLoggedIn = false; }
    AccessToken CurrentAccessToken() const override { return {"token", "42"}; }
    void Request(const std::string& query, Method, const std::map<std::string, std::string>&, Answer answer) override {
        queries.push_back(query);
        const auto found = answers.find(query.substr(0, query.find('?')));
        answer(found == answers.end() ? Result{.error = "unknown"} : Result{.text = found->second});
    }

    bool isLoggedIn = false;
    std::vector<std::string> asked;
    std::vector<std::string> queries;
    std::map<std::string, std::string> answers;
};

struct NetworksTest : OnlineTest {
    NetworksTest() {
        GameServices::Set(player);
        SocialNetwork::Set(graph);
    }
    void HearLinking() {
        const auto note = [this](const char* name) {
            return Bind(&host, [this, name](SocialNetworkModelTX::EventArgs& args) {
                const auto& linking = static_cast<const SocialNetworkModelTX::LinkSocialNetworkEventArgs&>(args);
                told.push_back(std::string(name) + (linking.Success ? " done" : " error " + std::to_string(int(linking.ErrorType))));
            });
        };
        networks.Subscribe(SocialNetworkModelTX::OnLinkingDone, note("link"));
        networks.Subscribe(SocialNetworkModelTX::OnUnlinkingDone, note("unlink"));
    }
    std::string LinkAndWait(SocialNetworkType type = SocialNetworkType::GOOGLE_PLUS) {
        networks.LinkAndFetchFriendsFromSocialNetwork(type);
        return WaitForNews();
    }
    std::string WaitForNews() {
        EXPECT_TRUE(Wait([this] { return !told.empty(); }));
        EXPECT_FALSE(networks.IsLinkingInProgress() || networks.IsUnlinkingInProgress());
        return told.empty() ? "" : std::exchange(told, {}).front();
    }

    SocialNetworkModelTX& networks = SocialNetworkModelTX::Instance();
    Ptr<SignedInPlayer> player = MakePtr<SignedInPlayer>();
    Ptr<Graph> graph = MakePtr<Graph>();
    std::vector<std::string> told;
};

TEST_F(NetworksTest, ANewPlayerIsKnownByHisDevicesAccount) {
    LogIn();
    ASSERT_TRUE(Wait([this] { return logins == 1; }));
    EXPECT_THAT(server.Requests().front(), StartsWith(R"(["login",{"snIdentity":{"type":7,"id":"g-1"},"userId":null,)"));
}

TEST_F(NetworksTest, LinksAndUnlinksAccounts) {
    LogIn();
    ASSERT_TRUE(Wait([this] { return logins == 1; }));
    HearLinking();
    server.answers["sn_link"] = [](const Json& request) {
        EXPECT_EQ(request.Write(), R"(["sn_link",{"snIdentity":{"type":7,"id":"g-1"},"forceLinking":true}])");
        return R"([{"status":1,"snIdentities":[{"type":7,"id":"g-1"},{"type":2,"id":"42"}]}])";
    };
    EXPECT_EQ(LinkAndWait(), "link done");
    EXPECT_TRUE(networks.IsUserLinkedWithSocialNetwork(SocialNetworkType::GOOGLE_PLUS));
    EXPECT_FALSE(networks.IsUserLinkedWithSocialNetwork(SocialNetworkType::FACEBOOK)); // isn't signed in there
    EXPECT_EQ(UserModelTX::Instance().Me()->userInfo.userIdentity.snIdentities.size(), 2u);

    // Refused: everything stays as it was, and the buttons work again.
    server.answers.erase("sn_link");
    EXPECT_EQ(LinkAndWait(), "link error 2");
    EXPECT_EQ(networks.SocialNetworkLoginInfoList().size(), 2u);
    EXPECT_FALSE(player->isSignedIn);
    server.answers["sn_link"] = [](const Json&) { return R"([{"status":2,"snIdentities":[{"type":7,"id":"g-1"}]}])"; };
    EXPECT_EQ(LinkAndWait(), "link error 1");
    graph->answers.clear();
    EXPECT_EQ(LinkAndWait(SocialNetworkType::FACEBOOK), "link error 0");

    networks.UnlinkWithSocialNetwork(SocialNetworkType::GOOGLE_PLUS);
    EXPECT_EQ(WaitForNews(), "unlink error 2");
    server.answers["sn_unlink"] = [](const Json&) { return R"([{"status":1,"snIdentities":[]}])"; };
    networks.UnlinkWithSocialNetwork(SocialNetworkType::GOOGLE_PLUS);
    EXPECT_EQ(WaitForNews(), "unlink done");
    EXPECT_TRUE(networks.SocialNetworkLoginInfoList().empty());
}

// Who stays signed in there isn't asked which account he means, and meets the same answer for ever.
TEST_F(NetworksTest, AfterEachRefusalOneMayChooseAnotherAccount) {
    LogIn();
    ASSERT_TRUE(Wait([this] { return logins == 1; }));
    HearLinking();
    graph->answers = {{"me/permissions", R"({"data":[]})"}, {"42/", R"({"id":"42"})"}, {"me/friends", R"({"data":[]})"}};
    server.answers["sn_link"] = [](const Json&) { return R"([{"status":2,"snIdentities":[]}])"; };
    for (const char* const attempt : {"first", "second"}) {
        EXPECT_EQ(LinkAndWait(SocialNetworkType::FACEBOOK), "link error 1") << attempt;
        EXPECT_FALSE(graph->isLoggedIn) << attempt;
    }

    server.answers["recover_account"] = [](const Json&) { return R"([{"status":2}])"; };
    std::optional<RecoverAccountStatus> recovery;
    RecoverAccountModel::Instance().RecoverAccount(
        SocialNetworkType::FACEBOOK,
        Bind(&host, [&](const RecoverAccountResponse& response) { recovery = response.status; }));
    ASSERT_TRUE(Wait([&] { return recovery.has_value(); }));
    EXPECT_EQ(recovery, RecoverAccountStatus::NoAccount);
    EXPECT_FALSE(graph->isLoggedIn);
}

TEST_F(NetworksTest, FriendsAndPicturesComeFromTheGraph) {
    graph->answers = {
        {"me/permissions", R"({"data":[{"permission":"user_friends","status":"granted"},{"permission":"email","status":"declined"}]})"},
        {"42/", R"({"id":"42","name":"Ada","gender":"MALE","birthday":"12/31/1990","picture":{"data":{"url":"http://p/42"}}})"},
        {"me/friends", R"({"data":[{"id":"1"},{"id":"2"}]})"},
        {"1/picture", R"({"data":{"url":"http://p/1"}})"}};
    networks.Initialize();
    bool isLoggedIn = false;
    networks.Subscribe(SocialNetworkModelTX::OnLoginDone, Bind(&host, [&] { isLoggedIn = true; }));
    networks.LoginToSocialNetworkAndFetchFriends(SocialNetworkType::FACEBOOK);
    ASSERT_TRUE(Wait([&] { return isLoggedIn && networks.AllSocialNetworkIdentities().size() == 2; }));
    EXPECT_THAT(graph->asked, ElementsAre("user_friends", "email", "public_profile"));
    const auto manager = AccountManager::Instance().GetSocialNetworkManager(2).As<FacebookManager>();
    EXPECT_TRUE(manager->HasFriendsPermission());
    EXPECT_EQ(manager->LoggedInUser()->BirthdayYear, 1990);
    EXPECT_EQ(manager->LoggedInUser()->Gender, Gender::Male);

    std::vector<SnIdentity> identities{{SocialNetworkType::GOOGLE_PLUS, "g"}, {SocialNetworkType::FACEBOOK, "1"}};
    std::string picture;
    networks.GetProfileImageUrl(identities, Bind(&host, [&](const std::vector<SnIdentity>&, const std::optional<std::string>& url) {
                                    picture = url.value_or("none");
                                }));
    ASSERT_TRUE(Wait([&] { return !picture.empty(); }));
    EXPECT_EQ(picture, "http://p/1");

    // A question that fails twice ends the sign-in, and so does one whose answer can't be read.
    for (const char* const id : {"9", "10"}) {
        graph->answers["10/"] = "<html>";
        graph->queries.clear();
        graph->isLoggedIn = true;
        bool hasFailed = false;
        manager->GetUser(id, nullptr, Bind(&host, [&] { hasFailed = true; }), SocialNetworkFields::Basic, 100, {});
        ASSERT_TRUE(Wait([&] { return hasFailed; }));
        EXPECT_EQ(graph->queries, std::vector<std::string>(2, std::string(id) + "/?fields=id,name,first_name,last_name,gender,"
                                                              "picture.width(100).height(100).type(square)"));
        EXPECT_FALSE(graph->isLoggedIn);
    }
}

TEST_F(NetworksTest, GuestsKeepTheirId) {
    const std::string id = AndroidIdsProvider::AndroidLoginId();
    EXPECT_FALSE(id.empty());
    EXPECT_EQ(AndroidIdsProvider::AndroidLoginId(), id);
    GuestManager guests;
    EXPECT_EQ(guests.LoggedInUser()->Id, id);
    EXPECT_EQ(guests.LoggedInUser(), guests.LoggedInUser());
    EXPECT_LE(GuestManager::GetGuestValidationData().size(), GuestManager::SecondPartLength);
}

TEST(Countries, AreFoundByTheirCodes) {
    EXPECT_EQ(CountryInfo::AllCountries().size(), 198u);
    EXPECT_EQ(CountryInfo::AllCountries()[2].Id, 100);
    EXPECT_STREQ(CountryInfo::GetByCountryCode2("de")->Code3, "DEU");
    EXPECT_EQ(CountryInfo::GetByCountryCode2("US")->GeoId, 6252001);
    EXPECT_EQ(CountryInfo::GetByCountryCode2("--"), &CountryInfo::International);
    EXPECT_EQ(CountryInfo::GetByCountryCode2("XX"), nullptr);
    EXPECT_THROW(CountryInfo::GetByCountryCode2("DEU"), ArgumentException);
}

} // namespace
