#include "SeveralGames.h"

#include "platform/scene/FrameLoop.h"
#include "server/subjects/Balls.h"
#include "server/subjects/Duels.h"
#include "server/subjects/Packs.h"
#include "server/subjects/Squad.h"
#include "settings/localization/NLocalization.h"
#include "squad/balls/BallsModel.h"
#include "squad/cards/SquadModel.h"
#include "tests/server/FailingDisk.h"
#include "ui/components/NComponent.h"

#include <iostream>
#include <random>
#include <thread>

namespace {

int Number(const char* name, int otherwise) {
    const char* const value = std::getenv(name);
    return value ? std::atoi(value) : otherwise;
}

template <class Kind>
class AtRandom : public Kind {
protected:
    // From wherever he is, as one who wants to: through what lies open, and out of matches when they end. Home answers.
    void GoHome() {
        this->Rest(1); // a connection that was just lost is told a moment later
        for (int steps = 0; steps < 100 && !this->IsShown("Lower/Play/Button"); ++steps) { // events have a "Play", too
            this->Key("Escape");
            this->Rest(1); // for what it has closed
            const bool wouldQuit = this->TextOf("Card/Title") == NLocalization::Get("Confirm_exit");
            for (const char* const key : {"Content/Menu", "Continue/Button", "Collect/Button", "Page/Claim",
                                          wouldQuit ? "Buttons/Cancel" : "Buttons/Confirm", "Tabs/ItemRenderer002"})
                if (this->IsShown(key)) {
                    this->Tap(key);
                    break;
                }
            this->Rest(1);
        }
        this->CloseNews();
        this->OpenPack(); // that the news have brought
        this->Tap("Play/Button");
        this->WaitFor("Ways/Duel");
    }

    std::mt19937 dice{unsigned(Number("SEED", 1))};
};

// Somebody who touches whatever is there, for as long as you like. Errors in the log and what the sanitizers find are
// faults; the output names each touch.
//
//     SEED=7 ROUNDS=1000 build/debug/test_journeys --gtest_also_run_disabled_tests --gtest_filter='Monkey*'
class Monkey : public AtRandom<Journey> {
protected:
    double Share() { return std::uniform_real_distribution<double>(0.02, 0.98)(dice); }
    std::string Place() { return std::to_string(Share()) + " " + std::to_string(Share()); }

    std::string NextTouch() {
        const int kind = int(dice() % 20);
        if (kind < 2)
            return "0 key Escape";
        if (kind < 4)
            return "0 swipe " + Place() + " to " + Place() + " in 0.2";
        if (kind < 5) // two fingers
            return "0 press " + Place() + "; 0.4 move " + Place() + "; 0.5 tap " + Place() + " finger 1; 0.7 release";
        std::vector<std::string> buttons;
        for (const Ref<NComponent>& one : FindAll<NComponent>())
            if (one->Clickable() && one->GlobalVisible() && one->GlobalIsEnabled())
                buttons.push_back("\"" + PathOf(*one) + "\"");
        if (buttons.empty())
            return "0 tap " + Place();
        const std::string& button = buttons[dice() % buttons.size()];
        return "0 tap " + button + (kind == 5 ? "; 0.08 tap " + button : "");
    }

    // What happens to phones and lines, also while an answer is on its way.
    void Disturb() {
        for (int frames = int(dice() % 20); frames > 0; --frames)
            host->Step();
        switch (const int kind = int(dice() % 5)) {
            case 0:
            case 1:
                std::cerr << (kind ? "the server dies" : "the connection is lost") << std::endl;
                if (kind)
                    OpenLastingServer();
                else
                    server->WithGame([](GameServer& game) { game.CloseConnections(); });
                break;
            case 2:
                std::cerr << "looks away" << std::endl;
                FrameLoop::SetPaused(true);
                Rest(double(dice() % 60));
                FrameLoop::SetPaused(false);
                break;
            case 3:
                std::cerr << "the server's disk is full" << std::endl;
                FailingDisk::isFull = true;
                break;
            default:
                std::cerr << "the server refuses" << std::endl;
                for (const char* const event : Refused)
                    Answer(event, BadAnswers[0]);
                isRefusing = true;
        }
    }

    void Relent() {
        FailingDisk::isFull = false;
        if (std::exchange(isRefusing, false))
            for (const char* const event : Refused)
                Answer(event);
    }

    void TouchAtRandom(bool isDisturbed = false) {
        for (int round = Number("ROUNDS", 300); round > 0 && !FrameLoop::IsQuitRequested(); --round) {
            if (isDisturbed && dice() % 4 == 0)
                Relent();
            const std::string touch = NextTouch();
            if (touch.find("/Legal/") != touch.npos) // pages of the web, which a journey has no addresses for
                continue;
            if (touch.find("/Confirm") != touch.npos && TextOf("Card/Title") == NLocalization::Get("Confirm_exit"))
                continue; // there is more to touch
            std::cerr << "touches " << touch << std::endl;
            try {
                if (isDisturbed && dice() % 12 == 0) {
                    Touch(touch);
                    Disturb();
                } else {
                    Do(touch);
                }
            } catch (const KeyNotFoundException&) {
                // gone before the second tap
            }
        }
        Relent();
    }

    // What the game shows at the end is what the server has kept.
    void SpendAFortune(bool isDisturbed) {
        server->WithGame([](GameServer& game) {
            game.OnRegistered([](ServedPlayer& player, const Json&) {
                AccountOf(player).bestArena = 5;
                Wallet(player).Add({.coins = 1'000'000, .gems = 100'000});
                for (int slot = 0; slot < 4; ++slot)
                    WinMatchPack(player, slot);
            });
        });
        Start();
        CloseNews();
        TouchAtRandom(isDisturbed);
        Look(isDisturbed ? "monkey_disturbed" : "monkey_rich");
        GoHome();
        const ResourcesModel& purse = ResourcesModel::Instance();
        server->WithGame([&](GameServer& game) {
            game.Transact([&] {
                ServedPlayer& player = *game.Find(UserModelTX::Instance().UserId());
                EXPECT_EQ(purse.CoinsAmount(), Wallet(player).Amounts().coins);
                EXPECT_EQ(purse.GemsAmount(), Wallet(player).Amounts().gems);
                for (const Ptr<BallInfo>& ball : BallsOf(player).balls)
                    EXPECT_EQ(BallsModel::Instance().GetBallByType(ball->typeId)->amount, ball->amount);
                for (const Ptr<PlayerMessage>& card : SquadOf(player).players) {
                    const Ptr<Player>& shown = SquadModel::Instance().PlayerById().at(card->playerInfo.id);
                    EXPECT_EQ(shown->Level(), card->playerInfo.levelInfo.level) << shown->Name();
                    EXPECT_EQ(shown->CollectedCards(), card->upgradeProgress->collectedCards) << shown->Name();
                }
            });
        });
    }

private:
    static constexpr const char* Refused[] = {
        "open_free_pack", "open_goal_pack", "unlock_match_pack", "open_match_pack", "instant_open_match_pack", "purchase_coin_shop_item",
        "purchase_pack_shop_item", "purchase_ball_shop_item", "upgrade_player", "select_player", "select_ball", "start_single_match",
        "finish_singleplayer_match", "start_global_match_making_in_arena", "update_multiplayer_match_status", "start_free_kick_match"};

    bool isRefusing = false;
};

TEST_F(Monkey, DISABLED_TouchesWhateverIsThere) {
    Start();
    CloseNews();
    TouchAtRandom();
    Look("monkey");
}

TEST_F(Monkey, DISABLED_SpendsAFortune) { SpendAFortune(false); }

// The connection is lost, the server dies or refuses, the phone rings.
TEST_F(Monkey, DISABLED_SpendsAFortuneOnABadDay) {
    areErrorsExpected = true;
    const FailingDisk disk;
    OpenLastingServer();
    SpendAFortune(true);
    for (const LogCollector::Line& line : log.Lines())
        if (line.level == LogLevel::Exception)
            std::cerr << "log: " << line.text << std::endl;
}

// Whatever happens to a duel, it costs its fee, brings its prize or is paid back, and the next one can begin.
TEST_F(Monkey, DISABLED_PlaysDuelsOnABadDay) {
    areErrorsExpected = true;
    const FailingDisk disk;
    OpenLastingServer();
    Start();
    std::int64_t coins = 400;
    for (int round = Number("ROUNDS", 20); round > 0 && !HasFailure(); --round) {
        GoHome();
        std::int64_t fee = 0, prize = 0;
        server->WithGame([&](GameServer& game) {
            game.Transact([&] {
                ServedPlayer& player = *game.Find(UserModelTX::Instance().UserId());
                fee = game.World("arenas")["arenas"][std::size_t(0)]["coinsEntryFee"].Integer();
                prize = game.World("arenas")["arenas"][std::size_t(0)]["coinsPrize"].Integer();
                const std::int64_t now = Wallet(player).Amounts().coins;
                EXPECT_EQ(ResourcesModel::Instance().CoinsAmount(), now);
                EXPECT_EQ(EngagementOf(player), Engagement::None);
                EXPECT_TRUE(now == coins || now == coins - fee || now == coins - fee + prize) << coins << " became " << now;
                Wallet(player).Add({.coins = 400 - now});
                Wallet(player).Tell();
                coins = 400;
            });
        });
        Tap("Ways/Duel");
        WaitFor("ItemRenderer000/Card/Enter");
        Tap("ItemRenderer000/Card/Enter");
        const double end = Clock::SinceStart() + double(dice() % 110);
        std::cerr << "plays until " << end << std::endl;
        while (Clock::SinceStart() < end && !IsShown("Continue/Button"))
            Do("0 swipe 0.5 0.25 to " + std::to_string(0.5 + Share() / 5) + " 0.6 in 0.2");
        Disturb();
        Rest(double(dice() % 20));
        Relent();
    }
}

// Three players who search, invite, accept, cancel, look away and vanish. MINUTES of the game's time, 10 without it.
class DISABLED_Party : public AtRandom<GameAmongOthers> {
protected:
    static std::vector<std::string> KeysThere() {
        std::vector<std::string> keys;
        for (const Ref<NComponent>& one : FindAll<NComponent>()) {
            if (!one->Clickable() || !one->IsGloballyVisibleAndNotTransparent() || !one->GlobalIsEnabled())
                continue;
            const std::string path = PathOf(*one);
            for (const char* const key : {"/Lower/Play/Button", "/Ways/Duel", "/Ways/Friends", "/Card/Enter", "/Search/Cancel",
                                          "/Keys/Play", "/Card/Accept", "/Card/Refuse", "/Connect/Button", "/Continue/Button", "/Card/Close",
                                          "/Page/Close", "/Buttons/Confirm"})
                if (path.ends_with(key))
                    keys.push_back(path);
        }
        return keys;
    }
    void LookAway(double seconds) {
        FrameLoop::SetPaused(true);
        for (const double end = Clock::SinceStart() + seconds; Clock::SinceStart() < end; KeepStep())
            host->Step();
        FrameLoop::SetPaused(false);
    }
    void DoSomething() {
        const std::vector<std::string> keys = KeysThere();
        const int kind = int(dice() % 100);
        if (kind < 3) {
            std::cerr << game << " vanishes" << std::endl;
            Die();
        } else if (kind < 7) {
            const double seconds = double(dice() % 100);
            std::cerr << game << " looks away for " << seconds << " s" << std::endl;
            LookAway(seconds);
        } else if (kind < 20 && IsShown("Tabs/ItemRenderer002")) {
            Tap("Tabs/ItemRenderer002");
        } else if (IsShown("PvPMatchUI/Header") || keys.empty()) {
            Do("0 swipe 0.5 0.25 to 0.56 0.6 in 0.2");
        } else {
            const std::string& key = keys[dice() % keys.size()];
            std::cerr << game << " taps " << key << std::endl;
            Do("0 tap \"" + key + "\"");
        }
        Rest(double(dice() % 30) / 10);
    }
};
class Party : public SeveralGames {
protected:
    Party() : SeveralGames("DISABLED_Party") {}
};

TEST_F(Party, DISABLED_SearchesInvitesAndVanishes) {
    std::vector<std::thread> players;
    for (int game = 0; game < 3; ++game)
        players.emplace_back([this, game] {
            int end = SIGKILL;
            while (end == SIGKILL) {
                end = JourneySteps::End(Begin("Player", game));
                time.Leave(game);
            }
            EXPECT_EQ(end, 0) << "game " << game;
        });
    for (std::thread& player : players)
        player.join();
    games.Server().WithGame([&](GameServer& server) {
        server.Transact([&] {
            for (int game = 0; game < 3; ++game) {
                const Json result = ResultOf("party", game);
                const Currencies served = Wallet(*server.Find(result["user"].Integer())).Amounts();
                EXPECT_EQ(result["coins"].Integer(), served.coins) << game;
                EXPECT_EQ(result["gems"].Integer(), served.gems) << game;
            }
        });
    });
}

TEST_F(DISABLED_Party, Player) {
    dice.seed(unsigned(Number("SEED", 1) + time.Now() + game));
    Open();
    while (time.Now() < Number("MINUTES", 10) * 60'000'000LL && !HasFailure())
        try {
            DoSomething();
        } catch (const KeyNotFoundException&) {
            // gone meanwhile
        }
    GoHome();
    Rest(120); // matches that he has left are over
    GoHome();
    Look("party_" + std::to_string(game));
    const Json result = Json::Object()
                            .Set("user", UserModelTX::Instance().UserId())
                            .Set("coins", Coins())
                            .Set("gems", ResourcesModel::Instance().GemsAmount());
    std::ofstream(std::string(std::getenv("JOURNEY_TIME")) + ".party" + std::to_string(game)) << result.Write();
}

} // namespace
