#include "match/solo/SinglePlayerEndPopup.h"

#include "content/pictures/TextureProviderTX.h"
#include "core/text/NumbersUtil.h"
#include "match/solo/SingleplayerMatchModel.h"
#include "menu/header/FlyingCurrencyTargets.h"
#include "menu/header/Header.h"
#include "online/feedback/ButtonClick.h"
#include "ui/controls/NLabel.h"
#include "ui/effects/FlyingCurrency.h"
#include "ui/input/MouseEvents.h"
#include "ui/render/images/UITexture.h"
#include "ui/render/text/UILabel.h"

DESCRIBE(SinglePlayerEndPopup) {
    type.Base<MatchPopup>()
        PRIVATE_FIELDS(SinglePlayerEndPopup, lblScore, recordTag, lblAmount, btnClaimButton, coinsImage,
                       lblButtonClaim);
}

void SinglePlayerEndPopup::Show(std::int64_t coins) {
    Open<SinglePlayerEndPopup>("UITemplates/Torvane/Popups/MatchPopups/SinglePlayerEndPopup",
                               [coins](SinglePlayerEndPopup& popup) { popup.Initialize(coins); })
        ->ShowPurse();
    LeaveMatch();
}

void SinglePlayerEndPopup::Initialize(std::int64_t amount) {
    const SingleplayerMatchModel& match = SingleplayerMatchModel::Instance();
    lblScore->SetText(Kavrin::Util::BaseLib::NumbersUtil::NumberToStringWithSeparators(match.Score(), ','));
    recordTag->SetVisible(match.IsRecord());
    coinsEarned = amount;
    lblAmount->SetText(std::to_string(amount) + "{c}");
    lblButtonClaim->SetKeyTemplate(amount <= 0 ? "leagueRewardPopup_btnContinue" : "singleMatchReward_btnClaim");
    coinsImage->SetMainTexture(TextureProviderTX::GetCoinsPackageImageUrl("coins_4"));
    coinsImage->SetGrayOut(amount <= 0 ? 1 : 0);
    SafeSubscribe(btnClaimButton, MouseEvents::OnClick,
                  Bind<&SinglePlayerEndPopup::OnMouseClickBtnClaim>(this));
}

void SinglePlayerEndPopup::OnMouseClickBtnClaim() {
    btnClaimButton->NComponent::SetEnabled(false);
    TellButtonClick("matchSingle", "claimSinglePlayerCoins");
    if (coinsEarned <= 0) {
        Finish();
        return;
    }
    // The purse doesn't wait for them: it holds them only once the match is closed.
    if (Header::Instance())
        FlyingCurrency::Throw("coin_icon", lblAmount->GetComponent<NComponent>()->PivotPosition(0.5f, 0.5f),
                              Header::Instance()->FlyingCoinsTarget, int(coinsEarned), "", "", nullptr, false);
    InvokeAfterSeconds(1, Bind<&SinglePlayerEndPopup::Finish>(this));
}

void SinglePlayerEndPopup::Finish() {
    SingleplayerMatchModel::Instance().FinishSinglePlayer();
    Close(true);
}
