#pragma once

#include "events/saga/SagaPopup.h"
#include "ui/components/NRendererOf.h"
#include "ui/lists/NScrollableList.h"

// A stage of the saga's road, and its key to play.
class SagaProgressMatchRenderer final : public NRendererOf<Ptr<struct SagaProgressStage>> {
public:
    using MyData = SagaProgressStage;

protected:
    void OnStart() override;
    void DataChanged(const Ptr<MyData>* item) override;

private:
    void OnPlayButton();

    Ref<NLabel> nameLabel;
    Ref<NLabel> numbersOfFinishedLabel;
    Ref<NLabel> indexLabel;
    Ref<NGroup> topGroup;
    Ref<NGroup> bottomSpriteGroup;
    Ref<NComponent> playButton;
    Ref<NComponent> now;
    Ref<NComponent> lock;
    Ref<NGroup> completedStateGroup;
    Ref<NGroup> notCompletedStateGroup;
    Ref<NComponent> completedOverlay;

    REFLECTED(SagaProgressMatchRenderer);
};

struct SagaProgressStage {
    SagaStage Stage;
    std::string EventId;
    ::EventType EventType = ::EventType::Saga;
    bool CanBePlayed = false;
    Callback<void(const SagaStage&)> OnPlayClickedCallback;

    REFLECT(SagaProgressStage, Stage, EventId, EventType, CanBePlayed);
};

// The road of a running saga: from here its stages are played.
class SagaProgressPopup final : public SagaPopup {
public:
    using SagaProgressPopupData = EventPopupData<SagaProgressPopup>;

    static void Show(const Ptr<EventInfo>& event) { SagaProgressPopupData::Queue(event); }
    static Ref<SagaProgressPopup> ShowImpl(const SagaProgressPopupData& data);
    static void ShowTest();

protected:
    void OnStart() override;
    void HandleDestroy() override;
    void OnSagaEventArrived(const Ptr<SagaEventWrapper>& saga) override;
    void ShowSaga(const SagaEventWrapper& saga) override;
    std::optional<std::int64_t> CountdownEnd() const override { return Event->endTimestamp; }

private:
    void OnLivesUpdated(Ptr<SagaEventWrapper> saga);
    void OnInviteButtonClicked();
    void OnInfoButtonClicked();
    void OnMatchPlayClicked(const SagaStage& stage);

    Ref<NLabel> titleLabel;
    Ref<NLabel> prizeLabel;
    Ref<NGroup> inviteButton; // for more lives
    Ref<NGroup> infoButton;
    Ref<NLabel> amountOfLives;
    Ref<NLabel> description;
    Ref<NLabel> finishedMessage;
    Ref<NScrollableList> matchesList;
    Ref<UISprite> freeBadge;

    REFLECTED(SagaProgressPopup);
};
