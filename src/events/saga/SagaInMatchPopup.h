#pragma once

#include "events/saga/SagaEventModel.h"
#include "match/hud/MatchPopup.h"
#include "ui/components/NRendererOf.h"
#include "ui/controls/NLabel.h"
#include "ui/lists/NScrollableList.h"

class UISprite;

struct SagaStageResult {
    SagaStage Stage;
    std::string EventId;
    ::EventType EventType = ::EventType::Saga;
    bool CanBePlayed = false;

    REFLECT(SagaStageResult, Stage, EventId, EventType, CanBePlayed);
};

// A stage on the road behind a result.
class SagaInMatchProgressRenderer final : public NRendererOf<SagaStageResult> {
public:
    using MyData = SagaStageResult;

protected:
    void DataChanged(const SagaStageResult* item) override;

private:
    Ref<NLabel> lblTitle;
    Ref<NComponent> checkmark;
    Ref<UILabel> lblPosition;
    Ref<NComponent> selectedState;
    Ref<NComponent> overlayFinished;

    REFLECTED(SagaInMatchProgressRenderer);
};

// Whether the shot has passed the stage, and what comes next. Tells it on the popups' dispatcher.
class SagaInMatchPopup final : public MatchPopup {
public:
    inline static const EventType GoToMainStage = EventManager::CreateEventType("GoToMainStage");
    inline static const EventType GoToNextStage = EventManager::CreateEventType("GoToNextStage");

    static void Show(bool objectiveFullfiled, const Ptr<SagaEventWrapper>& saga);
    static void TestShow(bool objectiveFullfiled, bool allCompleted, int seconds);

    void PerformDefaultAction() override {}

protected:
    void OnStart() override;
    void OnClosePressed() override;
    void OnCloseClicked() override;

private:
    void Initialize(bool objectiveFullfiled, const Ptr<SagaEventWrapper>& saga);
    void ShowStages();
    void ShowWords();
    void OnContinueButtonClicked();

    Ref<NLabel> btnLabel;
    Ref<NLabel> titleLabel;
    Ref<NLabel> descriptionLabel;
    Ref<NGroup> btnContinue;
    Ref<NLabel> amountOfLives;
    Ref<NGroup> contentGroup;
    Ptr<SagaEventWrapper> sagaEventWrapper;
    bool successfulOutcome = false;
    Ref<NScrollableList> matchesList;
    Ref<UISprite> ribbon;

    REFLECTED(SagaInMatchPopup);
};
