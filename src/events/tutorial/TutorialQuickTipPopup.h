#pragma once

#include "ui/popups/Popup.h"

class Texture;
class UITexture;

// A picture that says it all. Only its own key closes it.
class TutorialQuickTipPopup final : public Popup {
public:
    static Ref<TutorialQuickTipPopup> Show(const Ref<Texture>& texture, const Callback<void()>& closeHandler);

    void PerformDefaultAction() override {}

protected:
    void OnClose() override;

private:
    Callback<void()> onCloseHandler;
    Ref<UITexture> quickTipTexture;

    REFLECTED(TutorialQuickTipPopup);
};
