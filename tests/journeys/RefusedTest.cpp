#include "Friends.h"

#include "events/saga/SagaFinishedPopup.h"
#include "pvp/leagues/LeagueRewardPopup.h"
#include "settings/localization/NLocalization.h"
#include "squad/packs/PackContentPopup.h"
#include "store/offers/PromotionPaymentItemRenderer.h"
#include "store/rewards/CashbackClaimRewardPopup.h"
#include "store/rewards/CashbackModel.h"

namespace {

// The server refuses what the game asks of other players.
class RefusedJourney : public JourneyWithFriends {
protected:
    void SetUp() override { areErrorsExpected = true; }
    void Pass(int) override {}

    // By way of another page.
    void Open(const std::string& way) {
        Tap("TabBar/Tabs/ItemRenderer001");
        Tap("TabBar/Tabs/ItemRenderer002");
        Tap("Play/Button");
        Tap(way);
        Rest(1);
    }
};

TEST_F(RefusedJourney, ArenasAndTablesAreThereAllTheSame) {
    Start();
    WaitFor("Play/Button");
    for (const char* const answer : BadAnswers) {
        SCOPED_TRACE(answer);
        Answer("get_arenas", answer);
        Open("Ways/Duel");
        EXPECT_TRUE(IsShown("ItemRenderer000/Card/Enter"));
        Answer("get_leaderboards", answer);
        Tap("TabBar/Tabs/ItemRenderer003");
        Rest(1);
        Look("refused_tables");
        EXPECT_FALSE(IsShown("League/Table"));
        EXPECT_TRUE(IsShown("View/NoAnswer/Words"));
    }
    Answer("get_leaderboards");
    Tap("TabBar/Tabs/ItemRenderer002");
    Tap("TabBar/Tabs/ItemRenderer003");
    WaitFor("League/Table");
    EXPECT_FALSE(IsShown("View/NoAnswer"));
}

TEST_F(RefusedJourney, AShopWithoutPacksAndALostPrizeAreTold) {
    Answer("get_shop_info", BadAnswers[0]);
    Answer("claim_league_reward", BadAnswers[1]);
    Start();
    WaitForMenu();
    Tap("TabBar/Tabs/ItemRenderer004");
    WaitFor("Toast");
    WaitUntilGone("Toast");
    LeagueRewardPopup::ShowTest();
    WaitFor("Collect/Button");
    Tap("Collect/Button");
    WaitFor("Toast");
    EXPECT_FALSE(IsShown("Collect/Button"));
}

TEST_F(RefusedJourney, FriendsStayWhoTheyWere) {
    Start();
    WaitFor("Play/Button");
    const auto tafari = Enter("Tafari_16");
    Open("Ways/Friends");
    for (const char* const answer : BadAnswers) {
        SCOPED_TRACE(answer);
        Answer("sn_link", answer);
        Tap("Content/Connect/Button");
        WaitFor("Toast");
        WaitUntilGone("Toast");
    }
    Answer("sn_link");
    Tap("Content/Connect/Button");
    WaitFor("Online/There/List/ItemRenderer000");
    for (const char* const answer : BadAnswers) {
        SCOPED_TRACE(answer);
        Answer("challenge_user", answer);
        Tap("Online/There/List/ItemRenderer000/Keys/Play");
        WaitFor("Toast");
        WaitUntilGone("Toast");
    }
    Answer("challenge_user");
    Answer("respond_to_challenge", BadAnswers[0]);
    Ask(tafari, "challenge_user", Json::Object().Set("userId", UserModelTX::Instance().UserId()));
    WaitFor("Card/Accept");
    Rest();
    Tap("Card/Accept");
    Rest(1);
    Look("refused_acceptance");
    EXPECT_FALSE(IsShown("SpinnerPopup"));
    EXPECT_FALSE(IsShown("Card/Accept"));
    for (const char* const answer : BadAnswers) {
        SCOPED_TRACE(answer);
        Answer("get_online_friends", answer);
        Open("Ways/Friends");
        EXPECT_TRUE(IsShown("Online/There/List/ItemRenderer000"));
    }
    Answer("get_online_friends");
    Leave(tafari);
    Open("Ways/Friends");
    Answer("get_online_friends", BadAnswers[0]);
    Open("Ways/Friends");
    Look("refused_friends");
    EXPECT_EQ(TextOf("Online/Nobody"), NLocalization::Get("linking_error_server_error")) << "who knows whether nobody is there";
    EXPECT_TRUE(IsShown("All/Rows/List/ItemRenderer000"));
}

TEST_F(RefusedJourney, APackOfAnOfferStaysClosed) {
    Start();
    WaitForMenu();
    for (const char* const answer : BadAnswers) {
        SCOPED_TRACE(answer);
        Answer("get_pack_info", answer);
        PromotionPaymentItemRenderer::PromotionPackClickEventArgs click(nullptr, {});
        PromotionPaymentItemRenderer::OnPromotionPackClick(click);
        WaitFor("Toast");
        EXPECT_TRUE(FindAll<PackContentPopup>().empty());
        EXPECT_FALSE(IsShown("SpinnerPopup"));
        WaitUntilGone("Toast");
    }
}

TEST_F(RefusedJourney, CashbackWaitsForThePlayer) {
    Start();
    WaitForMenu();
    CashbackModel::Instance().Data = MakePtr<CashbackEvent>(CashbackEvent{.currentRewardInGems = 6});
    for (const char* const answer : BadAnswers) {
        SCOPED_TRACE(answer);
        Answer("claim_cashback_reward", answer);
        CashbackClaimRewardPopup::ShowTest(6);
        WaitFor("Frame/Claim");
        Rest(1);
        Look("refused_cashback");
        Tap("Frame/Claim");
        WaitFor("Toast");
        WaitUntilGone("Frame/Claim");
        EXPECT_TRUE(CashbackModel::Instance().HasEvent());
        WaitUntilGone("Toast");
    }
}

// His window may have been open until after the last day.
TEST_F(RefusedJourney, WhoHasWonNothingLeavesASaga) {
    Answer("get_saga_event", R"([{"sagaEvent":{"progressState":{"stages":[{"id":1}]},"finishedState":{"usersCompleted":5}}}])");
    Start();
    WaitForMenu();
    SagaFinishedPopup::ShowTest(false);
    WaitFor("Lost/Continue/Button");
    Tap("Lost/Continue/Button");
    WaitUntilGone("SagaFinishedPopup");
}

} // namespace
