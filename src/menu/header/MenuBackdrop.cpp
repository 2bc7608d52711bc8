#include "menu/header/MenuBackdrop.h"

#include "menu/header/Header.h"
#include "ui/components/GuiUtil.h"
#include "ui/popups/Popup.h"
#include "ui/popups/Screenshot.h"

// The header first: so all of it is blurred once.
PopupBackdrop MenuBackdrop::Blurred(const Ref<NComponent>& target) {
    const Ref<NComponent> below = target ? target : ScreenshotUtil::DefaultScreenshotTarget();
    PopupBackdrop backdrop = Header::Change([](Header& header) { header.ShowBlurred(); });
    backdrop.Add(PopupBackdrop::Blurred(below));
    return backdrop;
}

PopupBackdrop MenuBackdrop::WithoutHeader() {
    PopupBackdrop backdrop = PopupBackdrop::Blurred();
    backdrop.Add(Header::Change([](Header& header) { header.ShowNothing(); }));
    return backdrop;
}

PopupBackdrop MenuBackdrop::MoneyAbove(const Popup& popup) {
    return Header::Change([depth = GuiUtil::FindMaxPanelDepth(*popup.MyComponent()) + 1](Header& header) {
        header.ShowMoneyAlone(depth);
    });
}
