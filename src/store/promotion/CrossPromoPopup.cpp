#include "store/promotion/CrossPromoPopup.h"

#include "core/text/StringExtensions.h"
#include "engine/debug/Commands.h"
#include "menu/header/MenuBackdrop.h"
#include "platform/device/Browser.h"
#include "ui/components/GuiUtil.h"
#include "ui/controls/NExternalImage.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/AutofitUtil.h"
#include "ui/popups/PopupController.h"

DESCRIBE(CrossPromoPopup) {
    type.Base<Popup>()
        PRIVATE_FIELDS(CrossPromoPopup, button, crossPromoImage, lblDescription);
    type COMMANDS(CrossPromoPopup, TestCrossPromotionPopup);
}

struct CrossPromoPopup::CrossPromoPopupData : PopupController::PopupData {
    explicit CrossPromoPopupData(Ptr<CrossPromotion> promotion) : Promotion(std::move(promotion)) {}

    void Show() override { ShowImpl(*this); }
    bool IsValid() const override { return true; }

    Ptr<CrossPromotion> Promotion;
};

void CrossPromoPopup::Show(Ptr<CrossPromotion> promotion) {
    PopupController::Instance()->ShowPopup(MakePtr<CrossPromoPopupData>(std::move(promotion)));
}

void CrossPromoPopup::ShowImpl(const CrossPromoPopupData& data) {
    const auto popup = GuiUtil::InstantiatePopup<CrossPromoPopup>(
        "UITemplates/Torvane/Popups/CrossPromoPopup/CrossPromoPopup", MenuBackdrop::Blurred());
    popup->Initialize(*data.Promotion);
    popup->DisplayPopup();
}

void CrossPromoPopup::TestCrossPromotionPopup() {
    ShowImpl(CrossPromoPopupData(MakePtr<CrossPromotion>(
        CrossPromotion{.ActionUrl = "https://example.com", .ActionButtonKey = "cross_promo_button", .DescriptionKey = "cross_promo_description"})));
}

void CrossPromoPopup::Initialize(const CrossPromotion& promotion) {
    promotion.MarkAsSeen();
    lblDescription->SetVisibleEnabledAndIncludeInLayout(
        !Kavrin::Util::BaseLib::StringExtensions::IsNullOrWhiteSpace(promotion.DescriptionKey));
    lblDescription->SetKeyTemplate(promotion.DescriptionKey);
    AutofitUtil::FitToVerticalLayout(lblDescription->Parent());
    crossPromoImage->SetImageUrl(promotion.ImageUrl);
    button->MainLabel()->SetKeyTemplate(promotion.ActionButtonKey);
    button->Parent()->ForceResize();
    actionUrl = promotion.ActionUrl;
}

void CrossPromoPopup::OnStart() {
    Popup::OnStart();
    SafeSubscribe(button, MouseEvents::OnClick, Bind<&CrossPromoPopup::OnButtonClicked>(this));
}

void CrossPromoPopup::OnButtonClicked() {
    OpenAddress(actionUrl);
    Close(true);
}
