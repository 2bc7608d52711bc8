#include "Journey.h"
#include "Marksman.h"

#include "home/HomeScreen.h"
#include "store/shop/NotEnoughResourcesPopup.h"
#include "home/settings/LanguageModel.h"
#include "login/user/UserModelTX.h"
#include "match/ball/BallController.h"
#include "match/effects/Caption.h"
#include "match/targets/TargetController.h"
#include "online/models/ResourcesModel.h"
#include "menu/scenes/SceneManagerTX.h"
#include "platform/base/Exception.h"
#include "platform/base/Format.h"
#include "platform/input/TouchScript.h"
#include "platform/math/Random.h"
#include "platform/physics/RigidBody.h"
#include "platform/render/Screen.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneObject.h"
#include "online/models/ArenasModel.h"
#include "pvp/arenas/WaitingForFriendPopup.h"
#include "pvp/match/MultiplayerMatchController.h"
#include "login/user/LeaderboardsModel.h"
#include "pvp/match/PvPMatchModel.h"
#include "server/subjects/Account.h"
#include "server/subjects/Packs.h"
#include "server/subjects/Wallet.h"
#include "settings/game/SimulationSettings.h"
#include "settings/localization/LanguageUtil.h"
#include "settings/localization/NLocalization.h"
#include "store/rewards/RewardsModel.h"
#include "ui/components/NComponent.h"

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>
#include <future>
#include <thread>
#include <tuple>

#include <unistd.h>

namespace {

class DuelJourney : public Journey {
protected:
    // Aims at the circle as somebody who has practised: to the side by the swipe's direction, up by its speed.
    std::string SwipeAtCircle() const {
        const float distance = Length(FindAny<BallController>()->GetTransform().Position());
        Vector3 aim{0, 1, 0};
        for (const Ref<TargetRenderer>& target : FindAny<TargetController>()->Targets())
            if (!target->IsPostTarget())
                aim = target->TransformInfo().position;
        const float seconds = Clamp(0.5f - 0.4f * aim.y, 0.1f, 0.4f); // for the part of the way that counts
        const float lift = SimulationSettings::I()->DragTimeToShotPowerCurve.Evaluate(seconds);
        const float sideways = Clamp(aim.x * 1.05f / (lift * (distance / 30 + 1.333f)), -0.8f, 0.8f);
        const float length = 0.3f; // of the screen's height, upwards
        const float aside = length * sideways / std::sqrt(1 - sideways * sideways) * float(Screen::Height()) / float(Screen::Width());
        return FormatInvariant("swipe 0.5 0.25 to {0:0.0000} {1:0.0000} in {2:0.0000}", 0.5f + aside, 0.25f + length,
                               seconds * length / std::sqrt(1 - sideways * sideways) / 0.17f);
    }
    static int PlaceInLeague() {
        for (const LeaderboardMember& member : LeaderboardsModel::Instance().WeeklyLeaderboard->members)
            if (member.userInfo.userIdentity.userId == UserModelTX::Instance().UserId())
                return member.position;
        return 0;
    }
    void PlayMinute(const std::function<void()>& afterShot = [] {}) {
        const PvPMatchModel& match = PvPMatchModel::Instance();
        while (match.MatchInfo() && !match.IsMatchFinished()) {
            const int number = match.ShotNumber();
            TouchScript swipe("0.1 " + SwipeAtCircle());
            const auto goesOn = [&] { return match.MatchInfo() && match.ShotNumber() == number && !match.IsMatchFinished(); };
            for (int frame = 0; goesOn() || frame / 60.0 < swipe.Duration() + 0.05; ++frame) { // the finger is lifted in any case
                swipe.Feed(frame / 60.0);
                host->Rest(1 / 60.0);
            }
            afterShot();
        }
    }
    // 0 for the left side, 1 for the right one.
    static float SideOf(const std::string& object, float side) {
        for (const Ref<NComponent>& component : FindAll<NComponent>())
            if (PathOf(*component).ends_with(object))
                return component->PivotPosition(side, 0.5f).x;
        throw KeyNotFoundException(object);
    }
    void Minimise(double seconds) {
        FrameLoop::SetPaused(true);
        Rest(seconds);
        FrameLoop::SetPaused(false);
    }
    void EnterArena() {
        WaitFor("Play/Button");
        Tap("Play/Button");
        Tap("Ways/Duel");
        WaitFor("ItemRenderer000/Card/Enter");
        Rest();
    }
};

TEST_F(DuelJourney, ANewPlayerLooksForARival) {
    Start();
    WaitForMenu();
    Tap("Play/Button");
    Tap("Ways/Duel");
    WaitFor("List/Panel/Content/ItemRenderer000");
    Rest();
    Look("duel_arenas");
    Do("0 swipe 0.8 0.6 to 0.2 0.6 in 1");
    Rest(1);
    Look("duel_locked");
    Do("0 swipe 0.2 0.6 to 0.8 0.6 in 1"); // slowly: back by one
    Rest(1);
    Tap("ItemRenderer000/Card/Enter");
    WaitFor("Page/Search/Cancel");
    Look("duel_search");
    Tap("Page/Search/Cancel");
    WaitUntilGone("WaitingForUnknownOpponentPopup");
    Rest();
    Look("duel_cancelled");
    Tap("ItemRenderer000/Card/Enter");
    WaitFor("Page/Pot");
    Rest(0.2);
    Look("duel_versus");
    EXPECT_FALSE(IsShown("Page/Search/Cancel")) << "too late";
    for (const char* const moment : {"1", "2", "3", "4", "5"}) {
        Rest(2.6);
        Look(std::string("duel_intro_") + moment);
    }
    WaitFor("PvPMatchUI/Header");
    Look("duel_kickoff");
    for (int shot = 0; shot < 12; ++shot) {
        Do("0 swipe 0.5 0.25 to 0.56 0.6 in 0.2");
        Rest(4);
        if (shot % 4 == 1)
            Look("duel_shot_" + std::to_string(shot));
    }
    WaitFor("EndGamePopup/Page/Continue", 60);
    Rest(1.5);
    Look("duel_result");
    Tap("Continue/Button");
    WaitUntilGone("EndGamePopup");
    Rest(1.5);
    Look("duel_after");
}

TEST_F(DuelJourney, WhoLookedAtLaterArenasFindsHisOwnNextTime) {
    Start();
    EnterArena();
    const float place = SideOf("ItemRenderer000/Card/Enter", 0);
    Do("0 swipe 0.8 0.6 to 0.1 0.6 in 0.1");
    Rest(2);
    Look("duel_later_arenas");
    Tap("Tabs/ItemRenderer002");
    EnterArena();
    Look("duel_own_arena");
    EXPECT_EQ(SideOf("ItemRenderer000/Card/Enter", 0), place);
}

// A search is cancelled sooner and later, until once the rival is quicker: then there is a match, else a menu with its header.
TEST_F(DuelJourney, ACancelledSearchLeavesTheMenuWhole) {
    const PvPMatchModel& match = PvPMatchModel::Instance();
    const auto coins = [] { return ResourcesModel::Instance().CoinsAmount(); };
    Start();
    EnterArena();
    const std::int64_t before = coins();
    for (int attempt = 0; attempt < 40 && !match.MatchInfo(); ++attempt) {
        Tap("ItemRenderer000/Card/Enter");
        ASSERT_TRUE(host->StepUntil([this] { return IsShown("Page/Search/Cancel"); }));
        host->StepUntil([&] { return bool(match.MatchInfo()); }, attempt * 0.4);
        if (IsShown("Page/Search/Cancel"))
            Press("Page/Search/Cancel");
        ASSERT_TRUE(host->StepUntil([&] { return match.MatchInfo() || !FindAny<WaitingForOpponentPopup>(); })) << attempt;
        if (match.MatchInfo())
            break;
        EXPECT_TRUE(IsShown("Money/Coins")) << attempt;
        EXPECT_EQ(coins(), before) << attempt;
        Rest();
    }
    ASSERT_TRUE(match.MatchInfo());
    ASSERT_TRUE(host->StepUntil([] { return bool(FindAny<PvPMatchController>()); }));
    EXPECT_EQ(coins(), before - 50);
}

TEST_F(DuelJourney, WhoHasLostPicksTheNextArena) {
    Start();
    EnterArena();
    Tap("ItemRenderer000/Card/Enter");
    WaitFor("PvPMatchUI/Header", 60);
    server->WithGame([](GameServer& game) { game.Dice() = Random(166845); }); // the rival's next shot is a goal
    const auto isMarkerShown = [] { return bool(SceneObject::Find("/BallParts/Marker")); };
    EXPECT_TRUE(isMarkerShown());
    ASSERT_TRUE(host->StepUntil([] { return PvPMatchModel::Instance().IsMatchFinished(); }, 100)); // without a shot
    host->Step();
    Look("duel_time_is_up");
    EXPECT_FALSE(isMarkerShown()) << "it invites to a shot that no longer counts";
    WaitFor("EndGamePopup/Page/Continue");
    Tap("EndGamePopup/Page/Continue/Button");
    WaitFor("ItemRenderer000/Card/Enter");
    Look("duel_lost_after");
}

TEST_F(DuelJourney, WhatTheBallDoesLastIsSeen) {
    const PvPMatchModel& match = PvPMatchModel::Instance();
    Start();
    EnterArena();
    Tap("ItemRenderer000/Card/Enter");
    WaitFor("PvPMatchUI/Header", 60);
    BallController& ball = *FindAny<BallController>();
    const auto throwFrom = [&](const Vector3& place, const Vector3& velocity) {
        ball.GetTransform().SetPosition(place);
        ball.GetComponent<RigidBody>()->SetVelocity(velocity);
    };
    Touch("0 swipe 0.5 0.25 to 0.5 0.6 in 0.2", 0);
    throwFrom({6, BallController::BallRadius, -4}, {});
    Rest(match.DelayForNextScenario() - 0.3); // the kick came before the swipe's end
    throwFrom({0.5f, BallController::BallRadius, -0.4f}, {0, 0, 8}); // in, when the next shot is about to begin
    ASSERT_TRUE(host->StepUntil([&] { return match.ShotNumber() == 2; }, 1));
    ASSERT_GT(match.Score(), 0);
    Rest(0.3);
    Look("duel_late_goal");
    EXPECT_TRUE(FindAny<Caption>());
    Rest(0.6);
    EXPECT_FALSE(FindAny<Caption>());

    throwFrom({6, 3, -4}, {});
    ball.OnScenarioFinished();
    ball.StandStill();
    EXPECT_FLOAT_EQ(ball.GetTransform().Position().y, BallController::BallRadius) << "it would hang in the air";
}

// The first evening: two duels won, the next arena open, and the top of the league.
TEST_F(DuelJourney, ANewPlayerWinsTwoDuels) {
    Start();
    WaitForMenu();
    Tap("TabBar/Tabs/ItemRenderer003");
    WaitFor("League/Table");
    EXPECT_EQ(PlaceInLeague(), 19);
    Tap("TabBar/Tabs/ItemRenderer002");
    for (const auto& [number, ball, type] : {std::tuple("1", "Choice/Balls/ItemRenderer006", BallType::Student),
                                             std::tuple("2", "Choice/Balls/ItemRenderer000", BallType::Default)}) {
        const std::int64_t coins = ResourcesModel::Instance().CoinsAmount();
        EnterArena();
        Tap("ItemRenderer000/Card/Enter");
        WaitFor("Choice/Balls", 40);
        Press(ball);
        WaitFor("PvPMatchUI/Header", 40);
        EXPECT_EQ(PvPMatchModel::Instance().MyBall()->typeId, type);
        PlayMinute();
        // While the rival's last ball is in the air one waits for it, and the shooter's card may still be there.
        host->StepUntil([this] { return IsShown("PvPMatchUI/Waiting") || IsShown("EndGamePopup/Page/Continue"); }, 40);
        if (IsShown("PvPMatchUI/Waiting") && IsShown("/Shooter")) {
            EXPECT_GE(SideOf("/Waiting", 0), SideOf("/Shooter", 1)) << "one covers the other";
        }
        Look(std::string("duel_waiting_") + number);
        WaitFor("EndGamePopup/Page/Continue", 40);
        Rest(1.5);
        Look(std::string("duel_won_") + number);
        EXPECT_EQ(TextOf("Page/Title"), NLocalization::Get("caption_result_winner"));
        EXPECT_EQ(ResourcesModel::Instance().CoinsAmount(), coins + 50);
        EXPECT_EQ(IsShown("EndGamePopup/Page/News"), std::string(number) == "2");
        EXPECT_EQ(TextOf("Money/Coins/Amount"), std::to_string(coins - 50)) << "the prize still has to fly there";
        Press("EndGamePopup/Page/Continue/Button");
        Rest(0.4);
        Look(std::string("duel_coins_") + number);
        WaitFor("LeagueLevelUpPopup/Page/Rows");
        Look(std::string("duel_climb_") + number);
        Rest(1.5);
        Look(std::string("duel_climbed_") + number);
        Tap("LeagueLevelUpPopup/Page/Continue/Button");
        WaitUntilGone("LeagueLevelUpPopup/Page/Rows");
        Rest(1);
        Look(std::string("duel_home_") + number);
    }
    if (IsShown("PromotionsPopup/Card/Close")) // who comes into the second arena is offered something
        Tap("PromotionsPopup/Card/Close");
    // The lock springs open, once.
    EXPECT_FALSE(ArenasModel::Instance().ArenaUnlockRevealed());
    Tap("Play/Button");
    Press("Ways/Duel");
    ASSERT_TRUE(host->StepUntil([] { return ArenasModel::Instance().ArenaUnlockRevealed(); }));
    for (const char* const moment : {"1", "2", "3", "4"}) {
        Look(std::string("duel_unlock_") + moment);
        Rest(0.3);
    }
    Rest(1);
    Look("duel_unlocked");
    EXPECT_TRUE(IsShown("ItemRenderer001/Card/Enter"));
    EXPECT_TRUE(IsShown("ItemRenderer001/Card/New"));
    EXPECT_FALSE(IsShown("ItemRenderer000/Card/New"));
    Tap("TabBar/Tabs/ItemRenderer003");
    WaitFor("League/Table");
    Look("duel_ranks");
    EXPECT_EQ(PlaceInLeague(), 1);

    const Kavrin::Torvane::UserInfoExtended& me = *UserModelTX::Instance().Me();
    server->WithGame([&](GameServer& game) {
        game.Transact([&] {
            ServedPlayer& player = *game.Find(me.userInfo.userIdentity.userId);
            EXPECT_EQ(Wallet(player).Amounts().coins, ResourcesModel::Instance().CoinsAmount());
            EXPECT_EQ(AccountOf(player).trophiesTotal, me.trophiesTotal);
            const auto packs = MatchPacksOf(player).As<std::vector<Ptr<MatchPackInfo>>>();
            for (std::size_t slot = 0; slot < packs.size(); ++slot) {
                const Ptr<MatchPackInfo>& shown = RewardsModel::Instance().MatchPacks[slot];
                ASSERT_EQ(bool(packs[slot]), bool(shown)) << slot;
                EXPECT_EQ(bool(shown), slot < 2);
                if (shown) {
                    EXPECT_EQ(packs[slot]->packInfo.typeId, shown->packInfo.typeId);
                }
            }
        });
    });
}

// With a server of its own, whose dice have a seed.
class DISABLED_SeededDuel : public DuelJourney {
public:
    DISABLED_SeededDuel() {
        OpenServer({.seed = 5});
    }
    // In each frame, however busy the machine is. What is on its way gets a moment.
    void StepServer() {
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
        server->WithGame([](GameServer& game) { game.RunTimers(); });
    }
};

TEST_F(DISABLED_SeededDuel, Course) {
    Start();
    WaitForMenu();
    Ptr<MatchStartingResponse> start;
    ArenasModel& arenas = ArenasModel::Instance();
    arenas.OnArenaEntered += Bind(host.get(), [&](Ptr<MatchStartingResponse> match) { start = match; });
    FrameLoop::Add(FrameStage::Input, Bind<&DISABLED_SeededDuel::StepServer>(this));
    arenas.SelectArena(arenas.Arenas.front(), nullptr);
    ASSERT_TRUE(host->StepUntil([&] { return bool(start); }));
    MeetPhysicsSteps();
    Random::Shared() = Random(7);
    PvPMatchModel& match = PvPMatchModel::Instance();
    match.StartDuel(start);
    host->Step(90);
    Kavrin::Torvane::SceneManagerTX::OpenBattleScene();
    std::ofstream course(std::getenv("JOURNEY_NOTE"));
    MatchModelEvents::FinishMatch += Bind(host.get(), [&](MatchModelEvents::Info info, std::int64_t, Ptr<MatchPackInfo>, int) {
        const Ptr<PvPMatchInfo> end(info.As<PvPMatchInfo>());
        course << WriteRecordJson(*end->MyMatchStats) << WriteRecordJson(*end->OpponentMatchStats) << std::flush;
    });
    ASSERT_TRUE(host->StepUntil([&] { return match.GetMatchStatus() == MatchStatus::Playing; }, 20));
    PlayMinute([&] {
        course << match.Score() << " ";
        std::this_thread::sleep_for(std::chrono::milliseconds(50)); // until the server knows of it
    });
    WaitFor("EndGamePopup/Page/Continue", 40);
}

TEST(DuelSteps, OneSeedMakesTheSameDuelTwice) {
    const std::filesystem::path note = std::filesystem::temp_directory_path() / ("duel-" + std::to_string(getpid()));
    setenv("JOURNEY_NOTE", note.c_str(), 1);
    JourneySteps steps;
    std::string courses[2];
    for (std::string& course : courses) {
        steps.Run("DISABLED_SeededDuel.Course");
        std::ifstream written(note);
        std::getline(written, course);
    }
    std::filesystem::remove(note);
    EXPECT_GT(courses[0].size(), 100u);
    EXPECT_EQ(courses[0], courses[1]);
}

TEST_F(DuelJourney, AMatchGoesOnAfterALostConnection) {
    areErrorsExpected = true;
    Start();
    WaitForMenu();
    Tap("Play/Button");
    Tap("Ways/Duel");
    WaitFor("ItemRenderer000/Card/Enter");
    Rest();
    Tap("ItemRenderer000/Card/Enter");
    WaitFor("PvPMatchUI/Header", 40);
    const PvPMatchModel& match = PvPMatchModel::Instance();
    Do(Marksman(match).GoalThroughTarget());
    Rest(6);
    const std::string score = TextOf("Mine/Points");
    const int streak = match.ComboLength();
    EXPECT_GT(streak, 0);
    server->WithGame([](GameServer& game) { game.CloseConnections(); });
    WaitFor("Buttons/Confirm");
    Tap("Buttons/Confirm");
    WaitFor("PvPMatchUI/Header", 40);
    Rest(2);
    Look("duel_resumed");
    EXPECT_EQ(TextOf("Mine/Points"), score);
    EXPECT_EQ(match.ComboLength(), streak);
    WaitFor("EndGamePopup/Page/Continue", 80);
}

// Each time it comes back into the running match with the right score, or to the menu with what is due.
TEST_F(DuelJourney, TheConnectionBreaksAtEachMoment) {
    areErrorsExpected = true;
    const PvPMatchModel& match = PvPMatchModel::Instance();
    const auto coins = [] { return ResourcesModel::Instance().CoinsAmount(); };
    const auto comeBack = [&](const char* backAt) { // none: at the menu
        WaitFor("Buttons/Confirm");
        Tap("Buttons/Confirm");
        backAt ? WaitFor(backAt, 60) : WaitForMenu(60);
    };
    const auto breakOff = [&](const char* backAt = nullptr) {
        server->WithGame([](GameServer& game) { game.CloseConnections(); });
        comeBack(backAt);
    };
    const auto enter = [&] {
        Rest(2);
        if (IsShown("EventInfoPopup/Card")) { // each day's first look at what runs
            Tap("Card/Close");
            WaitUntilGone("EventInfoPopup/Card");
        }
        Tap("Play/Button");
        Tap("Ways/Duel");
        WaitFor("ItemRenderer000/Card/Enter");
        Rest();
        Tap("ItemRenderer000/Card/Enter");
    };
    Start();
    WaitForMenu();
    const std::int64_t before = coins();
    enter();
    WaitFor("Page/Search/Cancel");
    breakOff();
    Rest(10);
    EXPECT_FALSE(match.MatchInfo()) << "nobody searches for him any more";
    EXPECT_EQ(coins(), before);

    enter();
    WaitFor("Page/Pot");
    const ArenaInfo arena = *ArenasModel::Instance().Arenas.front();
    server->WithGame([](GameServer& game) { game.CloseConnections(); });
    Rest(3);
    EXPECT_TRUE(IsShown("Buttons/Confirm")) << "the match doesn't open over what he has to know";
    Tap("Buttons/Confirm");
    ASSERT_TRUE(host->StepUntil([&] { return match.MatchInfo() && match.GetMatchStatus() == MatchStatus::Intro; }, 20));
    Rest(1);
    breakOff("PvPMatchUI/Header");
    EXPECT_EQ(coins(), before - arena.coinsEntryFee);
    Do("0 swipe 0.5 0.25 to 0.56 0.6 in 0.2");
    // The server doesn't hear of the shot before the connection breaks.
    std::promise<void> isBroken;
    std::thread breaker([&] {
        server->WithGame([&](GameServer& game) {
            isBroken.get_future().wait();
            game.CloseConnections();
        });
    });
    EXPECT_TRUE(host->StepUntil([&] { return match.ShotNumber() == 2; }, 10));
    Do("0 swipe 0.5 0.25 to 0.56 0.6 in 0.2");
    isBroken.set_value();
    breaker.join();
    WaitFor("Buttons/Confirm");
    ASSERT_TRUE(host->StepUntil([&] { return match.ShotNumber() == 3; }, 10)); // the ball in the air still counts
    const int score = match.Score();
    comeBack("PvPMatchUI/Header");
    EXPECT_EQ(match.Score(), score) << "what he has seen is his";
    ASSERT_TRUE(host->StepUntil([&] { return match.IsMatchFinished(); }, 70));
    breakOff();
    Rest(10); // he is told in his purse alone
    breakOff();
    const std::int64_t after = coins();
    EXPECT_TRUE(after == before - arena.coinsEntryFee || after == before || after == before - arena.coinsEntryFee + arena.coinsPrize) << after;
    EXPECT_FALSE(match.MatchInfo());

    // The result is seen once, and paid once.
    enter();
    WaitFor("EndGamePopup/Page/Continue", 120);
    const std::int64_t paid = coins();
    breakOff();
    EXPECT_EQ(coins(), paid);
    EXPECT_FALSE(IsShown("EndGamePopup/Page/Continue"));
}

// What the match has cost is paid back: it lived in the server's memory.
TEST_F(DuelJourney, AServerThatDiesTakesNothing) {
    areErrorsExpected = true;
    OpenLastingServer();
    Start();
    EnterArena();
    const std::int64_t coins = ResourcesModel::Instance().CoinsAmount();
    Tap("ItemRenderer000/Card/Enter");
    WaitFor("PvPMatchUI/Header", 40);
    Do("0 swipe 0.5 0.25 to 0.56 0.6 in 0.2");
    Rest(4);
    EXPECT_EQ(ResourcesModel::Instance().CoinsAmount(), coins - 50);
    OpenLastingServer();
    WaitFor("Buttons/Confirm");
    Tap("Buttons/Confirm");
    WaitForMenu();
    EXPECT_EQ(ResourcesModel::Instance().CoinsAmount(), coins);
    EXPECT_FALSE(PvPMatchModel::Instance().MatchInfo());
}

// The intro opens nothing over it.
TEST_F(DuelJourney, AConnectionLostBeforeTheIntroIsToldAtOnce) {
    areErrorsExpected = true;
    OpenLastingServer();
    Start();
    EnterArena();
    Tap("ItemRenderer000/Card/Enter");
    ASSERT_TRUE(host->StepUntil([] { return bool(FindAny<PvPMatchController>()); }, 30));
    OpenLastingServer();
    WaitFor("Buttons/Confirm");
    Rest(2);
    Look("duel_lost_before_intro");
    Tap("Buttons/Confirm");
    WaitForMenu(5);
}

// Its messages wait, and come all at once.
TEST_F(DuelJourney, AMinimisedGameComesBackToTheRightTime) {
    const PvPMatchModel& match = PvPMatchModel::Instance();
    Start();
    EnterArena();
    Tap("ItemRenderer000/Card/Enter");
    WaitFor("PvPMatchUI/Header", 40);
    Rest(2);
    const int before = match.RemainingSeconds();
    Minimise(20);
    Rest(2);
    Look("duel_minimised");
    EXPECT_NEAR(match.RemainingSeconds(), before - 22, 1);
    EXPECT_EQ(TextOf("Clock/Seconds"), std::to_string(match.RemainingSeconds()));
    EXPECT_TRUE(host->StepUntil([&] { return TextOf("Rival/Points") == std::to_string(match.MatchInfo()->OpponentScore); }))
        << "they fly to his score";
    // The end is among them, too. The ball that flew meanwhile may come too late for the server.
    areErrorsExpected = true;
    Do("0 swipe 0.5 0.25 to 0.56 0.6 in 0.2");
    Minimise(70);
    WaitFor("EndGamePopup/Page/Continue");
    Look("duel_minimised_result");
}

// The rival came, the duel began and ended, and nobody looked.
TEST_F(DuelJourney, WhoComesBackAfterTheDuelFindsItsResult) {
    Start();
    EnterArena();
    const std::int64_t coins = ResourcesModel::Instance().CoinsAmount();
    Press("ItemRenderer000/Card/Enter");
    ASSERT_TRUE(host->StepUntil([this] { return IsShown("Page/Search/Cancel"); }));
    server->WithGame([](GameServer& game) { game.Dice() = Random(2); }); // he meets a rival who scores
    Minimise(120);
    WaitFor("EndGamePopup/Page/Continue");
    Look("duel_missed_result");
    EXPECT_EQ(TextOf("Result/MyScore"), "0");
    EXPECT_EQ(ResourcesModel::Instance().CoinsAmount(), coins - 50);
    Tap("EndGamePopup/Page/Continue/Button");
    WaitFor("ItemRenderer000/Card/Enter");
}

TEST_F(DuelJourney, WhoLacksCoinsPlaysSolo) {
    Start();
    WaitForMenu();
    NotEnoughResourcesPopup::Show(CurrencyType::Coins);
    WaitFor("Buttons/Solo");
    Rest();
    Look("no_coins");
    Tap("Buttons/Solo");
    WaitFor("Header/Pause");
}

// For somebody who looks, with --gtest_also_run_disabled_tests.
TEST_F(DuelJourney, DISABLED_InGerman) {
    Start();
    WaitForMenu();
    LanguageModel::Instance().ChangeLanguage(Kavrin::Util::Localization::LanguageUtil::FindLanguageBasedOnLocale("de_DE"));
    Rest();
    const auto home = SceneObject::Find("Home")->GetComponent<HomeScreen>();
    home->InitializeSubScreen(HomeScreen::SubScreen::ChooseArena);
    WaitFor("List/Panel/Content/ItemRenderer000");
    Rest();
    Look("duel_german");
    Do("0 swipe 0.8 0.6 to 0.2 0.6 in 0.3");
    Rest(1);
    Look("duel_german_locked");
    WaitingForFriendPopup::ShowWaitingForFriendPopup();
    Rest(1.2);
    Look("duel_german_friend");
}

} // namespace
