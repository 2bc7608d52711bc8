#include "match/controllers/MatchActors.h"

#include "match/controllers/MatchControllerManager.h"

MatchActors::MatchActors(const MatchControllerManager& scene)
    : level(scene.Level()), input(scene.Input()), ball(scene.Ball()), camera(scene.Camera()), targets(scene.Targets()),
      goalkeeper(scene.Goalkeeper()), fans(scene.Fans()), arenas(scene.Arenas()) {}

void MatchActors::Tick(bool isPlaying, ScenarioOutcomes outcome, BallType ballType) const {
    input->TickUpdate(ball->IsBallInAir(), isPlaying);
    level->TickUpdate();
    ball->TickUpdate(outcome, ballType);
    const Vector3 place = ball->GetTransform().Position();
    camera->TickUpdate(place);
    if (targets)
        targets->TickUpdate();
    if (goalkeeper) {
        if (const std::optional<Vector3> hands = goalkeeper->HoldBall(ball->IsSaved()))
            ball->Carry(*hands);
        else if (const std::optional<Vector3>& hand = goalkeeper->ParryingHand())
            ball->MeetHand(*hand);
        goalkeeper->TickUpdate(place, ball->Velocity(), ball->ConstantCurveForce());
    }
    fans->TickUpdate();
}

void MatchActors::StartScenario(const WallPlayers& wall, const Vector3& spot, const BallInfo& matchBall, bool hasWall,
                                bool hasGoalkeeper, int shotNumber,
                                const std::vector<TargetDefinition>& definitions,
                                const std::optional<Vector3>& goalkeeperPlace) const {
    level->OnScenarioStarted(wall, spot, matchBall, hasWall);
    ball->OnScenarioStarted(spot);
    camera->OnScenarioStarted(spot);
    if (goalkeeper)
        goalkeeper->OnScenarioStarted(hasGoalkeeper, spot, goalkeeperPlace);
    fans->OnScenarioStarted();
    if (targets)
        targets->OnScenarioStarted(shotNumber, definitions, hasWall, hasGoalkeeper, spot.x < 0);
}

void MatchActors::FinishScenario(ScenarioOutcomes outcome) const {
    level->OnScenarioFinished(outcome);
    ball->OnScenarioFinished();
    camera->OnScenarioFinished();
}

void MatchActors::Kick(const InputController::InputData& swipe, const MatchSettings& settings, float shootPower) const {
    ball->CalculateKickParameters(swipe, LerpUnclamped(settings.minShootPower, settings.maxShootPower, shootPower));
}

void MatchActors::Curve(InputController::InputData& swipe, const MatchSettings& settings, float curvePower) const {
    ball->CalculateCurveParameters(swipe, LerpUnclamped(settings.minCurvePower, settings.maxCurvePower, curvePower));
}
