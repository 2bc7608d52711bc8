#include "Cards.h"
#include "Journey.h"
#include "Videos.h"

#include "engine/audio/SoundManager.h"
#include "match/solo/SingleplayerMatchModel.h"
#include "online/models/ResourcesModel.h"
#include "platform/base/Exception.h"
#include "platform/input/TouchScript.h"
#include "platform/render/Camera.h"
#include "server/subjects/Packs.h"
#include "server/subjects/Wallet.h"
#include "squad/balls/BallRenderer.h"
#include "squad/balls/BallsModel.h"
#include "squad/cards/SquadModel.h"
#include "squad/packs/PackOpeningPopup.h"
#include "store/rewards/RewardsModel.h"

#include <fstream>

namespace {

class DISABLED_Packs : public Journey {
protected:
    // In every frame. Still each reward is shown, one after the other.
    void TapWithoutPatience(PackOpeningPopup& popup) {
        const Ref<PackOpeningPopup> show(&popup);
        int left = show->NumberOfRewardsRemaining();
        TouchScript taps("0 tap 0.5 0.1; 0.1 tap 0.5 0.1");
        for (int frame = 0; show && frame < 60 * 30; ++frame) {
            if (frame % 12 == 0)
                taps = TouchScript("0 tap 0.5 0.1; 0.1 tap 0.5 0.1");
            taps.Feed(frame % 12 / 60.0);
            host->Step();
            if (!show || show->NumberOfRewardsRemaining() == left)
                continue;
            EXPECT_EQ(show->NumberOfRewardsRemaining(), left - 1);
            left = show->NumberOfRewardsRemaining();
        }
        EXPECT_EQ(left, 0);
        EXPECT_FALSE(show);
    }

    // Found in the list of his zone, compared with who plays there, picked and made stronger.
    void MakeANewFacePlay() {
        const SquadModel& squad = SquadModel::Instance();
        Ptr<Player> face;
        for (const auto& [id, player] : squad.PlayerById()) {
            if (player->IsUnlocked() && player->CanUpgrade())
                face = player;
        }
        ASSERT_TRUE(face) << "other dice are needed";
        EXPECT_EQ(TextOf("Tabs/ItemRenderer000/News/Notification/Count"), std::to_string(squad.GetNotificationData()->UnseenAmount()));

        using State = PlayerRenderer::State;
        Tap("Tabs/ItemRenderer000");
        Tap(CardOf(squad.GetSelectedPlayer(face->Zone())->Id(), State::SquadSelected));
        Look("packs_squad");
        Tap(CardOf(face->Id(), State::SquadRegular));
        WaitFor("Cards/Picked");
        Look("packs_comparison");
        Tap("Tapped/Bottom/Choice/Pick");
        WaitUntilGone("Cards/Tapped");
        EXPECT_EQ(squad.GetSelectedPlayer(face->Zone())->Id(), face->Id());

        Tap(CardOf(face->Id(), State::SquadSelected));
        WaitFor("Cards/Tapped");
        const std::int64_t coins = ResourcesModel::Instance().CoinsAmount();
        Tap("Tapped/Bottom/Upgrade");
        WaitFor("Page/Tap");
        Look("packs_upgraded");
        Do("0 tap 0.5 0.1");
        WaitUntilGone("Page/Tap");
        EXPECT_EQ(squad.GetPlayer(face->Id())->Level(), 2);
        EXPECT_EQ(ResourcesModel::Instance().CoinsAmount(), coins - face->UpgradePrice());
        Look("packs_squad_after");
        Tap("Tabs/ItemRenderer002");
    }

    void PlaySolo() {
        Tap("Play/Button");
        Tap("Ways/Solo");
        WaitFor("Header/Pause");
        const SingleplayerMatchModel& match = SingleplayerMatchModel::Instance();
        ASSERT_TRUE(host->StepUntil([&] { return match.GetMatchStatus() == MatchStatus::Playing; }, 20));
        for (int shot = 0; !match.LostAllLives(); ++shot) {
            const int number = match.ShotNumber();
            Do(shot < 4 ? "0 swipe 0.5 0.3 to 0.52 0.53 in 0.2" : "0 swipe 0.5 0.3 to 0.9 0.5 in 0.1");
            host->StepUntil([&] { return match.ShotNumber() != number || match.LostAllLives(); }, 6);
        }
        Rest();
        Tap("Card/Close");
        WaitFor("Claim/Button", 15);
        Tap("Claim/Button");
        WaitForMenu();
        Rest(1);
    }
};

// What the second start has to find.
constexpr const char* Memory = "build/journeys/packs.txt";

TEST(Journeys, PacksAndBallsAreStillThereAfterANewStart) {
    // By these dice the packs hold copies enough of a new face.
    JourneySteps steps({.game = {.clock = QuickClock(20), .seed = 10}});
    steps.Run("DISABLED_Packs.FirstStart");
    std::int64_t coins = 0;
    std::ifstream(Memory) >> coins;
    steps.Server().WithGame([&](GameServer& game) {
        game.Transact([&] { EXPECT_EQ(Wallet(*game.Find(game.Store().Players().at(0))).Amounts().coins, coins); });
    });
    steps.Run("DISABLED_Packs.SecondStart");
}

int CopiesOwned() {
    int copies = 0;
    for (const auto& [id, player] : SquadModel::Instance().PlayerById())
        copies += player->CollectedCards();
    return copies;
}

int HighestLevel() {
    int level = 0;
    for (const auto& [id, player] : SquadModel::Instance().PlayerById())
        level = std::max(level, player->Level());
    return level;
}

TEST_F(DISABLED_Packs, FirstStart) {
    Start();
    WaitForMenu();
    Rest(1.5);
    Look("packs_home");
    const int copies = CopiesOwned();
    for (int pack = 0; pack < 2; ++pack) {
        const std::string name = "packs_" + std::to_string(pack);
        Tap("Sides/Free");
        WaitFor("Front/Tap");
        EXPECT_FALSE(IsShown("Spot/Ball/BallMeshComponent/Ball"));
        Rest(1.2);
        Look(name + "_tap");
        Do("0 tap 0.5 0.1");
        Rest(1.8);
        Look(name + "_twist");
        const Ref<PackOpeningPopup> show = FindAny<PackOpeningPopup>();
        ASSERT_TRUE(show);
        const int rewards = show->NumberOfRewardsRemaining();
        EXPECT_GT(rewards, 1);
        if (pack == 1) {
            TapWithoutPatience(*show);
            continue;
        }
        for (int drawn = 0; drawn < rewards; ++drawn) {
            EXPECT_EQ(show->NumberOfRewardsRemaining(), rewards - drawn);
            Do("0 tap 0.5 0.1");
            Rest(1.3);
            Look(name + "_card_" + std::to_string(drawn));
            if (HighestLevel() == 1 && IsShown("Upgrade/Button")) {
                Tap("Upgrade/Button");
                Rest(1);
                Look("packs_upgrade");
                Rest(1.5);
                EXPECT_EQ(TextOf("Level/Number"), "2");
                EXPECT_EQ(show->NumberOfRewardsRemaining(), rewards - drawn - 1);
            }
        }
        Do("0 tap 0.5 0.1");
        WaitUntilGone("Front/Info");
        Rest(0.5);
    }
    Rest();
    EXPECT_GT(CopiesOwned(), copies);
    EXPECT_EQ(HighestLevel(), 2);
    EXPECT_FALSE(RewardsModel::Instance().FreeGiftReward->rewardPack[0]->IsReady());
    EXPECT_FALSE(RewardsModel::Instance().FreeGiftReward->rewardPack[1]->IsReady());
    Look("packs_home_after");

    MakeANewFacePlay();
    PlaySolo();

    Tap("Tabs/ItemRenderer001");
    Look("packs_balls");
    Tap("View/List/ItemRenderer001");
    WaitFor("Use/Key");
    const std::int64_t coins = ResourcesModel::Instance().CoinsAmount();
    Tap("Sales/List/ItemRenderer000");
    Rest(2.5);
    Look("packs_ball_bought");
    const Ptr<BallInfo> bought = BallsModel::Instance().GetBallByType(BallType::Finisher);
    EXPECT_GT(bought->amount, 0);
    EXPECT_EQ(ResourcesModel::Instance().CoinsAmount(), coins - bought->shopInfo.ballShopItems[0].PriceAmount());
    Tap("Use/Key");
    WaitUntilGone("Use/Key");
    Look("packs_ball_chosen");
    Tap("Tabs/ItemRenderer002");
    Look("packs_home_with_ball");
    std::ofstream(Memory) << ResourcesModel::Instance().CoinsAmount() << " " << CopiesOwned();
}

TEST_F(DISABLED_Packs, SecondStart) {
    Start();
    WaitForMenu();
    std::int64_t coins = 0;
    int copies = 0;
    std::ifstream(Memory) >> coins >> copies;
    EXPECT_EQ(ResourcesModel::Instance().CoinsAmount(), coins);
    EXPECT_EQ(CopiesOwned(), copies);
    EXPECT_EQ(HighestLevel(), 2);
    EXPECT_EQ(BallsModel::Instance().SelectedBall()->typeId, BallType::Finisher);
    EXPECT_FALSE(RewardsModel::Instance().FreeGiftReward->rewardPack[0]->IsReady());
    Look("packs_home_again");
}

class MatchPacks : public Journey {
protected:
    // Taps through a show to its end.
    void SeeAll() {
        WaitFor("Front/Tap");
        for (int taps = 0; taps < 20 && IsShown("Front/Info"); ++taps) {
            Do("0 tap 0.5 0.1");
            Rest(0.6);
        }
        EXPECT_FALSE(IsShown("Front/Info"));
        EXPECT_TRUE(IsShown("Spot/Ball"));
    }

    const std::vector<Ptr<MatchPackInfo>>& Slots() const { return RewardsModel::Instance().MatchPacks; }
};

TEST_F(MatchPacks, AreUnlockedOpenedAtOnceAndClaimed) {
    std::int64_t winner = 0;
    server->WithGame([&](GameServer& game) {
        game.OnLogin([&](ServedPlayer& player, Json& answer) {
            winner = player.Id();
            for (int slot = 0; slot < RewardsModel::SlotCount; ++slot)
                WinMatchPack(player, 1);
            CountGoals(player, 10);
            answer.Set("matchPacks", MatchPacksOf(player)).Set("goalGiftReward", GoalPackOf(player));
        });
    });
    Start();
    WaitForMenu();
    Rest(1);
    Look("match_packs");
    const auto tellsThatSlotsAreFull = [this](const char* name) {
        Tap("Play/Button");
        Tap("Ways/Duel");
        WaitFor("ItemRenderer000/Card/Enter");
        Look(name);
        const bool isTold = IsShown("Arenas/SlotsFull");
        Tap("Tabs/ItemRenderer002");
        return isTold;
    };
    EXPECT_TRUE(tellsThatSlotsAreFull("match_packs_full"));

    Tap("Slots/First");
    Look("match_pack_locked");
    EXPECT_FALSE(IsShown("Keys/OneAtATime"));
    Tap("Keys/Buy/Button");
    Look("match_pack_unlocking");
    EXPECT_EQ(RewardsModel::Instance().CurrentlyUnlockingPackIndex(), 0);
    Tap("Card/Close");

    Tap("Slots/Second");
    Look("match_pack_other");
    EXPECT_TRUE(IsShown("Keys/OneAtATime"));
    Tap("Keys/Buy/Button");
    SeeAll();
    EXPECT_FALSE(Slots()[1]);
    EXPECT_FALSE(tellsThatSlotsAreFull("match_packs_not_full"));

    const std::int64_t hour = 3600'000;
    server->WithGame([&](GameServer& game) { game.Transact([&] { SpeedUpMatchPack(*game.Find(winner), 0, hour); }); });
    Slots()[0]->TimeWhenPackUnlocks -= hour;
    Rest(1.2);
    Look("match_pack_ready");
    Tap("Slots/First");
    SeeAll();
    EXPECT_FALSE(Slots()[0]);

    Tap("Sides/Goal");
    SeeAll();
    EXPECT_EQ(RewardsModel::Instance().GoalGiftReward->goalsCollected, 0);
    EXPECT_EQ(WordsOf("Goal/Goals/Words"), "0/20 goals");
    Look("match_packs_opened");
}

// Each is refused at first.
TEST_F(MatchPacks, VideosShortenAWaitAndBringABallAndTheGoalPack) {
    areErrorsExpected = true;
    RewardedVideos::Set(MakePtr<Videos>());
    server->WithGame([&](GameServer& game) {
        game.OnLogin([&](ServedPlayer& player, Json& answer) {
            WinMatchPack(player, 1);
            CountGoals(player, 10);
            answer.Set("matchPacks", MatchPacksOf(player)).Set("goalGiftReward", GoalPackOf(player));
        });
    });
    Start();
    WaitForMenu();
    Rest(1);
    Tap("Slots/First");
    Tap("Keys/Buy/Button");
    Look("video_pack");
    Answer("video_ad_match_pack_speed_up", BadAnswers[0]);
    Tap("Keys/SpeedUp");
    WaitUntilGone("Keys/SpeedUp");
    EXPECT_GT(Slots()[0]->TimeLeft().TotalMinutes(), 19) << "refused";
    WaitUntilGone("Toast");
    Answer("video_ad_match_pack_speed_up");
    Tap("Slots/First");
    Tap("Keys/SpeedUp");
    WaitUntilGone("Keys/SpeedUp");
    Look("video_pack_sooner");
    EXPECT_EQ(Video::shown, 2);
    EXPECT_LE(Slots()[0]->TimeLeft().TotalMinutes(), 0) << "it would have taken less than the half hour";

    Answer("open_goal_pack", BadAnswers[1]);
    Tap("Sides/Goal");
    Rest(1);
    EXPECT_TRUE(IsShown("Spot/Ball"));
    WaitUntilGone("Toast");
    Answer("open_goal_pack");
    Tap("Sides/Goal");
    SeeAll();
    EXPECT_GE(Video::shown, 3);
    const int videosBefore = Video::shown;

    Tap("Tabs/ItemRenderer001");
    Rest(1);
    Look("video_balls");
    Ptr<BallInfo> free;
    std::string item;
    for (const Ref<BallRenderer>& ball : FindAll<BallRenderer>())
        if (ball->Item() && (*ball->Item())->HasVideo) {
            free = ball->Ball();
            item = "View/List/" + ball->GetSceneObject().Name();
            break;
        }
    ASSERT_TRUE(free);
    Tap(item);
    Rest(1);
    Look("video_ball");
    Answer("video_ad_add_ball", BadAnswers[2]);
    Tap("Sales/List/ItemRenderer000");
    WaitUntilGone("Sales/List");
    EXPECT_EQ(BallsModel::Instance().GetBallByType(free->typeId)->amount, free->amount);
    WaitUntilGone("Toast");
    Answer("video_ad_add_ball");
    Tap(item);
    Rest(1);
    Tap("Sales/List/ItemRenderer000");
    Rest(2.5);
    Look("video_ball_won");
    EXPECT_EQ(Video::shown, videosBefore + 2);
    EXPECT_EQ(BallsModel::Instance().GetBallByType(free->typeId)->amount, free->amount + 1);
}

// While both teams are compared.
TEST_F(MatchPacks, ABallIsBoughtForADuel) {
    Start();
    WaitForMenu();
    Tap("Play/Button");
    Tap("Ways/Duel");
    WaitFor("ItemRenderer000/Card/Enter");
    Rest();
    Tap("ItemRenderer000/Card/Enter");
    WaitFor("Choice/Balls", 40);
    Rest(1);
    Look("match_ball_choice");
    int wanted = -1;
    const std::vector<Ptr<BallInfo>> balls = BallsModel::Instance().AllBalls();
    for (int i = 0; i < int(balls.size()) && wanted < 0; ++i)
        if (balls[std::size_t(i)]->amount == 0)
            wanted = i;
    ASSERT_GE(wanted, 0);
    Tap("Choice/Balls/ItemRenderer00" + std::to_string(wanted));
    WaitFor("Sales/List/ItemRenderer000");
    Look("match_ball_offer");
    Tap("Sales/List/ItemRenderer000");
    WaitUntilGone("Sales/List/ItemRenderer000");
    Look("match_ball_bought");
    EXPECT_EQ(BallsModel::Instance().SelectedBall()->typeId, balls[std::size_t(wanted)]->typeId);
    WaitFor("PvPMatchUI/Header", 40);
    Rest(1);
    Look("match_ball_on_pitch");
}

} // namespace
