#pragma once

#include "records/Currencies.h"
#include "records/match/MatchEnumerations.h"
#include "platform/math/Vector3.h"

#include <limits>
#include <string>
#include <vector>

// Balls as the game server sends them. A match is played with one, which changes its rules.

enum class BallType {
    Default = 0,
    Finisher = 1,
    Sniper = 2,
    LuckyCharm = 3,
    Wallbreaker = 4,
    Gambler = 5,
    Student = 6,
};
REFLECT_ENUM(BallType, Default, Finisher, Sniper, LuckyCharm, Wallbreaker, Gambler, Student);

struct BallMatchInfluenceInfo {
    bool disablesWall = false;
    int numberOfShotsRequiredForCombo = 0;

    REFLECT(BallMatchInfluenceInfo, disablesWall, numberOfShotsRequiredForCombo);
};

struct GoalBonus {
    GoalType goalType = GoalType::Regular;
    int amount = 0;

    REFLECT(GoalBonus, goalType, amount);
};

struct BallScoreInfluenceInfo {
    std::vector<GoalBonus> goalBonuses;
    int penaltyForMissedShot = 0; // added to the score, so below 0
    int bonusForHittingPosts = 0;
    // In the last seconds of a match goals count so many times.
    int secondAfterWhichMultiplierApplies = 0;
    int timeBasedMultiplier = 0;

    REFLECT(BallScoreInfluenceInfo, goalBonuses, penaltyForMissedShot, bonusForHittingPosts,
            secondAfterWhichMultiplierApplies, timeBasedMultiplier);
};

struct BallShopItem {
    std::string productId;
    Currencies price; // in gems when it has any, else in coins
    int amount = 0;

    CurrencyType PriceCurrency() const { return price.gems > 0 ? CurrencyType::Gems : CurrencyType::Coins; }
    std::int64_t PriceAmount() const { return price.gems > 0 ? price.gems : price.coins; }

    REFLECT(BallShopItem, productId, price, amount);
};

struct BallShopInfo {
    std::vector<BallShopItem> ballShopItems;

    REFLECT(BallShopInfo, ballShopItems);
};

struct BallInfo {
    BallType typeId = BallType::Default;
    int amount = 0;
    BallMatchInfluenceInfo matchInfluenceInfo;
    BallScoreInfluenceInfo scoreInfluenceInfo;
    BallShopInfo shopInfo;
    bool selected = false;

    bool HasUnlimited() const { return amount == std::numeric_limits<int>::max(); }

    REFLECT(BallInfo, typeId, amount, matchInfluenceInfo, scoreInfluenceInfo, shopInfo, selected);
};

struct BallsInventoryInfo {
    std::vector<Ptr<BallInfo>> balls;

    REFLECT(BallsInventoryInfo, balls);
};

struct SelectBallRequest {
    BallType typeId = BallType::Default;

    REFLECT(SelectBallRequest, typeId);
};

struct SelectZerkosBallRequest {
    std::string matchId;
    BallType typeId = BallType::Default;

    REFLECT(SelectZerkosBallRequest, matchId, typeId);
};

struct SelectBallResponse {
    Ptr<BallsInventoryInfo> inventory;

    REFLECT(SelectBallResponse, inventory);
};

struct BallRewardItem {
    int typeId = 0;
    int amount = 0;

    BallType TypeId() const { return BallType(typeId); }

    REFLECT(BallRewardItem, typeId, amount);
};

// The ball of an event's level.
struct BallDefinition {
    Vector3 position;
    BallInfo ball;

    REFLECT(BallDefinition, position, ball);
};
