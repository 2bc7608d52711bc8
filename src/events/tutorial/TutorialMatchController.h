#pragma once

#include "match/controllers/MatchModelEvents.h"
#include "match/controllers/ShotController.h"
#include "online/models/TutorialModel.h"

class MatchEffects;
class TutorialController;
class TutorialMatchModel;
class TutorialMatchUI;
class TutorialTargetController;

// Runs the tutorial's match: one shot after the other, until the last lesson is passed.
class TutorialMatchController final : public ShotController {
public:
    // From now on the battle scene opened for the tutorial runs this.
    static void Register();

protected:
    // There is no shooter's card, and no score.
    void UpdateView() override {}
    void ShotBegan(float seconds) override;
    void SetUpShot() override;
    std::vector<Ref<TargetRenderer>> Targets() const override;
    bool GoalScored(GoalType type, const std::vector<Ref<TargetRenderer>>& targetsHit) override;
    void BallLost(const Vector3& place) override;
    void OnBallHitPost() override {}
    void ShotFinished(ScenarioOutcomes outcome) override;

private:
    struct Help {
        TutorialModel::TutorialHandType hand = {};
        std::optional<std::string> hint;
    };

    void Initialize(MatchControllerManager& scene);
    Help ChooseHelp() const;
    void OnTutorialStageSuccessDecided(bool isSuccessful);
    void OnBallHitTutorialCurveTarget();
    void OnMatchFinishedReceived(MatchModelEvents::Info match, std::int64_t prize, Ptr<MatchPackInfo> newestPack, int slot);

    TutorialMatchModel* matchModel = nullptr;
    Ref<TutorialMatchUI> ui;
    Ref<TutorialController> tutorialController;
    Ref<TutorialTargetController> tutorialTargetController;
    Ref<MatchEffects> effects;

    REFLECTED(TutorialMatchController);
};
