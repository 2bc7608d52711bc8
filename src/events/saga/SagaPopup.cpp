#include "events/saga/SagaPopup.h"

#include "core/text/NumbersUtil.h"
#include "engine/timers/Ticker.h"
#include "login/networks/InviteFriends.h"
#include "online/feedback/ButtonClick.h"
#include "settings/localization/NLocalization.h"
#include "settings/localization/TimeUtilsZu.h"
#include "ui/controls/SpinnerTX.h"
#include "ui/popups/Toaster.h"

namespace NumbersUtil = Kavrin::Util::BaseLib::NumbersUtil;
using Kavrin::Util::EngineLib::Ticker;

DESCRIBE(SagaPopup) {
    type.Base<Popup>()
        PRIVATE_FIELDS(SagaPopup, content, stuffToHideWhileWaitingForResponse, timerLabel, timerGroup);
}

void SagaPopup::Initialize(const Ptr<EventInfo>& event) {
    Event = event;
    UpdateView();
    SafeSubscribe(&Ticker::Instance(), Ticker::TickEvent, Bind<&SagaPopup::UpdateTime>(this));
    SagaEventModel::Instance().GetSagaEvent(event, Bind(this, [this](const Ptr<SagaEventWrapper>& saga) {
        if (saga)
            return OnSagaEventArrived(saga);
        Toaster::ToastLocalized("helpshift_toast_actionFailed");
        Close(true);
    }));
}

Ptr<SagaEventWrapper> SagaPopup::Sample(const Ptr<EventInfo>& event, int passed) {
    SagaEventMessage saga{.lives = 7, .prizePool = 20000, .numberOfLivesReferralGives = 3};
    saga.prices = {{"saga_lives_3", 3}, {"saga_lives_10", 10}};
    constexpr int Stages = 10;
    for (int id = 1; id <= Stages; ++id)
        saga.progressState.stages.push_back({.id = id, .completed = id <= passed, .usersCompleted = 2000 - 176 * id});
    if (event->CurrentPhase() == EventPhase::Finished)
        saga.finishedState = {.usersCompleted = 227, .userReward = passed < Stages ? 0 : 88};
    return MakePtr<SagaEventWrapper>(event, saga);
}

void SagaPopup::OnSagaEventArrived(const Ptr<SagaEventWrapper>& saga) {
    sagaEventWrapper = saga;
    UpdateView();
}

void SagaPopup::UpdateView() {
    stuffToHideWhileWaitingForResponse->SetVisibleAndEnabled(bool(sagaEventWrapper));
    if (!sagaEventWrapper) {
        if (!inPlaceSpinner)
            inPlaceSpinner = SpinnerTXExtensions::AddInPlaceSpinner(content, SpinnerType::Dark);
        inPlaceSpinner->ShowSpinner();
        return;
    }
    if (inPlaceSpinner)
        inPlaceSpinner->HideSpinner();
    ShowSaga(*sagaEventWrapper);
    UpdateTime();
}

void SagaPopup::UpdateTime() {
    const std::int64_t left = CountdownEnd().value_or(0) - EventInfo::Now();
    if (left < 0) {
        timerGroup->SetVisibleEnabledAndIncludeInLayout(false);
        return;
    }
    timerLabel->Label()->SetText(TimeUtilsZu::GetRemainingTimeWithSpaces(TimeSpan::FromMilliseconds(double(left))));
    timerLabel->Label()->ProcessTextImmediately();
    timerGroup->ForceResize();
}

void SagaPopup::OnClosePressed() { PlayButtonClick(); }

// --- Words ---

std::string SagaPopup::LivesText(int lives) { return "[46FFDA]x[-][b]" + std::to_string(lives) + "[/b]"; }

std::string SagaPopup::GemsText(const char* key, std::int64_t gems) {
    return NLocalization::Get(key, {NumbersUtil::NumberToStringWithSeparators(gems, ',')});
}

std::string SagaPopup::TitleKey(const EventInfo& event) {
    return "event" + event.TypeName() + "_" + event.eventId + "_popup_title";
}

void SagaPopup::InviteFriends(const char* screen) {
    TellButtonClick(screen, "inviteButton");
    ::InviteFriends();
}
