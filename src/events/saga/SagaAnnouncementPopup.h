#pragma once

#include "events/saga/SagaPopup.h"

// A saga that begins soon. Who invites friends now has more lives then.
class SagaAnnouncementPopup final : public SagaPopup {
public:
    using SagaAnnouncementPopupData = EventPopupData<SagaAnnouncementPopup>;

    static void Show(const Ptr<EventInfo>& event) { SagaAnnouncementPopupData::Queue(event); }
    static Ref<SagaAnnouncementPopup> ShowImpl(const SagaAnnouncementPopupData& data);
    static void ShowTest();

protected:
    void OnStart() override;
    void ShowSaga(const SagaEventWrapper& saga) override;
    std::optional<std::int64_t> CountdownEnd() const override { return Event->startTimestamp; }

private:
    void OnInviteButtonClicked();

    Ref<NLabel> titleLabel;
    Ref<NLabel> descriptionLabel;
    Ref<NLabel> prizeLabel;
    Ref<NGroup> inviteButton;
    Ref<NLabel> amountOfLives;

    REFLECTED(SagaAnnouncementPopup);
};
