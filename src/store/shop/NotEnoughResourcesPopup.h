#pragma once

#include "menu/header/MoneyPopup.h"
#include "records/Currencies.h"
#include "ui/audio/AudioUtil.h"
#include "ui/components/Dimension.h"

class GemsListControl;
class NLocalizedLabel;

// The player lacks coins or gems for what he wanted: says where to get some.
class NotEnoughResourcesPopup final : public MoneyPopup {
public:
    // `onConfirm` when he goes to the shop, `onClose` however it ends. With gems for sale he can buy them there and then.
    static void Show(CurrencyType currencyType, Action onConfirm = nullptr, Action onClose = nullptr, bool showBuyItems = false);

protected:
    void OnClosePressed() override { AudioUtil::PostBackButtonPressed(); }
    void OnCloseClicked() override { AudioUtil::PostBackButtonReleased(); }
    void OnClose() override;

private:
    void Initialize(CurrencyType type, Action confirmed, Action closed, bool showBuyItems);
    void OnGemPaymentEnded() { Close(true); }
    void OnClickBtnShop();
    void OnClickBtnPlaySingle();

    Dimension regularPopupHeight;
    Dimension buyGemsPopupHeight;
    Ref<GemsListControl> gemsControl;
    Ref<NComponent> grpButton;
    Ref<NComponent> grpInformation;
    Ref<NComponent> btnPlaySingle;
    Ref<NComponent> btnShop;
    Ref<NLocalizedLabel> notEnoughCurrencyLabel;
    Ref<NLocalizedLabel> whereToBuyLabel;
    Ref<NLocalizedLabel> titleLabel;
    Ref<NGroup> popupGroup;
    std::vector<Ref<NComponent>> pictures; // by currency
    Action onConfirm;
    Action onClose;
    CurrencyType currencyType = CurrencyType::Coins;

    REFLECTED(NotEnoughResourcesPopup);
};
