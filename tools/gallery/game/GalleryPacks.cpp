#include "tools/gallery/game/GalleryPacks.h"

#include "online/models/ResourcesModel.h"
#include "records/LoginRecords.h"
#include "squad/balls/BallInfoPopup.h"
#include "squad/balls/BallsModel.h"
#include "squad/balls/BallsScreen.h"
#include "squad/packs/PackContentPopup.h"
#include "squad/packs/PackOpeningPopup.h"
#include "store/rewards/RewardsModel.h"

DESCRIBE(GalleryPacks) {
    type.Base<BehaviourProxy>().PrivateField("what", &GalleryPacks::what).PrivateField("screen", &GalleryPacks::screen);
}

static Ptr<MatchPackInfo> Pack(PackType type, double hours, bool isUnlocking, int price) {
    const auto pack = MakePtr<MatchPackInfo>();
    pack->packInfo = {.typeId = type, .level = 6, .totalCards = 69, .totalCardsBonus = 14, .eliteCards = 18, .eliteCardsBonus = 4,
                      .superstarCards = 1, .hasPotentialGems = true, .hasPotentialBalls = true, .hasPotentialCoins = true};
    pack->timeLeftForUnlock = std::int64_t(hours * 3600'000);
    pack->unlockInProgress = isUnlocking;
    pack->instantOpenPriceInGems = price;
    return pack;
}

// As the login would.
static void FillModels() {
    LoginResponse login;
    login.currencies = {5240, 64};
    login.ballsInventory = MakePtr<BallsInventoryInfo>();
    const int amounts[] = {std::numeric_limits<int>::max(), 3, 8, 14, 23, 1, 2};
    for (int type = 0; type < 7; ++type) {
        const auto ball = MakePtr<BallInfo>();
        ball->typeId = BallType(type);
        ball->amount = amounts[type];
        ball->selected = type == 4;
        ball->scoreInfluenceInfo.bonusForHittingPosts = 20;
        if (type > 0)
            ball->shopInfo.ballShopItems = {{"balls_a", {1500, 0}, 1}, {"balls_b", {0, 25}, 10}};
        login.ballsInventory->balls.push_back(ball);
    }
    login.freeGiftReward = MakePtr<FreeGiftRewardInfo>();
    for (const std::int64_t left : {0, 3600'000}) {
        login.freeGiftReward->rewardPack.push_back(MakePtr<FreePackInfo>());
        login.freeGiftReward->rewardPack.back()->timeLeftForUnlock = left;
    }
    login.goalGiftReward = MakePtr<GoalGiftRewardInfo>();
    login.goalGiftReward->goalsCollected = 27;
    login.goalGiftReward->goalsRequired = 40;
    login.matchPacks = {Pack(PackType::Silver, 0, true, 4), Pack(PackType::Gold, 2.23, true, 8), Pack(PackType::Platinum, 12, false, 32)};
    ResourcesModel::Instance().Initialize(login);
    BallsModel::Instance().Initialize(login);
    RewardsModel::Instance().Initialize(login);
}

void GalleryPacks::HandleWake() { FillModels(); }

void GalleryPacks::HandleStart() {
    const BallsModel& balls = BallsModel::Instance();
    const std::vector<Ptr<MatchPackInfo>>& packs = RewardsModel::Instance().MatchPacks;
    if (screen) {
        screen->SetVisibleAndEnabled(true);
        screen->Initialize({});
    }
    if (what == "opening")
        PackOpeningPopup::ShowTest();
    else if (what == "content")
        PackContentPopup::Show(PackContentPopup::Type::OtherOpening, packs[2], nullptr, nullptr);
    else if (what == "unlocking")
        PackContentPopup::Show(PackContentPopup::Type::Opening, packs[1], nullptr, nullptr);
    else if (what == "locked")
        PackContentPopup::Show(PackContentPopup::Type::Open, packs[2], nullptr, nullptr);
    else if (what == "info")
        PackContentPopup::Show(PackContentPopup::Type::Info, packs[2]->packInfo);
    else if (what == "shop")
        PackContentPopup::ShowTestShop();
    else if (what == "ball")
        BallInfoPopup::Show(balls.GetBallByType(BallType::Student), BallInfoPopup::Type::General);
    else if (what == "matchball")
        ZerkosBallInfoPopup::Show("match", balls.GetBallByType(BallType::Wallbreaker));
    else if (what == "change")
        ChangeBallPopup::Show(balls.AllBalls());
}
