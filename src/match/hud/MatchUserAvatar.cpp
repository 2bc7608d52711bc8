#include "match/hud/MatchUserAvatar.h"

#include "engine/tweens/NAnimator.h"
#include "login/user/PlayerAvatar.h"
#include "match/hud/MatchUI.h"
#include "settings/game/VisualSettings.h"
#include "ui/controls/NLabel.h"
#include "ui/render/text/UILabel.h"

using Kavrin::Util::EngineLib::NAnimator;

DESCRIBE(MatchUserAvatar) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(MatchUserAvatar, score, lblPointsAnimation, lblBonusPointsAnimation, lblBonus, scoreGroup,
                       specialBonusLabel, playerAvatar);
}

void MatchUserAvatar::Initialize(std::optional<int> initialScore, const Kavrin::Torvane::UserInfo& user) {
    SetScore(initialScore);
    playerAvatar->Init(user, false);
}

void MatchUserAvatar::SetScore(std::optional<int> value) { score->SetText(value ? std::to_string(*value) : "-"); }

void MatchUserAvatar::AddPoints(std::int64_t points, std::int64_t bonusPoints, std::int64_t endScore) {
    lblPointsAnimation->SetText("+" + std::to_string(points));
    lblBonusPointsAnimation->SetText(bonusPoints > 0 ? "+" + std::to_string(bonusPoints) : "");
    lblBonus->SetVisible(bonusPoints > 0);
    NAnimator::StopAndClearAnimation(scoreAnimation, true);
    MatchUI::AnimateLabel(scoreAnimation, scoreGroup, score, std::to_string(endScore), 1.7f, 0.5f);
}

void MatchUserAvatar::AddPointsSpecial(std::int64_t points, std::int64_t endScore, bool useLblColors) {
    if (points == 0)
        return;
    specialBonusLabel->SetText((points > 0 ? "+" : "") + std::to_string(points));
    if (useLblColors)
        specialBonusLabel->SetColor(points < 0 ? VisualSettings::I()->BonusLblMinusScore
                                               : VisualSettings::I()->BonusLabelPositiveScore);
    NAnimator::StopAndClearAnimation(specialBonusAnimation, true);
    MatchUI::AnimateLabel(specialBonusAnimation, specialBonusLabel->GetComponent<NComponent>(), score,
                          std::to_string(endScore), 2.7f, 0.9f);
}

void MatchUserAvatar::HandleDestroy() {
    NGroup::HandleDestroy();
    NAnimator::StopAndClearAnimation(scoreAnimation, true);
    NAnimator::StopAndClearAnimation(specialBonusAnimation, true);
}
