#pragma once

#include "ui/components/GuiUtil.h"
#include "ui/popups/Popup.h"

class Screenshot;

// A popup of the menu before a blurred picture of what was there, with the player's money above both. It gives all of it back
// however it leaves.
//
//     Open<BallInfoPopup>("UITemplates/...", [&](BallInfoPopup& popup) { popup.Initialize(ball); });
class MoneyPopup : public Popup {
public:
    void AnimatePopupClosing(Action callback) override;

protected:
    template <class T, class Fill>
    static Ref<T> Open(const std::string& templatePath, Fill fill) {
        const Ref<Screenshot> picture = TakePicture();
        const Ref<T> popup = GuiUtil::InstantiatePopup<T>(templatePath);
        popup->backdrop = picture;
        popup->isOnStage = true;
        fill(*popup);
        popup->DisplayPopup();
        popup->ShowMoney();
        return popup;
    }
    void OnClosePressed() override;
    void HandleDestroy() override;

private:
    static Ref<Screenshot> TakePicture();
    void ShowMoney();
    void GiveBack();

    Ref<Screenshot> backdrop;
    bool isOnStage = false;
    bool showsMoney = false;

    REFLECTED(MoneyPopup);
};
