#pragma once

#include "online/records/Currencies.h"
#include "ui/components/Dimension.h"
#include "ui/popups/Popup.h"

class NLocalizedLabel;

// The player lacks coins or gems for what he wanted: says where to get some.
class NotEnoughResourcesPopup final : public Popup {
public:
    // `onConfirm` when he goes to the shop, `onClose` however it ends.
    static void Show(CurrencyType currencyType, Action onConfirm = nullptr, Action onClose = nullptr);

    void AnimatePopupClosing(Action callback) override;

protected:
    void OnClosePressed() override {}
    void OnCloseClicked() override {}
    void OnClose() override;

private:
    void Initialize(CurrencyType type, Action confirmed, Action closed);
    void OnClickBtnShop();

    Dimension regularPopupHeight;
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
