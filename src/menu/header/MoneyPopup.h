#pragma once

#include "ui/components/GuiUtil.h"
#include "ui/popups/Popup.h"

// A popup of the menu before a blurred picture of what was there, with the player's money above both.
//
//     Open<BallInfoPopup>("UITemplates/...", [&](BallInfoPopup& popup) { popup.Initialize(ball); });
class MoneyPopup : public Popup {
public:
    void AnimatePopupClosing(Action callback) override;

protected:
    template <class T, class Fill>
    static Ref<T> Open(const std::string& templatePath, Fill fill) {
        const Ref<T> popup = GuiUtil::InstantiatePopup<T>(templatePath, PopupBackdrop::Blurred());
        fill(*popup);
        popup->DisplayPopup();
        return popup;
    }
    void OnPopupDepthsAssigned() override;
    void OnClosePressed() override;

    REFLECTED(MoneyPopup);
};
