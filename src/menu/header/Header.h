#pragma once

#include "ui/components/NRoot.h"
#include "ui/popups/PopupBackdrop.h"

class FlyingCurrencyTargetDummy;
class NExternalImage;
class UILabel;
struct CrossPromotion;

// The upper edge of the main menu: the player's money, which leads to the shop, and the settings.
//
// Popups change it while they are open: see MenuBackdrop.h.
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

    // What others make of it. Each change saves the state before it, and lasts until it is restored.
    void ShowNothing() { SetState(false, true, true, true, 0, false); }
    void ShowBlurred() { SetState(true, true, true, true, 0, false); } // by a picture of it
    void ShowMoneyAlone(int depth) { SetState(false, true, true, false, depth, false); }
    void SetState(bool useScreenShot, bool hideBackground, bool hideRightPart, bool hideCurrencies, int depth,
                  bool canOpenShop);
    // Takes the last change back. Throws when there is none.
    void RestoreState();
    // For as long as the value lives. Others may change it meanwhile, and stop in any order. Without a header nothing happens.
    static PopupBackdrop Change(const std::function<void(Header&)>& change);

    void Initialize();
    void UpdateCurrencies();
    void UpdateCrossPromoVisibility(bool shouldBeVisible);
    void ShowKeys(bool areShown);

protected:
    void OnAwake() override;
    void OnStart() override;
    void HandleDestroy() override;

private:
    struct SavedState {
        int change = 0; // its number
        HeaderState state;
        Ref<Screenshot> picture;
    };

    static Ref<Header>& Live();
    HeaderState CurrentState(bool popScreenshot) const;
    std::string SceneName() const;
    void TakeBack(int change);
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
    std::vector<SavedState> visibleStack;
    int changes = 0;
    HeaderState initialState;

    REFLECTED(Header);
};
