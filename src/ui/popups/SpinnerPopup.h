#pragma once

#include "ui/popups/Popup.h"

// Covers the whole screen while the game waits for an answer. Only code takes it away.
class SpinnerPopup final : public Popup {
public:
    static Ref<SpinnerPopup> Show();
    // The one that came last.
    static void Hide();
    // All of them.
    static void InitializeState();

    void PerformDefaultAction() override {}
    void AnimatePopupOpening(const Ref<NComponent>& originComponent, Action callback) override;

private:
    static std::vector<Ref<SpinnerPopup>>& Stack();

    Ref<NComponent> disabler;

    REFLECTED(SpinnerPopup);
};
