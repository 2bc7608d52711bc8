#include "events/saga/SagaAnnouncementPopup.h"

#include "engine/debug/Commands.h"
#include "settings/localization/NLocalization.h"
#include "ui/input/MouseEvents.h"

DESCRIBE(SagaAnnouncementPopup) {
    type.Base<SagaPopup>()
        PRIVATE_FIELDS(SagaAnnouncementPopup, titleLabel, descriptionLabel, prizeLabel, inviteButton, amountOfLives);
    type MEMBER_COMMANDS(SagaAnnouncementPopup, ShowTest);
}

Ref<SagaAnnouncementPopup> SagaAnnouncementPopup::ShowImpl(const SagaAnnouncementPopupData& data) {
    return Open<SagaAnnouncementPopup>("SagaAnnouncementPopup", data.Event);
}

void SagaAnnouncementPopup::ShowTest() {
    const std::int64_t start = EventInfo::Now() + 89'000;
    const auto event = MakePtr<EventInfo>(
        EventInfo{.typeId = ::EventType::Saga, .startTimestamp = start, .endTimestamp = start + 89'000, .eventId = "2"});
    ShowImpl(SagaAnnouncementPopupData(event))->OnSagaEventArrived(Sample(event, 0));
}

void SagaAnnouncementPopup::OnStart() {
    SagaPopup::OnStart();
    SafeSubscribe(inviteButton, MouseEvents::OnClick,
                  Bind<&SagaAnnouncementPopup::OnInviteButtonClicked>(this));
}

void SagaAnnouncementPopup::ShowSaga(const SagaEventWrapper& saga) {
    titleLabel->SetKeyTemplate(TitleKey(*Event));
    const std::string key = "event" + Event->TypeName() + "_" + Event->eventId + "_popup_description";
    descriptionLabel->SetLocalizationMethod(
        [key, lives = std::to_string(saga.NumberOfLivesReferralGives())] { return NLocalization::Get(key, {lives}); });
    amountOfLives->Label()->SetText(LivesText(saga.Lives()));
    prizeLabel->SetLocalizationMethod([gems = saga.PrizePool()] { return GemsText("eventSaga_prize_pool_amount_v2", gems); });
}

void SagaAnnouncementPopup::OnInviteButtonClicked() { InviteFriends("SagaAnnouncementPopup"); }
