#pragma once

#include "events/saga/SagaPopup.h"

class NComponent6D;

// How a saga has ended: with a share of the gems for whoever passed all stages.
class SagaFinishedPopup final : public SagaPopup {
public:
    using SagaFinishedPopupData = EventPopupData<SagaFinishedPopup>;

    static void Show(const Ptr<EventInfo>& event) { SagaFinishedPopupData::Queue(event); }
    static Ref<SagaFinishedPopup> ShowImpl(const SagaFinishedPopupData& data);
    static void ShowTest(bool hasWon = true);

protected:
    void OnStart() override;
    void ShowSaga(const SagaEventWrapper& saga) override;
    std::optional<std::int64_t> CountdownEnd() const override { return Event->claimTimestamp; }

private:
    void OnClaimRewardButtonClicked();
    void OnAnswered(bool isPaid);

    Ref<NGroup> contentWhenYouWin;
    Ref<NGroup> contentWhenYouLose;
    Ref<NLabel> reward;
    Ref<NLabel> eventWinners;
    Ref<NLabel> eventWinnersWhenYouLose;
    Ref<NLabel> description;
    Ref<NComponent6D> confetti;
    Ref<NGroup> cashOutButton;
    Ref<NGroup> continueButton;

    REFLECTED(SagaFinishedPopup);
};
