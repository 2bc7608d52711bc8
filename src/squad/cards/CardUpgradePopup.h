#pragma once

#include "ui/popups/Popup.h"

class NBaseList;
class NLabel;
class Player;
class PlayerRenderer;
class StatRenderer;
class UILabel;
class UISprite;
class UpgradeProgressControl;

// The reward for an upgrade: what has become better is counted up piece by piece. A tap skips to the end of the piece that
// runs; the last tap closes the popup.
class CardUpgradePopup final : public Popup {
public:
    static Ref<CardUpgradePopup> Show(const Ptr<Player>& oldState, const Ptr<Player>& newState);
    // With the first card of the team.
    static void ShowTest();

    // The back key does nothing.
    void PerformDefaultAction() override {}
    void AnimatePopupClosing(Action callback) override;

protected:
    void HandleDestroy() override;

private:
    void Initialize(const Ptr<Player>& oldState, const Ptr<Player>& newState);
    void ShowCard(const Ptr<Player>& player);
    void UpdatePlayerCard(const Ptr<Player>& player);
    void FillStats();
    void SetAlphaOfStats(float alpha);
    void ShowNewLevel();
    void ScaleCard(float scale);

    Routine WholeSequence();
    Routine ShowInfo();
    Routine CountAndFlash();
    Routine RaiseStats();
    Routine RaiseBonusPoints();
    Routine ShowStars();
    Routine WaitForTap();

    // As loud as it was, on every way out.
    void RestoreMusic();

    Ref<PlayerRenderer> playerRenderer;
    Ref<NGroup> cardHolder;
    Ref<NComponent> ground;
    Ref<NBaseList> statsList;
    Ref<NLabel> tapLabel;
    Ref<NGroup> playerGroup;
    Ref<NLabel> playerRarityLabel;
    Ref<UpgradeProgressControl> playerUpgradeProgress;
    Ref<UILabel> levelLabel;
    Ref<UISprite> levelBackgroundSprite;
    Ref<UILabel> playerNameLabel;
    Ref<NGroup> bonusPointsGroup;
    Ref<UILabel> bonusPointsAmount;
    Ref<NGroup> starsGroup;
    std::vector<Ref<UISprite>> stars;
    Ref<UISprite> bigStar;

    Ptr<Player> playerOldState;
    Ptr<Player> playerNewState;
    bool wasTapped = false;
    std::optional<float> musicVolume;

    REFLECTED(CardUpgradePopup);
};
