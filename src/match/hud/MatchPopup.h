#pragma once

#include "ui/components/GuiUtil.h"
#include "ui/popups/Popup.h"

// A popup over the pitch. While it is open a frozen picture stands in for the match, and the head-up display is hidden.
//
//     Open<SinglePlayerEndPopup>("UITemplates/...", [coins](SinglePlayerEndPopup& popup) { popup.Initialize(coins); });
class MatchPopup : public Popup {
public:
    // Whether one is open or about to be.
    static bool IsAnyOpen() { return openPopups > 0; }

protected:
    template <class T, class Fill>
    static Ref<T> Open(const char* templatePath, Fill fill) {
        const Ref<T> popup = GuiUtil::InstantiatePopup<T>(templatePath, FrozenMatch());
        fill(*popup);
        popup->DisplayPopup();
        return popup;
    }
    static PopupBackdrop FrozenMatch();
    // The match is over: its frozen picture stays until the next scene is there, whichever popups leave.
    static void LeaveMatch();
    // Takes that back, when it isn't over after all.
    static void ReturnToMatch();
    // Shows the player's money above everything until it leaves.
    void ShowPurse();

private:
    inline static int openPopups = 0;
    inline static Ref<NGroup> leftMatch; // its display; none in the next scene
    inline static Ref<Screenshot> leftPicture;

    REFLECTED(MatchPopup);
};
