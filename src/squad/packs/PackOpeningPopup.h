#pragma once

#include "menu/header/UncountedMoney.h"
#include "platform/scene/Routine.h"
#include "squad/packs/OpenedPack.h"
#include "ui/popups/Popup.h"

class Animator;
class Camera;
class NBaseList;
class NComponent6D;
class NProgressBar;
class PackOpeningBallRenderer;
class PackOpeningParticles;
class PackOpeningPlayerRenderer;
class RenderTexture;
class Renderer;
class UILabel;

// The show of a pack that the server has opened already: it falls in, is torn open by a tap, and gives out a reward for each
// further one. Whoever leaves in the middle misses the show, never a card.
class PackOpeningPopup final : public Popup {
public:
    static constexpr float CardAspectRatio = 0.67f;
    enum class PackOpeningState { Intro = 0, Twist = 1, CardDraw = 2, DrewAllCards = 3 };

    using PlayerRewardItem = PackRewards::PlayerRewardItem;
    using BallRewardItem = PackRewards::BallRewardItem;

    // On the popups' own event source, as the show ends.
    inline static const EventType PackOpeningPopupClosing = EventManager::CreateEventType();

    // The action runs once the player has seen all; not when the scene ends before.
    static Ref<PackOpeningPopup> Show(PackType type, const OpenedPack& opened, Action onEnd = nullptr);
    // With a bit of everything.
    static void ShowTest();

    PackOpeningState State() const { return state; }
    int NumberOfRewardsRemaining() const;
    bool HasAnythingElseToClaim() const { return NumberOfRewardsRemaining() > 0; }

    void PerformDefaultAction() override {}
    void AnimatePopupClosing(Action callback) override;

protected:
    void HandleDestroy() override;

private:
    void Initialize(PackType type, const OpenedPack& opened);
    void MakeCardCamera();
    void ReadPicturesAhead();
    void GiveBack();

    void OnTapped() { isBackgroundClicked = true; }
    Routine Play();
    Routine BurstAfterTwist();
    Routine ResizeBadge(bool grows);
    Routine ShowInfo();
    Routine End();

    void DrawCard();
    void ShowNextReward();
    void ShowMoney(std::int64_t gained, bool isGems);
    void ShowPlayer(const PlayerRewardItem& reward);
    void ShowBall(const BallRewardItem& reward);
    void ResetInfo();
    void PlaceInfo(float aside);
    void SetInfoAlpha(float alpha);
    void SetGround(const std::string& picture);

    void RefreshUpgradeOffer();
    void ShowProgress(int collected, int required, bool hasUpgrade);
    void OnUpgradeClicked(EventManager::EventArgs& args);
    void ShowStrengths(const Player& player);
    Routine AnimateUpgrade(Ptr<Player> before, Ptr<Player> after);

    // The pack.
    Ref<NComponent6D> packHolder;
    Ref<Animator> packAnimator;
    Ref<Renderer> packMeshRenderer;
    Ref<Renderer> stripMeshRenderer; // the part that tears off
    Ref<Renderer> cardMeshRenderer;  // shows what the card's camera draws
    Ref<SceneObject> twistParticles;
    Ref<SceneObject> collisionParticles;
    Ref<PackOpeningParticles> packParticles;
    Ref<NComponent> tapToContinueText;
    Ref<NComponent> background;
    // What is told beside the card.
    Ref<NGroup> infoHolder;
    Ref<NComponent> infoHolderBackground;
    Ref<NGroup> coinsAndGemsGroup;
    Ref<NLabel> coinsAndGemsTitle;
    Ref<UILabel> coinsAndGemsAmount;
    Ref<UILabel> coinsAndGemsCollectedAmount;
    Ref<NGroup> playerGroup;
    Ref<UILabel> playerNameLabel;
    Ref<NLabel> playerRarityLabel;
    Ref<UILabel> cardsCollectedAmount;
    Ref<NProgressBar> playerUpgradeProgress;
    Ref<UILabel> playerUpgradeAmount;
    Ref<UILabel> playerLevel;
    Ref<NGroup> playerLevelGroup;
    Ref<NComponent> playerLevelBackground;
    Ref<NGroup> upgradeButton;
    Ref<NComponent> upgradeAvailableLabel;
    Ref<NBaseList> strengths; // in place of the button, with what an upgrade has brought
    Ref<NComponent> newPlayerEffectsHolder;
    Ref<NGroup> cardAmountGroup;
    Ref<NGroup> divisionBonusGroup;

    PackOpeningState state = PackOpeningState::Intro;
    bool isBackgroundClicked = false;
    PopupBackdrop money; // in the header, while a card can be upgraded
    UncountedMoney heldGems; // until their card is drawn
    PackRewards rewards; // still to be shown
    double divisionBonus = 0;
    Ptr<Player> currentlyShownPlayer;
    int shownRewards = 0; // tells a late answer whether its card is still there
    bool isNewPlayerShown = false;
    RoutineHandle rewardInfoAnimation;
    Action onEnd;

    Ref<PackOpeningPlayerRenderer> playerRenderer;
    Ref<PackOpeningBallRenderer> ballRenderer;
    Ref<Camera> fakeCamera;
    Ref<RenderTexture> targetRenderTexture;
    int cardLayerBefore = -1;
    std::optional<float> musicVolumeBefore;

    REFLECT_NESTED_ENUM(PackOpeningState, Intro, Twist, CardDraw, DrewAllCards);
    REFLECTED(PackOpeningPopup);
};
