#pragma once

#include "records/login/UserRecords.h"
#include "ui/components/NGroup.h"

class NLabel;
class PlayerAvatar;
class UILabel;

// A player of the match with his score. What he wins rises to it from below.
class MatchUserAvatar final : public NGroup {
public:
    void Initialize(std::optional<int> initialScore, const Kavrin::Torvane::UserInfo& user);
    // "-" for none.
    void SetScore(std::optional<int> value);
    void AddPoints(std::int64_t points, std::int64_t bonusPoints, std::int64_t endScore);
    // What the ball brings or costs.
    void AddPointsSpecial(std::int64_t points, std::int64_t endScore, bool useLblColors);

protected:
    void HandleDestroy() override;

private:
    Ref<UILabel> score;
    Ref<UILabel> lblPointsAnimation;
    Ref<UILabel> lblBonusPointsAnimation;
    Ref<NLabel> lblBonus;
    Ref<NGroup> scoreGroup; // the points on their way
    Ref<UILabel> specialBonusLabel;
    Ref<PlayerAvatar> playerAvatar;
    Ptr<Kavrin::Util::EngineLib::NAnimation> scoreAnimation;
    Ptr<Kavrin::Util::EngineLib::NAnimation> specialBonusAnimation;

    REFLECTED(MatchUserAvatar);
};
