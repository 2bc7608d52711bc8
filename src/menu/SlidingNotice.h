#pragma once

#include "ui/popups/Popup.h"

// A word that slides in at the right edge of the screen.
class SlidingNotice : public Popup {
protected:
    // From 0, outside the screen, to 1.
    void Place(float way);
    Routine SlideIn();
    // Closes itself after so many seconds.
    Routine ComeAndGo(float seconds);

    Ref<NGroup> content;

    REFLECTED(SlidingNotice);
};
