#include "SeveralGames.h"

#include "pvp/friends/AsyncChallengeMatchModel.h"
#include "pvp/match/MultiplayerMatchController.h"

namespace {

class DISABLED_TwoGames : public GameAmongOthers {};
class TwoGames : public SeveralGames {
protected:
    TwoGames() : SeveralGames("DISABLED_TwoGames") {}
};

TEST_F(TwoGames, PlayersMeetInAnArenaAndOneIsKilled) {
    const int first = Begin("Duel", 0);
    const int killed = Begin("DuelThatIsKilled", 1);
    EXPECT_FALSE(End(killed, 1));
    const int second = Begin("Return", 1);
    EXPECT_TRUE(End(first, 0));
    EXPECT_TRUE(End(second, 1));
    Compare("duel");
}

TEST_F(DISABLED_TwoGames, Duel) {
    Open();
    EnterArena();
    Meet();
    Tap("ItemRenderer000/Card/Enter");
    WaitFor("PvPMatchUI/Header", 40);
    Shoot(9);
    TellResult("duel");
}

TEST_F(DISABLED_TwoGames, DuelThatIsKilled) {
    Open();
    EnterArena();
    Meet();
    Tap("ItemRenderer000/Card/Enter");
    WaitFor("PvPMatchUI/Header", 40);
    Shoot(3);
    raise(SIGKILL);
}

TEST_F(DISABLED_TwoGames, Return) {
    Open();
    WaitFor("PvPMatchUI/Header", 40);
    Look("two_resumed");
    Shoot(3);
    TellResult("duel");
}

// With this ball each miss costs points: both miss as often, and one of them scores afterwards.
TEST_F(TwoGames, ALevelMatchGoesOnForBoth) {
    const int players[] = {Begin("Level", 0), Begin("Level", 1)};
    EXPECT_TRUE(End(players[0], 0));
    EXPECT_TRUE(End(players[1], 1));
    Compare("level");
}

TEST_F(DISABLED_TwoGames, Level) {
    const PvPMatchModel& match = PvPMatchModel::Instance();
    Open();
    EnterArena();
    Meet();
    Tap("ItemRenderer000/Card/Enter");
    WaitFor("Choice/Balls", 40);
    Press("Choice/Balls/ItemRenderer005");
    WaitFor("Sales/List/ItemRenderer000", 3);
    Tap("Sales/List/ItemRenderer000");
    WaitFor("PvPMatchUI/Header", 40);
    EXPECT_EQ(match.MyBall()->typeId, BallType::Gambler);
    Do("0 swipe 0.5 0.3 to 0.9 0.5 in 0.1");
    ASSERT_TRUE(host->StepUntil([&] { return match.ShotNumber() == 2; }, 10));
    EXPECT_LT(match.Score(), 0);
    EXPECT_EQ(match.Score(), match.MyBall()->scoreInfluenceInfo.penaltyForMissedShot);
    WaitFor("PvPMatchUI/ExtraTime", 90);
    Look("two_extra_time_" + std::to_string(game));
    const int before = match.Score();
    EXPECT_EQ(before, match.MyBall()->scoreInfluenceInfo.penaltyForMissedShot) << "whistling for extra time is no miss";
    for (int shot = 0; game == 0 && shot < 4 && match.Score() <= before && !match.IsMatchFinished(); ++shot)
        Shoot(1);
    TellResult("level");
}

TEST_F(TwoGames, FriendsChallengeEachOther) {
    const int games[] = {Begin("Challenge", 0), Begin("Accept", 1)};
    EXPECT_TRUE(End(games[0], 0));
    EXPECT_TRUE(End(games[1], 1));
    Compare("friends");
}

TEST_F(DISABLED_TwoGames, Challenge) {
    Open();
    OpenFriends();
    WaitFor("Content/Connect/Button");
    Tap("Content/Connect/Button");
    Meet();
    WaitFor("Online/There/List/ItemRenderer000");
    Tap("Online/There/List/ItemRenderer000/Keys/Play");
    WaitFor("Search/Cancel");
    Look("two_invited");
    WaitFor("PvPMatchUI/Header", 60);
    Shoot(4);
    TellResult("friends");
}

TEST_F(DISABLED_TwoGames, Accept) {
    Open();
    OpenFriends();
    WaitFor("Content/Connect/Button");
    Tap("Content/Connect/Button");
    Meet();
    WaitFor("Card/Accept");
    Look("two_challenged");
    Tap("Card/Accept");
    WaitFor("PvPMatchUI/Header", 60);
    Shoot(5);
    TellResult("friends");
}

// Nobody has to be there for the other: each plays alone, and the first one finds the result.
TEST_F(TwoGames, FriendsPlayOneAfterTheOther) {
    for (const auto& [step, game] : {std::pair("BecomeAFriend", 1), std::pair("ChallengeAndLeave", 0), std::pair("BeatThePoints", 1),
                                     std::pair("FindTheResult", 0)})
        ASSERT_TRUE(End(Begin(step, game), game)) << step;
}

TEST_F(DISABLED_TwoGames, BecomeAFriend) {
    Open();
    OpenFriends();
    WaitFor("Content/Connect/Button");
    Tap("Content/Connect/Button");
    WaitUntilGone("Content/Connect/Button");
}

TEST_F(DISABLED_TwoGames, ChallengeAndLeave) {
    Open();
    OpenFriends();
    WaitFor("Content/Connect/Button");
    Tap("Content/Connect/Button");
    WaitFor("All/Rows/List/ItemRenderer000/Keys/Play");
    Tap("All/Rows/List/ItemRenderer000/Keys/Play");
    WaitFor("Continue/Button", 120); // he doesn't even shoot
    Look("two_alone_sent");
    EXPECT_EQ(TextOf("Result/MyScore"), "0");
    Tap("Continue/Button");
    WaitUntilGone("Continue/Button");
}

TEST_F(DISABLED_TwoGames, BeatThePoints) {
    const AsyncChallengeMatchModel& match = AsyncChallengeMatchModel::Instance();
    Open();
    OpenFriends();
    WaitFor("All/Rows/List/ItemRenderer000/Keys/Play");
    Look("two_alone_challenged");
    Tap("All/Rows/List/ItemRenderer000/Keys/Play");
    ASSERT_TRUE(host->StepUntil([&] { return match.MatchInfo() && match.GetMatchStatus() == MatchStatus::Playing; }, 30));
    while (match.MatchInfo() && match.Score() == 0 && !match.IsMatchFinished())
        Shoot(1);
    WaitFor("Continue/Button", 120);
    Rest(1);
    Look("two_alone_beaten");
    EXPECT_EQ(TextOf("Result/RivalScore"), "0");
    EXPECT_NE(TextOf("Result/MyScore"), "0");
    Tap("Continue/Button");
    WaitUntilGone("Continue/Button");
}

TEST_F(DISABLED_TwoGames, FindTheResult) {
    Open();
    WaitFor("Play/Button");
    Look("two_alone_notified");
    OpenFriends();
    WaitFor("All/Rows/List/ItemRenderer000/Keys/Play");
    Look("two_alone_result");
    Tap("All/Rows/List/ItemRenderer000/Keys/Play");
    EXPECT_TRUE(host->StepUntil([this] { return TextOf("Rows/List/ItemRenderer000/Keys/Play/Caption") == "Challenge"; }));
}

// Each time the game comes back into the running match, or to the menu with what is due. The fee is gone only for a match.
TEST_F(TwoGames, OneIsKilledAtEachMoment) {
    for (const char* const step : {"KilledInTheSearch", "KilledWhenTheRivalIsFound", "KilledInTheIntro", "KilledDuringAShot",
                                   "KilledAfterTheLastShot", "KilledAtTheResult"}) {
        const int process = Begin(step, 0);
        EXPECT_EQ(JourneySteps::End(process), SIGKILL) << step;
        time.Leave(0);
    }
    EXPECT_TRUE(End(Begin("FindsWhatIsDue", 0), 0));
}

TEST_F(DISABLED_TwoGames, KilledInTheSearch) {
    Open();
    EnterArena();
    Remember(Coins());
    Tap("ItemRenderer000/Card/Enter");
    WaitFor("Search/Cancel");
    Die();
}

TEST_F(DISABLED_TwoGames, KilledWhenTheRivalIsFound) {
    Open();
    EnterArena();
    Rest(8);
    EXPECT_FALSE(PvPMatchModel::Instance().MatchInfo()) << "nobody searches for him any more";
    EXPECT_EQ(Coins(), Remembered());
    Tap("ItemRenderer000/Card/Enter");
    WaitFor("Page/Pot");
    Remember(Coins());
    Die();
}

TEST_F(DISABLED_TwoGames, KilledInTheIntro) {
    const PvPMatchModel& match = PvPMatchModel::Instance();
    Open();
    ASSERT_TRUE(host->StepUntil([&] { return match.MatchInfo() && FindAny<PvPMatchController>(); }, 30));
    EXPECT_EQ(match.GetMatchStatus(), MatchStatus::Intro);
    EXPECT_EQ(Coins(), Remembered());
    Look("killed_intro");
    Die();
}

TEST_F(DISABLED_TwoGames, KilledDuringAShot) {
    const PvPMatchModel& match = PvPMatchModel::Instance();
    Open();
    WaitFor("PvPMatchUI/Header", 40);
    for (int shot = 0; shot < 5 && match.Score() == 0; ++shot)
        Shoot(1);
    Remember(match.Score());
    Do("0 swipe 0.5 0.25 to 0.56 0.6 in 0.2");
    Die();
}

TEST_F(DISABLED_TwoGames, KilledAfterTheLastShot) {
    const PvPMatchModel& match = PvPMatchModel::Instance();
    Open();
    WaitFor("PvPMatchUI/Header", 40);
    EXPECT_EQ(match.Score(), Remembered());
    Look("killed_resumed");
    ASSERT_TRUE(host->StepUntil([&] { return match.IsMatchFinished(); }, 70));
    Die();
}

TEST_F(DISABLED_TwoGames, KilledAtTheResult) {
    Open();
    ASSERT_TRUE(host->StepUntil([this] { return IsShown("Play/Button") || IsShown("PvPMatchUI/Header"); }, 40));
    if (IsShown("Play/Button")) { // else it was level, and goes on
        EnterArena();
        Rest(30); // he is told in his purse alone
        EXPECT_FALSE(PvPMatchModel::Instance().MatchInfo());
        Tap("ItemRenderer000/Card/Enter");
    }
    WaitFor("Result/MyScore", 120);
    Remember(Coins());
    Die();
}

TEST_F(DISABLED_TwoGames, FindsWhatIsDue) {
    Open();
    WaitFor("Play/Button");
    Rest(2);
    Look("killed_result");
    EXPECT_FALSE(IsShown("Result/MyScore"));
    EXPECT_EQ(Coins(), Remembered());
}

} // namespace
