#pragma once

#include "ui/components/GuiUtil.h"
#include "ui/popups/Popup.h"

class Screenshot;

// A popup over the pitch. While it is open a frozen picture stands in for the match, and the head-up display is hidden. It gives
// both back however it leaves.
//
//     Open<SinglePlayerEndPopup>("UITemplates/...", [coins](SinglePlayerEndPopup& popup) { popup.Initialize(coins); });
class MatchPopup : public Popup {
public:
    void AnimatePopupClosing(Action callback) override;
    // Whether one is open or about to be.
    static bool IsAnyOpen() { return openPopups > 0; }

protected:
    template <class T, class Fill>
    static Ref<T> Open(const char* templatePath, Fill fill) {
        const Ref<T> popup = GuiUtil::InstantiatePopup<T>(templatePath);
        popup->TakeStage();
        fill(*popup);
        popup->DisplayPopup();
        return popup;
    }
    // Shows the player's money above everything until it leaves.
    void ShowPurse();
    void HandleDestroy() override;

private:
    void TakeStage();
    void LeaveStage();

    inline static int openPopups = 0;
    bool isOnStage = false;
    bool hasPurse = false;
    Ref<Screenshot> backdrop;

    REFLECTED(MatchPopup);
};
