#pragma once

#include "menu/header/MoneyPopup.h"
#include "menu/header/UncountedMoney.h"
#include "pvp/match/PvPMatchInfo.h"

class NComponent6D;
class NLabel;
class PlayerAvatar;
class UILabel;
class UITexture;
namespace Kavrin::Torvane {
struct UserInfoExtended;
}

// What the results of all matches of two show: who has won, and both players' figures, or dashes for one who hasn't played yet.
// Only its button closes it.
class MatchResultPopup : public MoneyPopup {
public:
    void PerformDefaultAction() override {}

protected:
    void Fill(const PvPMatchInfo& match) { Fill(match.OpponentUser(), *match.MyMatchStats, match.OpponentMatchStats.Get()); }
    void Fill(const Kavrin::Torvane::UserInfoExtended& opponent, const MatchStats& mine, const MatchStats* theirs);
    virtual void OnContinueClicked() = 0;

    bool iWon = false;
    Ref<NLabel> title;

private:
    // Confetti and sparks from his side; none after a draw.
    void ShowWinnerEffects(int lead);
    void SetupStatsView(const MatchStats& mine, const MatchStats* theirs);

    Ref<PlayerAvatar> myAvatar;
    Ref<PlayerAvatar> opponentAvatar;
    Ref<UILabel> myTrophies;
    Ref<UILabel> opponentTrophies;
    Ref<NComponent> btnMainMenu;
    Ref<NComponent6D> winnerParticleCircleHolder;
    Ref<NComponent6D> winnerParticleStarHolder;
    Ref<NComponent> celebration; // the ground of a victory, in place of the menu
    Ref<NComponent> myWinnerGroup;
    Ref<NComponent> opponentWinnerGroup;
    Ref<UILabel> scoreMine;
    Ref<UILabel> scoreOpponent;
    Ref<UILabel> targetPointsMine;
    Ref<UILabel> targetPointsOpponent;
    Ref<UILabel> playerBonusMine;
    Ref<UILabel> playerBonusOpponent;
    Ref<UILabel> ballBonusMine;
    Ref<UILabel> ballBonusOpponent;
    Ref<UILabel> shotsMine;
    Ref<UILabel> shotsOpponent;
    Ref<UILabel> goalsMine;
    Ref<UILabel> goalsOpponent;

    REFLECTED(MatchResultPopup);
};

// The result of a duel, with the coins and the pack that it has won.
class EndGamePopup final : public MatchResultPopup {
public:
    static constexpr float ContentHeightWithPack = 900;
    static constexpr float ContentHeightWithoutPack = 720;

    // A slot below 0: none was free, so the pack can be opened at once. The action runs when the player has seen it all.
    static void Show(const Ptr<PvPMatchInfo>& match, std::int64_t prize, const Ptr<MatchPackInfo>& newestPack, int slot, Action then);

    void AnimatePopupClosing(Action callback) override;

protected:
    void OnContinueClicked() override;

private:
    void RefreshPackView(int slot);
    void OnUnlockClicked();
    Routine AnimatePackReveal();

    Ref<NGroup> bottomGroup;
    Ref<UILabel> winnings;
    Ref<NGroup> matchPackGroup;
    Ref<UITexture> packTexture;
    Ref<NLabel> packTitle;
    Ref<UILabel> instantUnlockLabel;
    Ref<NGroup> instantUnlockButton;
    Ref<UILabel> instantUnlockClaimedLabel;
    Ref<UILabel> instantUnlockPriceLabel;
    Ref<UITexture> coinsImage;
    Ref<NGroup> news;
    Ptr<MatchPackInfo> newestPack;
    std::int64_t prize = 0;
    UncountedMoney heldPrize; // until it flies into the header
    Action afterwards;

    REFLECTED(EndGamePopup);
};

// The result of a match with a friend.
class ChallengeEndGamePopup final : public MatchResultPopup {
public:
    static void Show(const Ptr<PvPMatchInfo>& match);

protected:
    void OnContinueClicked() override;

    REFLECTED(ChallengeEndGamePopup);
};
