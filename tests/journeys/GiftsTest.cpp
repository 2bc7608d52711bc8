#include "Journey.h"
#include "Videos.h"

#include "online/models/ResourcesModel.h"
#include "server/subjects/Account.h"
#include "squad/balls/BallsModel.h"
#include "squad/cards/SquadModel.h"
#include "store/rewards/CashbackModel.h"
#include "store/videos/SponsorRewardsPopup.h"

namespace {

// What a player gets for nothing, on a device that has videos.
class GiftsJourney : public Journey {
protected:
    GiftsJourney() {
        OpenServer({.tellsDailyGift = true});
        RewardedVideos::Set(MakePtr<Videos>());
    }

    struct Belongings {
        std::int64_t coins = ResourcesModel::Instance().CoinsAmount();
        std::int64_t gems = ResourcesModel::Instance().GemsAmount();
        std::int64_t balls = 0; // the usual one never ends
        int cards = 0;

        Belongings() {
            for (const Ptr<BallInfo>& ball : BallsModel::Instance().AllBalls())
                balls += ball->amount;
            for (const auto& [id, player] : SquadModel::Instance().PlayerById())
                cards += player->CollectedCards();
        }
    };

    void ComeBackAfter(int days) {
        PutAway(days * 24);
        // The week in the league may have ended meanwhile.
        host->StepUntil([&] { return IsShown("LeagueRewardPopup/Page") || IsShown("DailyLoginRewardsPopup/Card"); }, 60);
        Rest();
        if (IsShown("LeagueRewardPopup/Page"))
            Tap("Collect/Button");
        WaitFor("DailyLoginRewardsPopup/Card");
    }
    // Until one of them is shown: packs are opened on the way.
    void TapUntil(std::initializer_list<const char*> ends) {
        const auto isThere = [&] { return std::any_of(ends.begin(), ends.end(), [&](const char* end) { return IsShown(end); }); };
        for (int tap = 0; tap < 60 && !isThere(); ++tap)
            IsShown("Front/Tap") || IsShown("Front/Info") ? Do("0 tap 0.5 0.1") : Rest(0.3);
        ASSERT_TRUE(isThere());
        Rest();
    }
};

TEST_F(GiftsJourney, EightDaysBringEightGifts) {
    Start();
    WaitFor("DailyLoginRewardsPopup/Card", 60);
    for (int day = 1; day <= 8; ++day) {
        SCOPED_TRACE(day);
        if (day > 1)
            ComeBackAfter(day == 4 ? 2 : 1); // one day left out
        const std::string name = "gift_day_" + std::to_string(day);
        Look(name);
        const Belongings before;
        Tap("Keys/Claim");
        TapUntil({"Keys/No"});
        const Belongings after;
        const auto gained = [&](std::int64_t coins, std::int64_t gems, int balls) {
            EXPECT_EQ(after.coins - before.coins, coins);
            EXPECT_EQ(after.gems - before.gems, gems);
            EXPECT_EQ(after.balls - before.balls, balls);
        };
        switch (day) {
        case 1: gained(200, 0, 0); break;
        case 2:
        case 5: gained(0, 0, 3); break;
        case 4: gained(0, 20, 0); break;
        default: EXPECT_GT(after.cards, before.cards) << "a pack";
        }
        if (day == 4) {
            Look("gift_double");
            Tap("Keys/Double");
            WaitUntilGone("DailyLoginRewardsPopup/Card");
            EXPECT_EQ(ResourcesModel::Instance().GemsAmount(), after.gems + 20) << "the same once more";
            // The cashback runs.
            WaitFor("CashBackPopup/Card");
            Look("gift_cashback");
            if (language.empty()) {
                EXPECT_EQ(TextOf("Timer/Time"), "1d 23h");
            }
            CloseNews();
            Tap("Money/Gems");
            WaitFor("Gems/List/ItemRenderer000");
            Tap("Gems/List/ItemRenderer000");
            WaitUntilGone("SpinnerPopup");
            Rest(3);
            Tap("Money/Coins");
            Rest(1);
            const std::int64_t gems = ResourcesModel::Instance().GemsAmount();
            while (ResourcesModel::Instance().GemsAmount() > gems - 60) {
                Tap("Coins/ItemRenderer000");
                Rest(3);
            }
            EXPECT_EQ(CashbackModel::Instance().Data->currentRewardInGems, (gems - ResourcesModel::Instance().GemsAmount()) / 10);
            continue;
        }
        Tap("Keys/No");
        WaitUntilGone("DailyLoginRewardsPopup/Card");
        if (day == 6) {
            WaitFor("Frame/Claim");
            Look("gift_cashback_over");
            Tap("Frame/Claim");
            WaitUntilGone("Frame/Claim");
            EXPECT_GE(ResourcesModel::Instance().GemsAmount(), after.gems + 6);
        }
        CloseNews();
    }
}

TEST_F(GiftsJourney, AVideoBringsABoxAndASponsorPaysAfterADuel) {
    server->WithGame([](GameServer& game) {
        game.OnRegistered([](ServedPlayer& player, const Json&) { AccountOf(player).bestArena = 3; });
    });
    Start();
    WaitFor("DailyLoginRewardsPopup/Card", 60);
    Tap("Keys/Claim");
    TapUntil({"Keys/No"});
    Tap("Keys/No");
    WaitUntilGone("DailyLoginRewardsPopup/Card");
    CloseNews();

    // Its card comes and goes in turn with those of offers.
    for (int wait = 0; wait < 60 && !IsShown("Preview/Watch"); ++wait) {
        Rest(0.5);
        if (IsShown("Offers/Face/Picture"))
            Tap("Home/Main/Offers");
    }
    Rest();
    Look("gift_box");
    Tap("Preview/Watch");
    WaitFor("Won/Claim");
    Look("gift_won");
    const std::int64_t before = ResourcesModel::Instance().CoinsAmount();
    Key("Escape"); // takes it, too
    TapUntil({"Play/Button"});
    WaitUntilGone("GiftBoxPopup/Card");
    EXPECT_GT(ResourcesModel::Instance().CoinsAmount(), before);
    CloseNews();

    Tap("Play/Button");
    Tap("Ways/Duel");
    WaitFor("Card/Enter");
    Rest();
    Do("0 tap 0.5 0.24"); // the arena in the middle
    WaitFor("EndGamePopup/Page/Continue", 150);
    Rest(1.5);
    Tap("Continue/Button");
    host->StepUntil([&] { return IsShown("SponsorRewardsPopup/Card") || IsShown("Continue/Button"); }, 30);
    Rest();
    if (IsShown("Continue/Button")) // his place in the league
        Tap("Continue/Button");
    WaitFor("SponsorRewardsPopup/Card");
    Look("gift_sponsor");
    WaitUntilGone("SponsorRewardsPopup/Card", 6); // he didn't want it
    SponsorRewardsPopup::Offer(100);
    WaitFor("SponsorRewardsPopup/Card", 3);
    Tap("SponsorRewardsPopup/Card/Close");
    WaitUntilGone("SponsorRewardsPopup/Card", 1);
    for (int duel = 0; duel < 3; ++duel) {
        SponsorRewardsPopup::Offer(100);
        Rest(1);
        EXPECT_FALSE(IsShown("SponsorRewardsPopup/Card")) << "he is left alone";
    }
    SponsorRewardsPopup::Offer(100);
    WaitFor("SponsorRewardsPopup/Card", 3);
    const std::int64_t coins = ResourcesModel::Instance().CoinsAmount();
    Tap("Card/Watch");
    WaitUntilGone("SponsorRewardsPopup/Card");
    EXPECT_EQ(ResourcesModel::Instance().CoinsAmount(), coins + 200);
}

} // namespace
