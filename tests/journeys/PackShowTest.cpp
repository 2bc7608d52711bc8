#include "Cards.h"
#include "Journey.h"

#include "engine/audio/SoundManager.h"
#include "login/user/UserModelTX.h"
#include "menu/header/UncountedMoney.h"
#include "online/models/ResourcesModel.h"
#include "platform/base/Clock.h"
#include "platform/base/Exception.h"
#include "platform/base/Format.h"
#include "platform/input/TouchScript.h"
#include "platform/render/Camera.h"
#include "platform/render/RenderTexture.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneObject.h"
#include "server/subjects/Account.h"
#include "server/subjects/Balls.h"
#include "server/subjects/Packs.h"
#include "server/subjects/Squad.h"
#include "server/subjects/Wallet.h"
#include "squad/balls/BallsModel.h"
#include "squad/cards/CardUpgradePopup.h"
#include "squad/cards/SquadModel.h"
#include "squad/packs/PackOpeningPopup.h"
#include "squad/packs/PackOpeningRenderers.h"
#include "store/rewards/RewardsModel.h"
#include "store/rewards/StateAfterReward.h"
#include "store/shop/PaymentCompletedHelper.h"
#include "ui/popups/PopupManager.h"

#include <future>
#include <thread>
#include <set>

namespace {

using Kavrin::Audio::SoundManager;

// What a player sees of his packs when something comes in between.
class PackShow : public Journey {
protected:
    void StartWith(std::function<void(ServedPlayer&)> give) {
        server->WithGame([&](GameServer& game) {
            game.OnLogin([give](ServedPlayer& player, Json& answer) {
                give(player);
                answer.Set("matchPacks", MatchPacksOf(player))
                    .Set("goalGiftReward", GoalPackOf(player))
                    .Set("squad", SquadDocument(player))
                    .Set("ballsInventory", ToJson(BallsOf(player)));
            });
        });
        Start();
        WaitForMenu();
        Rest(1);
    }

    void DrawCard() {
        const Ref<PackOpeningPopup> show = FindAny<PackOpeningPopup>();
        for (const int left = show->NumberOfRewardsRemaining(); show->NumberOfRewardsRemaining() == left;)
            Do("0 tap 0.5 0.1");
        Rest(1);
    }

    // Everything that he owns, as he sees it and as the server has it.
    static std::string Belongings(const std::vector<Ptr<PlayerMessage>>& cards, const std::vector<Ptr<BallInfo>>& balls, const Currencies& purse) {
        std::string all = std::to_string(purse.coins) + " coins, " + std::to_string(purse.gems) + " gems";
        for (const Ptr<PlayerMessage>& card : cards)
            all += ", " + std::to_string(card->playerInfo.id) + ":" + std::to_string(card->upgradeProgress->collectedCards) + "/" +
                   std::to_string(card->playerInfo.levelInfo.level) + "/" + std::to_string(int(card->stateId));
        for (const Ptr<BallInfo>& ball : balls)
            all += ", ball " + std::to_string(ball->amount) + (ball->selected ? "!" : "");
        return all;
    }
    static std::string Seen() {
        std::vector<Ptr<PlayerMessage>> cards;
        for (const auto& [id, player] : SquadModel::Instance().PlayerById())
            cards.push_back(player->GetPlayerMessage());
        const ResourcesModel& purse = ResourcesModel::Instance();
        return Belongings(cards, BallsModel::Instance().AllBalls(), {purse.CoinsAmount(), purse.GemsAmount()});
    }
    std::string Kept() {
        std::string all;
        server->WithGame([&](GameServer& game) {
            game.Transact([&] {
                ServedPlayer& player = *game.Find(UserModelTX::Instance().UserId());
                std::vector<Ptr<PlayerMessage>> cards = SquadOf(player).players;
                std::sort(cards.begin(), cards.end(), [](const auto& x, const auto& y) { return x->playerInfo.id < y->playerInfo.id; });
                all = Belongings(cards, BallsOf(player).balls, Wallet(player).Amounts());
            });
        });
        return all;
    }
};

// The server thinks for as long as this lives, but not so long that the connection is given up.
class ThinkingServer {
public:
    explicit ThinkingServer(LocalServer& server)
        : thread([this, &server] { server.WithGame([this](GameServer&) { isOver.get_future().wait_for(std::chrono::seconds(4)); }); }) {}
    ~ThinkingServer() {
        isOver.set_value();
        thread.join();
    }

private:
    std::promise<void> isOver;
    std::thread thread;
};

// Taps in every frame, and once on "Upgrade" on the way. The server answers three cards later.
TEST_F(PackShow, NoCardIsMissedByWhoeverTapsOnAndOn) {
    StartWith([](ServedPlayer& player) {
        // Whoever has all cards gets many different ones.
        for (int card = 1; card <= 48; ++card)
            GiveCopies(player, card, 1);
        for (int pack = 0; pack < 4; ++pack)
            WinMatchPack(player, 10);
    });
    Tap("Slots/Fourth"); // the largest
    Tap("Keys/Buy/Button");
    Tap("Keys/Buy/Button"); // it doesn't wait
    WaitFor("Front/Tap");
    const Ref<PackOpeningPopup> show = FindAny<PackOpeningPopup>();
    const int rewards = show->NumberOfRewardsRemaining();
    ASSERT_GE(rewards, 7);

    std::set<std::string> seen;
    std::unique_ptr<ThinkingServer> thinking;
    std::string upgraded;
    int left = rewards;
    int answerAt = -1;
    TouchScript taps("");
    for (int frame = 0; show && frame < 60 * 60; ++frame) {
        if (frame % 12 == 0)
            taps = TouchScript("0 tap 0.5 0.1; 0.1 tap 0.5 0.1");
        taps.Feed(frame % 12 / 60.0);
        host->Step();
        if (!show || show->State() == PackOpeningPopup::PackOpeningState::Intro)
            continue;
        // Whatever is answered meanwhile, name, face and level are those of one card.
        const Ref<PackOpeningPlayerRenderer> card = FindAny<PackOpeningPlayerRenderer>();
        const Ptr<Player> face = card && card->Visible() ? card->Player() : nullptr;
        if (face && IsShown("Info/Player/Name")) {
            ASSERT_EQ(TextOf("Info/Player/Name"), face->Name());
            if (face->Name() != upgraded) {
                ASSERT_EQ(TextOf("Pill/Level/Number"), std::to_string(face->Level()));
            }
        }
        if (show->NumberOfRewardsRemaining() != left) {
            ASSERT_EQ(show->NumberOfRewardsRemaining(), --left) << "one after the other";
            const std::string what = face ? face->Name() : WordsOf("Info/Money/Title");
            EXPECT_TRUE(seen.insert(what).second) << what << " came twice";
        }
        if (left == answerAt)
            thinking.reset();
        if (frame % 12 == 11 && upgraded.empty() && IsShown("Upgrade/Button")) {
            upgraded = face->Name();
            answerAt = left - 3;
            Rest(1.2); // until it stands still
            thinking = std::make_unique<ThinkingServer>(*server);
            Press("Upgrade/Button");
        }
    }
    EXPECT_EQ(int(seen.size()), rewards);
    EXPECT_FALSE(show);
    EXPECT_FALSE(thinking);
    ASSERT_FALSE(upgraded.empty());
    Rest(1);
    for (const auto& [id, player] : SquadModel::Instance().PlayerById())
        EXPECT_EQ(player->Level(), player->Name() == upgraded ? 2 : 1) << player->Name();
    EXPECT_EQ(Seen(), Kept());
}

// The connection is lost in each of the four moments of the show, and in each stage of an upgrade.
TEST_F(PackShow, ALostConnectionLeavesNothingBehind) {
    areErrorsExpected = true;
    StartWith([](ServedPlayer&) {});
    const auto cameras = [] { return FindAll<Camera>(true).size(); };
    const auto music = [] { return SoundManager::Instance().BackgroundMusicVolume(); };
    const std::size_t camerasBefore = cameras();
    const float musicBefore = music();
    const auto loseConnection = [&](const std::string& moment) {
        SCOPED_TRACE(moment);
        Look("cut_" + moment);
        EXPECT_LT(music(), musicBefore);
        std::vector<Ref<RenderTexture>> pictures;
        if (FindAny<PackOpeningPopup>())
            for (const Ref<Camera>& camera : FindAll<Camera>())
                if (const Ref<RenderTexture> picture = camera->TargetTexture())
                    pictures.push_back(picture);
        server->WithGame([](GameServer& game) { game.CloseConnections(); });
        WaitFor("Card/Content/Message");
        Tap("Buttons/Confirm");
        WaitForMenu();
        Rest(1);
        if (IsShown("Card/Close")) // the news of the day
            Tap("Card/Close");
        EXPECT_EQ(music(), musicBefore);
        EXPECT_EQ(cameras(), camerasBefore);
        for (const Ref<RenderTexture>& picture : pictures)
            EXPECT_FALSE(picture);
        EXPECT_EQ(Seen(), Kept());
    };
    std::string before = Seen();
    for (const int taps : {0, 1, 2, 20}) {
        Clock::Advance(9 * 3600);
        Rest(1.2);
        Tap("Sides/Free");
        WaitFor("Front/Tap");
        const Ref<PackOpeningPopup> show = FindAny<PackOpeningPopup>();
        for (int tap = 0; tap < taps && show->State() != PackOpeningPopup::PackOpeningState::DrewAllCards; ++tap) {
            Do("0 tap 0.5 0.1");
            Rest(0.4);
        }
        loseConnection("pack_" + std::string(ToText(show->State())));
        EXPECT_NE(Seen(), std::exchange(before, Seen())) << "the cards are there";
    }
    for (const double seconds : {0.3, 1.5, 3.5, 5.0, 8.0}) {
        CardUpgradePopup::ShowTest();
        Rest(seconds);
        loseConnection("upgrade_" + std::to_string(int(seconds * 10)));
    }
}

// The show's last frame gives the cards' layer back to the menu, where they would fill the screen.
TEST_F(PackShow, NoCardFlashesUpAtItsEnd) {
    StartWith([](ServedPlayer&) {});
    PackOpeningPopup::ShowTest();
    WaitFor("Front/Tap");
    const int layer = FindAny<PackOpeningPlayerRenderer>()->Layer();
    FrameLoop::Add(FrameStage::Drawing, Bind([layer] {
        for (const Ref<PackOpeningPlayerRenderer>& card : FindAll<PackOpeningPlayerRenderer>())
            EXPECT_EQ(card->Layer(), layer);
    }));
    OpenPack();
}

// Nor does the page below light up at its end: it does so while the show fades.
TEST_F(PackShow, TheDarkBehindItFadesWithIt) {
    StartWith([](ServedPlayer&) {});
    PackOpeningPopup::ShowTest();
    WaitFor("Front/Tap");
    const Ref<NComponent> dark = PopupManager::Instance().PopupHolder()->Background();
    const float darkness = dark->Alpha();
    const auto last = MakePtr<float>(darkness);
    FrameLoop::Add(FrameStage::Drawing, Bind([dark, last] {
        if (dark->Visible())
            *last = dark->Alpha();
    }));
    OpenPack();
    EXPECT_LT(*last, darkness / 10);
    Rest(1);
    EXPECT_NEAR(dark->Alpha(), darkness, 0.01f); // for the next popup
}

// What is still to be turned over isn't in the header yet, and both always say the same.
TEST_F(PackShow, TheHeaderKeepsTheSurprise) {
    StartWith([](ServedPlayer&) {});
    const std::int64_t coins = ResourcesModel::Instance().CoinsAmount(), gems = ResourcesModel::Instance().GemsAmount();
    UncountedMoney prize; // of a duel, whose result lies below
    prize.Hold(CurrencyType::Coins, 200);
    PackOpeningPopup::ShowTest(); // 150 coins, three cards, then 12 gems
    WaitFor("Front/Tap");
    DrawCard();
    EXPECT_EQ(TextOf("Info/Money/Total"), std::to_string(coins - 200) + " {0}");
    DrawCard();
    EXPECT_EQ(TextOf("Money/Gems/Amount"), std::to_string(gems - 12));
    Look("pack_surprise");
    while (FindAny<PackOpeningPopup>()->NumberOfRewardsRemaining() > 0)
        DrawCard();
    EXPECT_EQ(TextOf("Info/Money/Total"), std::to_string(gems) + " {0}");
    EXPECT_EQ(WordsOf("Money/Gems/Amount"), std::to_string(gems));
}

// Also what later packs hold, when several are won at once, and money that comes after them.
TEST_F(PackShow, TheHeaderKeepsTheNextPacksSurprise) {
    StartWith([](ServedPlayer&) {});
    const Currencies had{ResourcesModel::Instance().CoinsAmount(), ResourcesModel::Instance().GemsAmount()};
    StateAfterPayment won;
    for (const int number : {1, 2}) { // each with 100 coins, a card and 5 gems
        const auto squad = MakePtr<SquadInfo>();
        for (const auto& [id, player] : SquadModel::Instance().PlayerById())
            squad->players.push_back(MakePtr<PlayerMessage>(*player->GetPlayerMessage()));
        Ptr<UpgradeProgress>& cards = squad->players.front()->upgradeProgress;
        cards = MakePtr<UpgradeProgress>(cards->updateLevelInfo, cards->collectedCards + number);
        won.temporaryStates.push_back(
            {.pack = PackContent{.squad = squad,
                                 .currencies = Currencies{had.coins + 100 * number, had.gems + 5 * number},
                                 .ballsInventory = MakePtr<BallsInventoryInfo>(BallsModel::Instance().AllBalls())}});
    }
    won.temporaryStates.push_back({.currencies = Currencies{had.coins + 230, had.gems + 13}});
    const std::optional<StateBeforePayment> before = StateAfterRewardProcessor::ProcessStateAfterReward(won);
    PaymentCompletedHelper::ProcessOneStateAfterPayment(won, *before, {}, nullptr);
    for (const int number : {1, 2}) {
        WaitFor("Front/Tap");
        DrawCard();
        EXPECT_EQ(TextOf("Info/Money/Total"), std::to_string(had.coins + 100 * number) + " {0}");
        DrawCard();
        EXPECT_EQ(WordsOf("Money/Coins/Amount"), std::to_string(had.coins + 100 * number));
        EXPECT_EQ(WordsOf("Money/Gems/Amount"), std::to_string(had.gems + 5 * (number - 1)));
        DrawCard();
        EXPECT_EQ(TextOf("Info/Money/Total"), std::to_string(had.gems + 5 * number) + " {0}");
        Do("0 tap 0.5 0.1");
        Rest(1);
    }
    EXPECT_EQ(WordsOf("Money/Coins/Amount"), std::to_string(had.coins + 230));
}

// Each request of the squad, the balls and the packs. What was refused can be tried again, and then it works.
TEST_F(PackShow, WhatIsRefusedCanBeTriedAgain) {
    areErrorsExpected = true;
    StartWith([](ServedPlayer& player) {
        WinMatchPack(player, 1);
        WinMatchPack(player, 1);
        CountGoals(player, 10);
        GiveCopies(player, 33, 3);
        GiveBalls(player, BallType::Finisher, 2);
    });
    const std::string before = Seen();
    const auto& slots = RewardsModel::Instance().MatchPacks;
    int refused = 0;
    const auto refuse = [&](const std::string& event, const std::function<void()>& ask) {
        SCOPED_TRACE(event);
        Answer(event, BadAnswers[std::size_t(refused++ % 3)]);
        ask();
        Rest(1.5);
        EXPECT_EQ(Seen(), before);
        EXPECT_EQ(Kept(), before);
        EXPECT_TRUE(IsShown("Toast"));
        Answer(event);
        WaitUntilGone("Toast");
    };

    refuse("open_free_pack", [&] { Tap("Sides/Free"); });
    EXPECT_TRUE(IsShown("Spot/Ball"));
    EXPECT_TRUE(IsShown("Free/Open"));
    refuse("open_goal_pack", [&] { Tap("Sides/Goal"); });
    EXPECT_TRUE(IsShown("Spot/Ball"));
    EXPECT_TRUE(IsShown("Goal/Collect"));
    refuse("instant_open_match_pack", [&] {
        Tap("Slots/First");
        Tap("Keys/Buy/Button");
        Tap("Card/Close");
        Tap("Slots/Second");
        Tap("Keys/Buy/Button");
    });
    EXPECT_TRUE(slots[1]);
    EXPECT_TRUE(IsShown("Spot/Ball"));
    const std::int64_t hour = 3600'000;
    server->WithGame([&](GameServer& game) {
        game.Transact([&] { SpeedUpMatchPack(*game.Find(UserModelTX::Instance().UserId()), 0, hour); });
    });
    slots[0]->TimeWhenPackUnlocks -= hour;
    Rest(1.2);
    refuse("open_match_pack", [&] { Tap("Slots/First"); });
    EXPECT_TRUE(slots[0]);
    refuse("unlock_match_pack", [&] {
        Tap("Slots/Second");
        Tap("Keys/Buy/Button");
    });
    EXPECT_FALSE(slots[1]->unlockInProgress);
    Look("refused_unlocking");
    Tap("Keys/Buy/Button");
    EXPECT_TRUE(slots[1]->unlockInProgress);
    Tap("Card/Close");

    Tap("Tabs/ItemRenderer000");
    Tap("Pitch/CentralLeft/ItemRenderer000");
    Tap(CardOf(33, PlayerRenderer::State::SquadRegular));
    refuse("select_player", [&] { Tap("Tapped/Bottom/Choice/Pick"); });
    refuse("upgrade_player", [&] { Tap("Tapped/Bottom/Upgrade"); });
    Look("refused_player");
    Tap("Window/Close");
    Tap(CardOf(33, PlayerRenderer::State::SquadRegular));
    Tap("Tapped/Bottom/Choice/Pick");
    WaitUntilGone("Cards/Tapped");
    EXPECT_EQ(SquadModel::Instance().GetSelectedPlayer(ZoneType::CentralLeft)->Id(), 33);

    Tap("Tabs/ItemRenderer001");
    Tap("View/List/ItemRenderer001");
    const std::string withNewPlayer = Seen();
    Answer("select_ball", BadAnswers[0]);
    Tap("Use/Key");
    Answer("purchase_ball_shop_item", BadAnswers[1]);
    Tap("Sales/List/ItemRenderer000");
    Rest(1);
    EXPECT_EQ(Seen(), withNewPlayer);
    EXPECT_EQ(Kept(), withNewPlayer);
    Look("refused_ball");
    Answer("select_ball");
    Answer("purchase_ball_shop_item");
    Tap("Sales/List/ItemRenderer000");
    Rest(2.5);
    EXPECT_GT(BallsModel::Instance().GetBallByType(BallType::Finisher)->amount, 2);
    Tap("Use/Key");
    WaitUntilGone("Use/Key");
    EXPECT_EQ(BallsModel::Instance().SelectedBall()->typeId, BallType::Finisher);

    Tap("Tabs/ItemRenderer002");
    Tap("Slots/First");
    WaitFor("Front/Tap");
}

TEST_F(PackShow, ADoubleTapOnUpgradeStaysWithItsCard) {
    StartWith([](ServedPlayer& player) {
        Wallet(player).Add({.coins = 10000});
        for (const Ptr<PlayerMessage>& card : SquadOf(player).players)
            if (card->stateId != PlayerState::Locked)
                GiveCopies(*card, 10);
    });
    Tap("Sides/Free");
    for (int taps = 0; taps < 60 && !IsShown("Player/Upgrade/Button"); ++taps)
        Do("0 tap 0.5 0.1");
    const int left = FindAny<PackOpeningPopup>()->NumberOfRewardsRemaining();
    const std::string tap = TapOn("Player/Upgrade/Button").substr(1);
    Do("0" + tap + "; 0.12" + tap + "; 0.24" + tap);
    Rest(2);
    Look("pack_upgraded_once");
    EXPECT_EQ(FindAny<PackOpeningPopup>()->NumberOfRewardsRemaining(), left);
    int upgraded = 0;
    for (const auto& [id, player] : SquadModel::Instance().PlayerById())
        upgraded += player->Level() - 1;
    EXPECT_EQ(upgraded, 1);
}

} // namespace
