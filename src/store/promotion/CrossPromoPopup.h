#pragma once

#include "settings/social/CrossPromotionSettings.h"
#include "ui/popups/Popup.h"

class NExternalImage;
class NLabel;

// Another game: its picture, a few words and a button that leads there.
class CrossPromoPopup final : public Popup {
public:
    // As soon as the player is in the menu with nothing else open.
    static void Show(Ptr<CrossPromotion> promotion);
    static void TestCrossPromotionPopup();

protected:
    void OnStart() override;

private:
    struct CrossPromoPopupData;

    static void ShowImpl(const CrossPromoPopupData& data);
    void Initialize(const CrossPromotion& promotion);
    void OnButtonClicked();

    Ref<NGroup> button;
    Ref<NExternalImage> crossPromoImage;
    Ref<NLabel> lblDescription;
    std::string actionUrl;

    REFLECTED(CrossPromoPopup);
};
