#pragma once

#include "ui/components/NGroup.h"

class MatchUserAvatar;
class MultiplayerMatchModel;
class PlayerRenderer;
class UILabel;
class UISprite;

// The display of a match of two: both scores, the clock, and who shoots.
class PvPMatchUI final : public NGroup {
public:
    void Initialize(const MultiplayerMatchModel& model);
    void UpdateView(const MultiplayerMatchModel& model);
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
