#pragma once

#include "ui/components/NRoot.h"

class FlyingCurrencyTargetDummy;
class NExternalImage;
class UILabel;
struct CrossPromotion;

// The upper edge of the main menu: the player's money, which leads to the shop, and the settings.
//
// Popups change it while they are open. Each saves the state before it and gives it back as it closes:
//
//     Header::Instance()->SetState(false, true, true, false, depth, false);
//     Header::Instance()->RestoreState();
class Header final : public NRoot {
public:
    struct HeaderState {
        bool CurrenciesVisible = true;
        bool PopScreenshot = false; // the change had put a picture in the header's place
        bool BackgroundVisible = true;
        bool RightPartVisible = true;
        int Depth = 1;
        bool CanOpenShop = true;

        std::string ToString() const;

        REFLECT(HeaderState, CurrenciesVisible, PopScreenshot, BackgroundVisible, RightPartVisible, Depth, CanOpenShop);
    };

    // What its upper buttons open; start-up fills it.
    struct Hooks {
        std::function<void()> showSettings;
        std::function<void(const Ptr<CrossPromotion>&)> showCrossPromotion;
    };
    static Hooks& GetHooks();

    Ref<FlyingCurrencyTargetDummy> FlyingCoinsTarget;
    Ref<FlyingCurrencyTargetDummy> FlyingGemsTarget;

    // None outside the main menu.
    static const Ref<Header>& Instance() { return Live(); }

    void SetState(bool useScreenShot, bool hideBackground, bool hideRightPart, bool hideCurrencies, int depth,
                  bool canOpenShop);
    // Throws when nothing was saved.
    void RestoreState();

    void Initialize();
    void UpdateCurrencies();
    void UpdateCrossPromoVisibility(bool shouldBeVisible);
    void ShowKeys(bool areShown);

protected:
    void OnAwake() override;
    void OnStart() override;
    void HandleDestroy() override;

private:
    static Ref<Header>& Live();
    HeaderState CurrentState(bool popScreenshot) const;
    std::string SceneName() const;
    static void OpenShop(const std::string& list, const std::string& button);

    void OnGemsClicked() { OpenShop("Gems", "addGems"); }
    void OnCoinsClicked() { OpenShop("Coins", "addCoins"); }
    void OnMouseClickBtnSettings();
    void OnCrossPromotionBtnClicked();

    Ref<UILabel> coinsAmount;
    Ref<UILabel> gemsAmount;
    Ref<NGroup> gems;
    Ref<NComponent> gemsButton;
    Ref<NGroup> coins;
    Ref<NComponent> coinsButton;
    Ref<NComponent> btnSettings;
    Ref<NComponent> btnCrossPromo;
    Ref<NExternalImage> crossPromoIcon;
    Ref<NGroup> crossPromoBadge;
    Ref<NComponent> backgroundSprite;
    Ref<NComponent> backgroundStripe;
    std::vector<HeaderState> visibleStack;
    HeaderState initialState;

    REFLECTED(Header);
};

// What stands behind most popups of the menu: a blurred picture in place of all that lies below, the header included.
namespace PopupBackdrop {

void Push(const Ref<NComponent>& target = nullptr);
void Pop();

} // namespace PopupBackdrop
