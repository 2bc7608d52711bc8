#pragma once

#include "menu/header/MoneyPopup.h"

class NComponent6D;
class NLabel;
class PlayerAvatar;
class UILabel;
struct MatchStats;
namespace Kavrin::Torvane {
struct UserInfoExtended;
}

// What came of a challenge that was played alone: the player's own figures, beside those of a friend who has played before him.
class AsyncEndGamePopup final : public MoneyPopup {
public:
    static void Show(const Kavrin::Torvane::UserInfoExtended& opponent, const MatchStats& mine, bool hasOpponentScore,
                     const Ptr<MatchStats>& theirs);
    // For a look at it.
    static void ShowTest();

    void PerformDefaultAction() override {}

private:
    void UpdateView(const Kavrin::Torvane::UserInfoExtended& opponent, const MatchStats& mine, bool hasOpponentScore, const MatchStats& theirs);
    void SetupStatsView(const MatchStats& mine, const MatchStats& theirs, bool hasOpponentScore);
    void ShowWinner(bool isTie);
    void OnBtnMainMenu();

    Ref<NLabel> title;
    Ref<PlayerAvatar> myAvatar;
    Ref<PlayerAvatar> opponentAvatar;
    Ref<UILabel> myTrophies;
    Ref<UILabel> opponentTrophies;
    Ref<NGroup> btnMainMenu;
    Ref<NComponent6D> winnerParticleCircleHolder;
    Ref<NComponent6D> winnerParticleStarHolder;
    Ref<NComponent> myWinnerGroup;
    Ref<NComponent> opponentWinnerGroup;
    Ref<NComponent> challengeSentButton;
    Ref<UILabel> scoreMine, scoreOpponent;
    Ref<UILabel> targetPointsMine, targetPointsOpponent;
    Ref<UILabel> playerBonusMine, playerBonusOpponent;
    Ref<UILabel> ballBonusMine, ballBonusOpponent;
    Ref<UILabel> shotsMine, shotsOpponent;
    Ref<UILabel> goalsMine, goalsOpponent;
    bool iWon = false;

    REFLECTED(AsyncEndGamePopup);
};
