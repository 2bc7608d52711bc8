#pragma once

#include "match/controllers/ShotController.h"

class ScoredMatchModel;

// The shots of a match for points: where they are taken from, and what shooter and ball bring.
class ScoredMatchController : public ShotController {
protected:
    void Begin(const MatchActors& matchActors, ScoredMatchModel& model);

    // --- The display ---

    virtual void AddPoints(int points, int bonusPoints) = 0;
    // Nothing for 0.
    virtual void AddPointsSpecial(int points) = 0;

    // The next shot, or the end.
    virtual void GoOn() = 0;

    void StartIntro() override;
    void IntroFinished() override;
    void SetUpShot() override;
    bool GoalScored(GoalType type, const std::vector<Ref<TargetRenderer>>& targetsHit) override;
    void OnBallHitPost() override;
    void ShotFinished(ScenarioOutcomes outcome) override;
    // Draws its sizes from the match's seeded numbers.
    WallPlayers GenerateWall(const Vector3& spot) const;

private:
    void AddBallPoints(int points);

    ScoredMatchModel* scoredMatch = nullptr;

    REFLECTED(ScoredMatchController);
};
