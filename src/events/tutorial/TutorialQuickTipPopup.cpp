#include "events/tutorial/TutorialQuickTipPopup.h"

#include "ui/components/GuiUtil.h"
#include "ui/render/images/UITexture.h"

DESCRIBE(TutorialQuickTipPopup) {
    type.Base<Popup>().PrivateField("quickTipTexture", &TutorialQuickTipPopup::quickTipTexture);
}

Ref<TutorialQuickTipPopup> TutorialQuickTipPopup::Show(const Ref<Texture>& texture, const Callback<void()>& closeHandler) {
    const auto popup = GuiUtil::InstantiatePopup<TutorialQuickTipPopup>("UITemplates/Popups/Tutorial/TutorialQuickTipPopup");
    popup->quickTipTexture->SetMainTexture(texture);
    popup->onCloseHandler = closeHandler;
    popup->DisplayPopup();
    return popup;
}

void TutorialQuickTipPopup::OnClose() {
    Popup::OnClose();
    if (onCloseHandler)
        onCloseHandler();
}
