#include "home/rating/RateThisAppPopup.h"

#include "engine/debug/Commands.h"
#include "menu/header/MenuBackdrop.h"
#include "online/feedback/ButtonClick.h"
#include "ui/components/GuiUtil.h"
#include "ui/input/MouseEvents.h"

static constexpr const char* ScreenName = "rateThisAppPopup";

DESCRIBE(RateThisAppPopup) {
    type.Base<Popup>().PrivateField("btnRateNow", &RateThisAppPopup::btnRateNow);
    type COMMANDS(RateThisAppPopup, ShowSample);
}

void RateThisAppPopup::Show(Action onRateClick) {
    if (const auto& controller = PopupController::Instance())
        controller->ShowPopup(MakePtr<RateThisAppPopupData>(std::move(onRateClick)));
}

void RateThisAppPopup::ShowImpl(const RateThisAppPopupData& data) {
    const auto popup = GuiUtil::InstantiatePopup<RateThisAppPopup>(
        "UITemplates/Torvane/Popups/RateThisAppPopup/RateThisAppPopup", MenuBackdrop::Blurred());
    popup->onRateClickCallback = data.OnRateClickCallback;
    popup->Initialize();
    popup->DisplayPopup();
}

void RateThisAppPopup::Initialize() {
    SafeSubscribe(btnRateNow, MouseEvents::OnClick, Bind<&RateThisAppPopup::OnMouseClickBtnRate>(this));
}

void RateThisAppPopup::OnMouseClickBtnRate() {
    if (onRateClickCallback)
        onRateClickCallback();
    TellButtonClick(ScreenName, "rateNow");
    Close(true);
}

void RateThisAppPopup::OnClosePressed() {
    TellButtonClick(ScreenName, "noThanks");
    Close(true);
}
