#include "squad/packs/OpenedPack.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

Ptr<PlayerMessage> Card(int id, PlayerInfo::Rarity rarity, int level, int cards) {
    const auto card = MakePtr<PlayerMessage>();
    card->playerInfo.id = id;
    card->playerInfo.rarityId = rarity;
    card->playerInfo.levelInfo.level = level;
    card->upgradeProgress = MakePtr<UpgradeProgress>(MakePtr<UpgradeInfo>(), cards);
    return card;
}

} // namespace

TEST(OpenedPack, TellsWhatThePackHeld) {
    using enum PlayerInfo::Rarity;
    OpenedPack opened{.squad = MakePtr<SquadInfo>(),
                      .ballsBefore = {MakePtr<BallInfo>(BallType::Sniper, 3), MakePtr<BallInfo>(BallType::Finisher, 4)},
                      .balls = {MakePtr<BallInfo>(BallType::Finisher, 4), MakePtr<BallInfo>(BallType::Sniper, 8),
                                MakePtr<BallInfo>(BallType::Default, 2)},
                      .currenciesBefore = {400, 5},
                      .currencies = {550, 15}};
    struct Case {
        int id, level, before, after;
        PlayerInfo::Rarity rarity;
    };
    const Case cards[] = {{1, 1, 0, 1, Legend}, {2, 1, 3, 5, Elite}, {3, 2, 0, 4, Pro}, {4, 1, 6, 6, Pro}, {5, 3, 9, 2, Pro}};
    for (const Case& card : cards) {
        opened.playersBefore[card.id] = MakePtr<Player>(Card(card.id, card.rarity, card.level, card.before));
        opened.squad->players.push_back(Card(card.id, card.rarity, card.level, card.after));
    }
    opened.squad->players.push_back(Card(6, Superstar, 1, 2)); // nobody had heard of him

    const PackRewards held = opened.Rewards();
    EXPECT_EQ(held.coins, 150);
    EXPECT_EQ(held.gems, 10);
    std::vector<std::string> players, balls;
    for (const auto& [player, cards, isNew] : held.players)
        players.push_back(std::to_string(player->Id()) + " x" + std::to_string(cards) + (isNew ? " new" : ""));
    for (const auto& [ball, amount] : held.balls)
        balls.push_back(std::to_string(int(ball->typeId)) + " x" + std::to_string(amount));
    EXPECT_THAT(players, ElementsAre("3 x4", "2 x2", "6 x2 new", "1 x1 new"));
    EXPECT_THAT(balls, ElementsAre(std::to_string(int(BallType::Default)) + " x2", std::to_string(int(BallType::Sniper)) + " x5"));
}
