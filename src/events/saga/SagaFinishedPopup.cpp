#include "events/saga/SagaFinishedPopup.h"

#include "core/text/NumbersUtil.h"
#include "engine/debug/Commands.h"
#include "events/EventsModel.h"
#include "menu/header/FlyingCurrencyTargets.h"
#include "menu/header/Header.h"
#include "online/feedback/ButtonClick.h"
#include "platform/render/ParticleSystem.h"
#include "settings/localization/NLocalization.h"
#include "ui/components/NComponent6D.h"
#include "ui/effects/FlyingCurrency.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/popups/Toaster.h"

DESCRIBE(SagaFinishedPopup) {
    type.Base<SagaPopup>()
        PRIVATE_FIELDS(SagaFinishedPopup, contentWhenYouWin, contentWhenYouLose, reward, eventWinners,
                       eventWinnersWhenYouLose, description, confetti, cashOutButton, continueButton);
    type MEMBER_COMMANDS(SagaFinishedPopup, ShowTest);
}

Ref<SagaFinishedPopup> SagaFinishedPopup::ShowImpl(const SagaFinishedPopupData& data) {
    const auto popup = Open<SagaFinishedPopup>("SagaFinishedPopup", data.Event, PopupBackdrop::Blurred());
    popup->TakeBackdrop(MenuBackdrop::MoneyAbove(*popup)); // the prize flies there
    return popup;
}

void SagaFinishedPopup::ShowTest(bool hasWon) {
    const std::int64_t now = EventInfo::Now();
    const auto event = MakePtr<EventInfo>(
        EventInfo{.typeId = ::EventType::Saga, .endTimestamp = now, .claimTimestamp = now + 1'323'000, .eventId = "2"});
    ShowImpl(SagaFinishedPopupData(event))->OnSagaEventArrived(Sample(event, hasWon ? 10 : 4));
}

void SagaFinishedPopup::OnStart() {
    SagaPopup::OnStart();
    for (const Ref<NGroup>& button : {cashOutButton, continueButton})
        SafeSubscribe(button, MouseEvents::OnClick, Bind<&SagaFinishedPopup::OnClaimRewardButtonClicked>(this));
}

void SagaFinishedPopup::ShowSaga(const SagaEventWrapper& saga) {
    const bool hasWon = saga.HasWonReward();
    contentWhenYouWin->SetVisibleAndEnabled(hasWon);
    contentWhenYouLose->SetVisibleAndEnabled(!hasWon);
    if (hasWon && !confetti->HasContent())
        if (const Ref<ParticleSystem> particles = confetti->InstantiateTemplate<ParticleSystem>("UITemplates/WinnerVfx"))
            particles->Settings().force.x = 0; // to both sides
    if (!hasWon) {
        // The card alone stands in the middle, with the close key at its corner.
        NLayoutSettings& card = *stuffToHideWhileWaitingForResponse->LayoutSettings();
        card.TopOffset.SetAbsoluteDimension({-150, 0});
        card.BottomOffset.SetAbsoluteDimension({150, 0});
        NLayoutSettings& corner = *CloseButton()->LayoutSettings();
        corner.RightOffset.SetInactive();
        corner.CenterHorizontalOffset.SetAbsoluteDimension({352, 0});
        corner.CenterVerticalOffset.SetAbsoluteDimension({-430, 0});
        CloseButton()->Parent()->ForceResize();
    }
    const std::string winners = Kavrin::Util::BaseLib::NumbersUtil::NumberToStringWithSeparators(saga.UsersCompletedCount(), ',');
    const std::string key = "event" + Event->TypeName() + "_cash_out_";
    TitleLabel()->SetKeyTemplate(key + "popup_title");
    description->SetLocalizationMethod([=] {
        return hasWon ? NLocalization::Get(key + "win_message", {winners}) : NLocalization::Get(key + "lose_message");
    });
    reward->Label()->SetText(GemsText("eventSaga_cash_out_reward_value", saga.UserReward()));
    // Nobody knows them without a result.
    const std::string known = saga.SagaEvent.finishedState ? winners : "-";
    if (eventWinners) // the message names them, too
        eventWinners->Label()->SetText(known);
    eventWinnersWhenYouLose->Label()->SetText(known);
}

void SagaFinishedPopup::OnClaimRewardButtonClicked() {
    PlayButtonClick();
    cashOutButton->NComponent::SetEnabled(false);
    continueButton->NComponent::SetEnabled(false);
    sagaEventWrapper->SendEventFinishedInfo(sagaEventWrapper->UserReward(), Bind<&SagaFinishedPopup::OnAnswered>(this));
}

void SagaFinishedPopup::OnAnswered(bool isPaid) {
    const std::int64_t gems = sagaEventWrapper->UserReward();
    if (!isPaid && gems > 0) {
        Toaster::ToastLocalized("linking_error_server_error");
        if (!Event->IsFinished()) // he can try again
            return cashOutButton->NComponent::SetEnabled(true);
    }
    if (isPaid && gems > 0 && Header::Instance())
        FlyingCurrency::ThrowGems(reward->PivotPosition(0.5f, 0.5f), Header::Instance()->FlyingGemsTarget, gems);
    EventsModel::Instance().EventClaimed(*Event);
    Close(true);
}
