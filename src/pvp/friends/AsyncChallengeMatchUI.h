#pragma once

#include "ui/components/NGroup.h"

class AsyncChallengeMatchModel;
class MatchUserAvatar;
class PlayerRenderer;
class UILabel;
class UISprite;

// The display of a challenge that is played alone: the clock, the score, and the friend's one to beat.
class AsyncChallengeMatchUI final : public NGroup {
public:
    void Initialize(const AsyncChallengeMatchModel& model, bool hasOpponentScore, int opponentScore);
    void UpdateView(const AsyncChallengeMatchModel& model);
    void UpdateTimer(int remainingSeconds, int matchLength);
    // The friend's score stands: he has played already.
    void AddPoints(int points, int bonusPoints, bool isOpponent, int endScore);
    void AddPointsSpecial(int points, bool isOpponent, int endScore);
    void StartRadialFillOnPlayerRenderer(float duration);
    void EnableExtraTimeLabel();

private:
    Ref<MatchUserAvatar> myUserAvatar;
    Ref<MatchUserAvatar> opponentUserAvatar;
    Ref<NGroup> headerGroup;
    Ref<UILabel> matchLabel;
    Ref<NComponent> matchIcon;
    Ref<UISprite> matchProgress;
    Ref<NComponent> waitingForOpponentGroup;
    Ref<::PlayerRenderer> playerRenderer;
    Ref<NComponent> extraTimeLabel;

    REFLECTED(AsyncChallengeMatchUI);
};
