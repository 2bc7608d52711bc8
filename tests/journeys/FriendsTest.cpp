#include "Friends.h"

#include "home/settings/SettingsPopup.h"
#include "platform/base/Clock.h"
#include "platform/scene/FrameLoop.h"
#include "pvp/arenas/WaitingForFriendPopup.h"
#include "pvp/friends/AsyncChallengeMatchModel.h"
#include "pvp/friends/ChallengeModel.h"
#include "pvp/friends/FriendsModel.h"
#include "pvp/match/PvPMatchModel.h"
#include "ui/popups/SpinnerPopup.h"

namespace {

class FriendsJourney : public JourneyWithFriends {
protected:
    void SetUp() override {
        OpenServer({.clock = [ahead = ahead] { return Clock::WallMicroseconds() / 1000 + *ahead; }});
    }
    void Pass(int seconds) override { *ahead += seconds * 1000; }
    // The player has connected, and sees his only friend.
    std::shared_ptr<Friend> StartWithMusa() {
        Start();
        WaitFor("Play/Button");
        const auto musa = Enter("Musa");
        Tap("Play/Button");
        Tap("Ways/Friends");
        WaitFor("Content/Connect/Button");
        Tap("Content/Connect/Button");
        WaitFor("All/Rows/List/ItemRenderer000");
        return musa;
    }

    std::shared_ptr<std::atomic<std::int64_t>> ahead = std::make_shared<std::atomic<std::int64_t>>(0);
};

TEST_F(FriendsJourney, ThePlayerFindsHisFriends) {
    Start();
    WaitFor("Play/Button");
    const auto tafari = Enter("Tafari_16");
    const auto musa = Enter("Musa");
    const auto dario = Enter("xDariox");
    Leave(dario);
    Tap("Play/Button");
    WaitFor("Ways/Friends");
    Tap("Ways/Friends");
    WaitFor("Content/Connect/Button");
    Rest();
    Look("friends_connect");
    // A computer only copies the invitation, and says so.
    Tap("Invite/Button");
    WaitFor("Toast");
    Look("friends_invited");
    WaitUntilGone("Toast");
    Tap("Content/Connect/Button");
    WaitFor("All/Rows/List/ItemRenderer002");
    EXPECT_TRUE(IsShown("Online/There/List/ItemRenderer001"));
    // He challenges the player, and says no to another one.
    PlayAlone(musa, {}, 9);
    Leave(musa);
    Tap("Tabs/ItemRenderer002");
    WaitFor("Play/Button");
    Tap("Play/Button");
    Tap("Ways/Friends");
    Rest();
    Look("friends_connected");
    Ask(tafari, "challenge_user", Json::Object().Set("userId", UserModelTX::Instance().UserId()));
    WaitFor("Card/Refuse");
    Rest();
    Look("friends_challenged");
    Tap("Card/Refuse");
    WaitUntilGone("Card/Refuse");
    Ask(tafari, "cancel_challenge", Json::Object().Set("challengeId", ""));
    // While something else is open an invitation waits, until it is over.
    for (const int seconds : {5, 44}) {
        Tap("Money/Settings");
        Ask(tafari, "challenge_user", Json::Object().Set("userId", UserModelTX::Instance().UserId()));
        Rest(seconds);
        EXPECT_FALSE(IsShown("Card/Refuse"));
        Key("Escape");
        Rest(2);
        EXPECT_EQ(IsShown("Card/Refuse"), seconds < 43);
        if (IsShown("Card/Refuse"))
            Tap("Card/Refuse");
        Ask(tafari, "cancel_challenge", Json::Object().Set("challengeId", ""));
    }
    Tap("Online/There/List/ItemRenderer000/Keys/Play");
    WaitFor("Search/Cancel");
    Rest();
    Look("friends_waiting");
    Tap("Search/Cancel");
    WaitUntilGone("Search/Cancel");

    const auto comesOnline = [] {
        FriendsModel& friends = FriendsModel::Instance();
        friends.Dispatch(FriendsModel::FriendCameOnline, FriendsModel::FriendEventArgs(&friends, friends.FriendsWithScore->front().friend_));
        return bool(FindAny<SpinnerPopup>());
    };
    EXPECT_TRUE(comesOnline());
    Rest(1);
    Tap("Tabs/ItemRenderer000");
    Rest(1);
    EXPECT_FALSE(comesOnline()) << "it would take the next tap";
    // The notice slides in while the finger is down.
    Tap("Money/Settings");
    EXPECT_TRUE(FindAny<SettingsPopup>());
}

TEST_F(FriendsJourney, ChallengesArePlayedAlone) {
    const auto musa = StartWithMusa();
    Tap("All/Rows/List/ItemRenderer000/Keys/Play");

    const auto play = [this](const std::string& name) {
        AsyncChallengeMatchModel& match = AsyncChallengeMatchModel::Instance();
        ASSERT_TRUE(host->StepUntil([&] { return match.MatchInfo() && match.GetMatchStatus() == MatchStatus::Playing; }, 20));
        Rest();
        Do("0 swipe 0.5 0.3 to 0.5 0.55 in 0.12");
        Rest(1.5);
        Look(name);
        WaitFor("Continue/Button", 90);
        Rest();
    };
    const auto openFriends = [this] {
        Tap("Play/Button");
        Tap("Ways/Friends");
        WaitFor("All/Rows/List/ItemRenderer000");
    };
    play("friends_alone_match");
    Look("friends_alone_sent");
    EXPECT_EQ(TextOf("Result/RivalScore"), "-");
    const std::string score = TextOf("Result/MyScore");
    Tap("Continue/Button");
    WaitUntilGone("Continue/Button");
    openFriends();
    Look("friends_sent");
    EXPECT_FALSE(IsShown("All/Rows/List/ItemRenderer000/Keys/Play"));

    // He plays, and has the better of it. The result goes with a tap.
    const Json challenge = Ask(musa, "get_online_friends", FriendsOfMusa())["friends"][std::size_t(0)]["asyncChallengesInfos"][std::size_t(0)];
    EXPECT_EQ(std::to_string(challenge["chalengerScore"]["score"].Integer()), score);
    PlayAlone(musa, challenge["challengeId"].Text(), 10);
    Tap("Tabs/ItemRenderer002");
    WaitFor("Play/Button");
    openFriends();
    Look("friends_result");
    // He is still there: a duel with him takes nothing from it.
    Tap("Online/There/List/ItemRenderer000/Keys/Play");
    WaitFor("Search/Cancel");
    Tap("Search/Cancel");
    WaitUntilGone("Search/Cancel");
    Tap("All/Rows/List/ItemRenderer000/Keys/Play");
    EXPECT_EQ(TextOf("Rows/List/ItemRenderer000/Keys/Play/Caption"), "Challenge");

    // His own challenge is easy to beat.
    PlayAlone(musa, {}, 0);
    Tap("Tabs/ItemRenderer002");
    WaitFor("Play/Button");
    openFriends();
    Tap("All/Rows/List/ItemRenderer000/Keys/Play");
    play("friends_alone_answer");
    Look("friends_alone_won");
    EXPECT_EQ(TextOf("Result/RivalScore"), "0");
}

// The connection breaks with his answer; then it is he who invites.
TEST_F(FriendsJourney, ALostAnswerLeavesNothingForTheNextInvitation) {
    areErrorsExpected = true;
    const auto musa = StartWithMusa();
    server->WithGame([](GameServer& game) { game.Replace("respond_to_challenge", [](const Json&) { return std::nullopt; }); });
    Ask(musa, "challenge_user", Json::Object().Set("userId", UserModelTX::Instance().UserId()));
    WaitFor("Card/Accept");
    Press("Card/Accept");
    server->WithGame([](GameServer& game) {
        game.CloseConnections();
        game.Restore("respond_to_challenge");
    });
    WaitFor("Buttons/Confirm");
    Tap("Buttons/Confirm");
    CloseNews();
    Ask(musa, "cancel_challenge", Json::Object().Set("challengeId", ""));
    Tap("Play/Button");
    Tap("Ways/Friends");
    WaitFor("Online/There/List/ItemRenderer000");
    Tap("Online/There/List/ItemRenderer000/Keys/Play");
    WaitFor("Search/Cancel");
    Ask(musa, "respond_to_challenge",
        Json::Object().Set("challengeId", ChallengeModel::Instance().ActiveChallengeId()).Set("accept", true));
    WaitUntilGone("Search/Cancel");
    Look("friends_versus");
    EXPECT_EQ(FindAll<WaitingForFriendPopup>().size(), 1u);
    // He looks away until their duel is over.
    FrameLoop::SetPaused(true);
    Rest(120);
    FrameLoop::SetPaused(false);
    WaitFor("Result/MyScore");
    Look("friends_missed_result");
}

TEST_F(FriendsJourney, ALevelDuelGoesOnAndAWonOneBringsAPack) {
    const auto musa = StartWithMusa();
    Tap("Tabs/ItemRenderer002");
    WaitFor("Play/Button");
    Leave(musa);
    server->WithGame([&](GameServer& game) { game.Opened(musa); });
    Ask(musa, "login", Json::Object().Set("userId", musa->id));
    Ask(musa, "notify_my_friends", FriendsOfMusa());
    WaitFor("FriendCameOnlineNotification");
    Look("friend_came_online");

    // He searches in the same arena, and then stands there: after a minute without a goal it is level.
    Tap("Play/Button");
    Tap("Ways/Duel");
    WaitFor("ItemRenderer000/Card/Enter");
    Rest();
    Ask(musa, "start_global_match_making_in_arena", Json::Object().Set("arenaLevel", 0)); // for two seconds at least
    Press("ItemRenderer000/Card/Enter");
    WaitFor("PvPMatchUI/Header", 40);
    EXPECT_EQ(PvPMatchModel::Instance().MatchInfo()->OpponentUser().userInfo.name, "Musa");
    WaitFor("PvPMatchUI/ExtraTime", 90);
    Look("duel_extra_time");
    const PvPMatchModel& match = PvPMatchModel::Instance();
    while (match.MatchInfo() && match.Score() == 0)
        Do("0 swipe 0.5 0.25 to 0.56 0.6 in 0.2");
    WaitFor("EndGamePopup/Page/Continue", 40);
    Rest(1.5);
    Look("duel_pack");
    EXPECT_EQ(TextOf("Page/Title"), "Winner");
}

} // namespace
