#pragma once

#include "events/EventMatchController.h"

class SagaMatchModel;
class SagaMatchUI;

// Runs a stage of a saga: one shot, then its result.
class SagaMatchController final : public EventMatchController {
public:
    // From now on the battle scene opened for a saga runs this.
    static void Register();

protected:
    void UpdateView() override;
    void ShotBegan(float seconds) override;
    void IntroFinished() override;
    void ShotFinished(ScenarioOutcomes outcome) override;

private:
    void Initialize(MatchControllerManager& scene);
    void ShowResult(bool isJudged);
    void GoToNextStageSceneHandler();
    void GoToMainSceneHandler();

    SagaMatchModel* matchModel = nullptr;
    Ref<SagaMatchUI> ui;

    REFLECTED(SagaMatchController);
};
