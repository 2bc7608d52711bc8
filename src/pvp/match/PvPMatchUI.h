#pragma once

#include "ui/components/NGroup.h"

class MatchUserAvatar;
class PlayerRenderer;
class RivalMatchModel;
class UILabel;
class UISprite;

// The display of a match of two: both scores, the clock, and who shoots.
class PvPMatchUI : public NGroup {
public:
    // The rival's score is none while he hasn't played.
    void Initialize(const RivalMatchModel& model, std::optional<int> opponentScore);
    void UpdateView(const RivalMatchModel& model);
    void UpdateTimer(int remainingSeconds, int matchLength);
    void AddPoints(std::int64_t points, std::int64_t bonusPoints, bool isOpponent, std::int64_t endScore);
    void AddPointsSpecial(std::int64_t points, bool isOpponent, std::int64_t endScore);
    // Until the next shot the shooter's card is covered.
    void StartRadialFillOnPlayerRenderer(float duration);
    // For a moment: points rise through it.
    void EnableExtraTimeLabel();
    void SetOpponentScore(int score);

private:
    Ref<NGroup> headerGroup;
    Ref<MatchUserAvatar> myUserAvatar;
    Ref<MatchUserAvatar> opponentUserAvatar;
    Ref<UILabel> matchLabel; // seconds
    Ref<UISprite> matchIcon;
    Ref<UISprite> matchProgress;
    Ref<NGroup> waitingForOpponentGroup;
    Ref<::PlayerRenderer> playerRenderer;
    Ref<UILabel> extraTimeLabel;

    REFLECTED(PvPMatchUI);
};
