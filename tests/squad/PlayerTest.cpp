#include "squad/cards/Player.h"

#include "platform/base/Json.h"

#include <gtest/gtest.h>

TEST(Player, IsRatedByHisStats) {
    struct Case {
        std::vector<float> stats;
        int rating;
        int stars;
    };
    const Case cases[] = {{{70, 71, 75}, 72, 3}, {{70.2f, 70, 70}, 71, 3}, {{80, 80}, 80, 4}, {{59}, 59, 1},
                          {{60}, 60, 2},         {{100}, 100, 5},          {{30}, 30, 1},     {{}, 0, 1}};
    for (const Case& card : cases) {
        const auto message = MakePtr<PlayerMessage>();
        for (const float value : card.stats)
            message->playerInfo.levelInfo.stats.push_back({StatType::Reach, value});
        EXPECT_EQ(Player(message).GetPlayerOvr(), card.rating);
        EXPECT_EQ(Player(message).GetAmountOfStars(), card.stars);
    }
    const Ptr<Player> keeper = Player::SinglePlayerGoalKeeper();
    EXPECT_FLOAT_EQ(keeper->GetStatNormalizedValue(StatType::Reflex), 1 / 6.0f);
    EXPECT_EQ(keeper->GetStatNormalizedValue(StatType::ShootPower), 0);
    EXPECT_FLOAT_EQ(Player::GetStatNormalizedValue(25), -0.25f);
    EXPECT_GT(Player::TutorialShooter()->GetStatNormalizedValue(StatType::CurvePower), 0);
}

TEST(Player, HasAnUpgradeUntilTheLastLevel) {
    const auto read = [](const std::string& progress) {
        return Player(MakePtr<PlayerMessage>(ReadJson<PlayerMessage>(R"({"stateId":3,"upgradeProgress":)" + progress + "}")));
    };
    const std::string next = R"("updateLevelInfo":{"requiredCards":12,"upgradePrice":5000000000,"nextLevelInfo":{"bonusPoints":3}})";
    const Player ready = read(R"({"collectedCards":12,)" + next + "}");
    EXPECT_TRUE(ready.IsUnlocked() && ready.CanUpgrade());
    EXPECT_EQ(ready.UpgradePrice(), 5000000000);
    EXPECT_EQ(ready.UpgradeBonusPoints(), 3);
    EXPECT_FALSE(read(R"({"collectedCards":11,)" + next + "}").CanUpgrade());

    for (const char* last : {R"({"collectedCards":9})", R"({"collectedCards":9,"updateLevelInfo":null})"}) {
        const Player player = read(last);
        EXPECT_FALSE(player.HasUpgrade() || player.CanUpgrade());
        EXPECT_EQ(player.RequiredCards(), 0);
        EXPECT_EQ(player.StatsUpgrade(), nullptr);
    }
}
