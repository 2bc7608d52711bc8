#include "store/shop/NotEnoughResourcesPopup.h"

#include "match/solo/SingleplayerMatchModel.h"
#include "menu/ApplicationTX.h"
#include "menu/scenes/SceneManagerTX.h"
#include "online/feedback/ButtonClick.h"
#include "store/payments/PaidPremiumCurrencyModelTX.h"
#include "store/shop/GemsListControl.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/popups/Toaster.h"

DESCRIBE(NotEnoughResourcesPopup) {
    using Self = NotEnoughResourcesPopup;
    type.Base<MoneyPopup>()
        PRIVATE_FIELDS(Self, regularPopupHeight, buyGemsPopupHeight, gemsControl, grpButton, grpInformation,
                       btnPlaySingle, btnShop, notEnoughCurrencyLabel, whereToBuyLabel, titleLabel, popupGroup,
                       pictures);
}

void NotEnoughResourcesPopup::Show(CurrencyType currencyType, Action onConfirm, Action onClose, bool showBuyItems) {
    Open<NotEnoughResourcesPopup>("UITemplates/Torvane/Popups/NotEnoughResourcesPopup/NotEnoughResourcesPopup",
                                  [&](NotEnoughResourcesPopup& popup) {
                                      popup.Initialize(currencyType, std::move(onConfirm), std::move(onClose), showBuyItems);
                                  });
}

void NotEnoughResourcesPopup::Initialize(CurrencyType type, Action confirmed, Action closed, bool showBuyItems) {
    SafeSubscribe(btnShop, MouseEvents::OnClick, Bind<&NotEnoughResourcesPopup::OnClickBtnShop>(this));
    SafeSubscribe(btnPlaySingle, MouseEvents::OnClick,
                  Bind<&NotEnoughResourcesPopup::OnClickBtnPlaySingle>(this));
    const std::string keys = type == CurrencyType::Coins ? "notEnoughResourcesPopup_coins_" : "notEnoughResourcesPopup_gems_";
    titleLabel->SetKeyTemplate(keys + "title");
    notEnoughCurrencyLabel->SetKeyTemplate(keys + "labelMessage");
    whereToBuyLabel->SetKeyTemplate(keys + "labelDescriptionShop");
    for (std::size_t i = 0; i < pictures.size(); ++i)
        pictures[i]->SetVisible(i == std::size_t(type));
    if (type == CurrencyType::Gems)
        btnPlaySingle->SetVisibleEnabledAndIncludeInLayout(false);
    btnPlaySingle->Parent()->ForceResize();
    // Without prices there is only the way to the shop, and in a match not even that.
    const bool sellsGems = showBuyItems && type == CurrencyType::Gems &&
                           !Kavrin::Payments::PaidPremiumCurrencyModel::Instance().InAppPurchases().empty();
    const bool hasWay(ApplicationTX::Navigation());
    const float height = (sellsGems ? buyGemsPopupHeight : regularPopupHeight).ActualValue();
    popupGroup->SetHeight(sellsGems || hasWay ? height : height - grpButton->Height());
    gemsControl->SetVisibleEnabledAndIncludeInLayout(sellsGems);
    grpButton->SetVisibleEnabledAndIncludeInLayout(!sellsGems && hasWay);
    grpInformation->SetVisibleEnabledAndIncludeInLayout(!sellsGems);
    if (sellsGems) {
        gemsControl->Initialize(false, "notEnoughResourcesPopup");
        for (const EventType end : {GemsListControl::PaymentSuccess, GemsListControl::PaymentFailed})
            SafeSubscribe(gemsControl, end, Bind<&NotEnoughResourcesPopup::OnGemPaymentEnded>(this));
    }
    popupGroup->Parent()->ForceResize();
    onConfirm = std::move(confirmed);
    onClose = std::move(closed);
    currencyType = type;
}

void NotEnoughResourcesPopup::OnClickBtnShop() {
    if (onConfirm)
        onConfirm();
    Close();
    ApplicationTX::Navigation()->Open(BaseScreen::Type::Shop,
                                      {{"FocusOnList", Value::Of(std::string(currencyType == CurrencyType::Gems ? "Gems" : "Coins"))}});
    TellButtonClick("notEnoughResourcesPopup", "shop");
}

// The popup is gone when the answer comes.
void NotEnoughResourcesPopup::OnClickBtnPlaySingle() {
    Close();
    ApplicationTX::Navigation()->Open(BaseScreen::Type::Home);
    SingleplayerMatchModel::Instance().PlaySingle([](bool hasStarted) {
        if (hasStarted)
            Kavrin::Torvane::SceneManagerTX::OpenBattleScene();
        else
            Toaster::ToastLocalized("Single_Match_Start_Failed_Toast");
    });
    TellButtonClick("notEnoughResourcesPopup", "playSingle");
}

void NotEnoughResourcesPopup::OnClose() {
    MoneyPopup::OnClose();
    if (onClose)
        onClose();
}
