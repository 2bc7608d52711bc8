#pragma once

#include "menu/header/MoneyPopup.h"
#include "ui/popups/PopupController.h"

class NLabel;
class UILabel;
class UITexture;

// The cashback is over: its gems.
class CashbackClaimRewardPopup final : public MoneyPopup {
public:
    struct CashBackClaimRewardPopupData final : PopupController::PopupData {
        explicit CashBackClaimRewardPopupData(std::int64_t gems) : GemsAmount(gems) {}

        std::int64_t GemsAmount;

        void Show() override { ShowImpl(*this); }
        // It may have been queued twice, and claimed since.
        bool IsValid() const override;
    };

    // When its turn comes.
    static void Show(std::int64_t gemsAmount);
    static void ShowImpl(const CashBackClaimRewardPopupData& data);
    static void ShowTest(int gemsAmount) { ShowImpl(CashBackClaimRewardPopupData(gemsAmount)); }

    void PerformDefaultAction() override {}

protected:
    void OnCloseClicked() override;

private:
    void Initialize(const CashBackClaimRewardPopupData& data);
    void OnClickBtnClaim();

    Ref<NGroup> contentGroup;
    Ref<NGroup> btnClaim;
    Ref<NLabel> lblBtnClaim;
    Ref<NLabel> lblDescription;
    Ref<UILabel> lblAmount;
    Ref<NComponent> lblAmountBackground;
    Ref<UITexture> gemsTexture;
    Ref<NComponent> coach;

    REFLECTED(CashbackClaimRewardPopup);
};
