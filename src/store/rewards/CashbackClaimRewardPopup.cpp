#include "store/rewards/CashbackClaimRewardPopup.h"

#include "engine/debug/Commands.h"
#include "menu/header/FlyingCurrencyTargets.h"
#include "menu/header/Header.h"
#include "online/feedback/ButtonClick.h"
#include "store/rewards/CashbackModel.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/popups/Toaster.h"
#include "ui/render/images/UITexture.h"
#include "ui/render/text/UILabel.h"

DESCRIBE(CashbackClaimRewardPopup) {
    type.Base<MoneyPopup>()
        PRIVATE_FIELDS(CashbackClaimRewardPopup, contentGroup, btnClaim, lblBtnClaim, lblDescription, lblAmount,
                       lblAmountBackground, gemsTexture, coach);
    type MEMBER_COMMANDS(CashbackClaimRewardPopup, ShowTest);
}

bool CashbackClaimRewardPopup::CashBackClaimRewardPopupData::IsValid() const { return CashbackModel::Instance().HasEvent(); }

void CashbackClaimRewardPopup::Show(std::int64_t gemsAmount) {
    if (const auto& controller = PopupController::Instance())
        controller->ShowPopup(MakePtr<CashBackClaimRewardPopupData>(gemsAmount));
}

void CashbackClaimRewardPopup::ShowImpl(const CashBackClaimRewardPopupData& data) {
    Open<CashbackClaimRewardPopup>("UITemplates/Torvane/Popups/CashBackClaimRewardPopup/CashBackClaimRewardPopup",
                                   [&](CashbackClaimRewardPopup& popup) { popup.Initialize(data); });
}

void CashbackClaimRewardPopup::Initialize(const CashBackClaimRewardPopupData& data) {
    const bool hasReward = data.GemsAmount > 0;
    contentGroup->SetHeight(Dimension(hasReward ? 704 : 630, 0).ActualValue());
    gemsTexture->GetComponent<NComponent>()->SetVisibleAndEnabled(hasReward);
    coach->SetVisible(!hasReward);
    lblAmountBackground->SetVisibleEnabledAndIncludeInLayout(hasReward);
    lblAmount->SetText(hasReward ? std::to_string(data.GemsAmount) + " {g}" : "");
    lblDescription->SetKeyTemplate(hasReward ? "cashbackRewardPopup_reward_description" : "cashbackRewardPopup_no_reward_description");
    lblBtnClaim->SetKeyTemplate(hasReward ? "cashbackRewardPopup_collect_button" : "cashbackRewardPopup_no_reward_button");
    lblDescription->SetHeight(Dimension(hasReward ? 80 : 150, 0).ActualValue()); // alone in its frame
    contentGroup->Parent()->ForceResize();
    SafeSubscribe(btnClaim, MouseEvents::OnClick, Bind<&CashbackClaimRewardPopup::OnClickBtnClaim>(this));
}

void CashbackClaimRewardPopup::OnClickBtnClaim() {
    TellButtonClick("cashBackPopup", "claim");
    btnClaim->NComponent::SetEnabled(false); // once
    CashbackModel::Instance().ClaimReward(Bind(this, [this](const Ptr<CashbackEvent>& claimed) {
        if (!claimed) // it opens again with the next start
            Toaster::ToastLocalized("linking_error_server_error");
        const Ref<Header>& header = Header::Instance();
        if (!claimed || claimed->currentRewardInGems <= 0 || !header)
            return Close(true);
        FlyingCurrency::ThrowGems(btnClaim->PivotPosition(0.5f, 0.5f), header->FlyingGemsTarget, claimed->currentRewardInGems,
                                  Bind(this, [this] { Close(true); }));
    }));
}

void CashbackClaimRewardPopup::OnCloseClicked() {
    TellButtonClick("cashBackPopup", "close");
    MoneyPopup::OnCloseClicked();
}
