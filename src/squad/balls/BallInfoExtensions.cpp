#include "squad/balls/BallInfoExtensions.h"

#include "settings/localization/NLocalization.h"
#include "ui/components/NGroup.h"
#include "ui/controls/NLabel.h"
#include "ui/render/images/UISprite.h"

#include <cstdlib>

std::string BallInfoExtensions::GetName(BallType type) { return NLocalization::Get(GetLocalizationKey(type)); }

std::string BallInfoExtensions::GetAmountLabel(bool isUnlimited, int amount) {
    return isUnlimited ? "" : "[46FFDA]x[-]" + std::to_string(amount);
}

void BallInfoExtensions::FillUseTag(const NGroup& tag, const BallInfo& ball) {
    const bool isUsedUp = IsUsedUp(ball);
    tag.MainLabel()->SetKeyTemplate(isUsedUp ? "caption_balls_used_up" : "caption_balls_in_use");
    tag.Background()->Sprite()->SetColor(isUsedUp ? Color(0.898f, 0.149f, 0.247f) : Color(0.122f, 0.659f, 0.267f));
}

std::string BallInfoExtensions::GetDescription(const BallInfo& ball) {
    const BallScoreInfluenceInfo& influence = ball.scoreInfluenceInfo;
    const int firstBonus = influence.goalBonuses.empty() ? 0 : influence.goalBonuses.front().amount;
    std::vector<int> numbers;
    switch (ball.typeId) {
    case BallType::Finisher:
        numbers = {influence.secondAfterWhichMultiplierApplies, influence.timeBasedMultiplier};
        break;
    case BallType::Sniper:
        numbers = {firstBonus};
        break;
    case BallType::LuckyCharm:
        numbers = {ball.matchInfluenceInfo.numberOfShotsRequiredForCombo};
        break;
    case BallType::Gambler:
        numbers = {firstBonus, std::abs(influence.penaltyForMissedShot)};
        break;
    case BallType::Student:
        numbers = {influence.bonusForHittingPosts};
        break;
    default:
        break;
    }
    std::vector<std::string> parameters;
    for (const int number : numbers)
        parameters.push_back(std::to_string(number));
    return NLocalization::Get("ballsScreen_ball_description_" + std::to_string(int(ball.typeId)), parameters);
}
