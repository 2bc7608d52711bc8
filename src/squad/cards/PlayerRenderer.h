#pragma once

#include "squad/cards/Player.h"
#include "ui/components/NRendererOf.h"

class NExternalImage;
class NLabel;
class UILabel;
class UISprite;
class UITexture;
class UpgradeProgressControl;

struct PlayerRendererData;

// A footballer's card. Its content is drawn for a card of 268 x 400 and follows the card's size. What a template lacks isn't
// shown: each place has a variant with what it needs.
class PlayerRenderer final : public NRendererOf<Ptr<PlayerRendererData>> {
public:
    // Where it is shown.
    enum class State { SquadSelected = 0, SquadRegular = 1, Popup = 2, Match = 3 };
    using RendererData = PlayerRendererData;

    // Rises from the card to the screen that opens the player's popup.
    inline static const EventType OpenPlayerPopup =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("OpenPlayerPopup");
    // The arrows of all cards that can be upgraded; the squad's screen moves them.
    static std::vector<Ref<UISprite>>& UpgradeIconsForAnimation();

    // None on an empty card.
    Ptr<::Player> Player() const;
    // In a match. Filled anew only when somebody else shoots.
    void ShowShooter(const Ptr<::Player>& shooter);
    // Covers the card and uncovers it clockwise, in so many seconds.
    void AnimateRadialFill(float duration);

    void Select() override { Refresh(); }
    void Deselect() override { Refresh(); }

protected:
    void OnStart() override;
    void HandleDestroy() override;
    void SizeChanged() override;
    void DataChanged(const Ptr<PlayerRendererData>* item) override;

private:
    void ShowOnPitch(const ::Player& player);
    void ShowInList(const ::Player& player);
    void ShowInPopup(const ::Player& player);
    void ShowProgress(const ::Player& player);
    void ShowPosition(const ::Player& player);
    void ShowLock(const ::Player& player);
    void RegisterArrow(bool canUpgrade);
    bool IsIn(State state) const;
    void OnClicked();
    void OnInfoClicked();
    Routine RadialFill(float duration);

    Ref<NGroup> upgradeProgressGroup;
    Ref<UILabel> lblName;
    Ref<UILabel> lblUnlockArenaLevel;
    Ref<UILabel> lblOvr;
    Ref<UISprite> ovrBackground;
    Ref<UILabel> lblLevel;
    Ref<UILabel> lblPosition;
    Ref<NExternalImage> playerImage;
    Ref<UITexture> backgroundImg;
    Ref<UISprite> border;
    Ref<UISprite> upgradeIcon;
    Ref<UISprite> radialFillOverlay;
    Ref<UISprite> btnInfoSprite;
    Ref<UISprite> positionBackground;
    Ref<NComponent> lockedComponent;
    Ref<NComponent> btnInfo;
    Ref<NComponent> positionComponent;
    Ref<NLabel> lblButton;
    Ref<NGroup> selectedLabelGroup;
    Ref<UpgradeProgressControl> upgradeControl;
    RoutineHandle countdown;

    REFLECT_NESTED_ENUM(State, SquadSelected, SquadRegular, Popup, Match);
    REFLECTED(PlayerRenderer);
};

struct PlayerRendererData {
    PlayerRenderer::State State{};
    Ptr<::Player> Player;
};
