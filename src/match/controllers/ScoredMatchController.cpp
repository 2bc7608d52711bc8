#include "match/controllers/ScoredMatchController.h"

#include "match/controllers/ScoredMatchModel.h"
#include "match/level/LevelControllerHelper.h"
#include "squad/balls/BallsModel.h"
#include "squad/cards/Player.h"

DESCRIBE(ScoredMatchController) { type.Base<ShotController>(); }

void ScoredMatchController::Begin(const MatchActors& matchActors, ScoredMatchModel& model) {
    scoredMatch = &model;
    const LevelInfo& level = model.Level();
    ShotController::Begin(matchActors, model, level.postTargets ? level.postTargets->value : std::vector<PostTarget>(),
                          level.movingTarget.has_value());
}

void ScoredMatchController::StartIntro() {
    ShotController::StartIntro();
    actors.targets->ShowPostIndicators();
}

void ScoredMatchController::IntroFinished() {
    actors.targets->HidePostIndicators();
    UpdateView();
}

WallPlayers ScoredMatchController::GenerateWall(const Vector3& spot) const {
    const Wall& wall = scoredMatch->Level().wall;
    return LevelControllerHelper::GenerateWallPlayers(spot, scoredMatch->ShotNumber(), wall.shootNumberWhenMinIsShown,
                                                      wall.shootNumberWhenMaxIsReached, wall.minCoverage, wall.maxCovarage,
                                                      wall.heightOffset);
}

void ScoredMatchController::SetUpShot() {
    const Vector3 spot = scoredMatch->ChooseBallPosition();
    actors.StartScenario(GenerateWall(spot), spot, *scoredMatch->MyBall(), scoredMatch->ShouldWallBeActive(),
                         scoredMatch->ShouldGoalkeeperBeActive(), scoredMatch->ShotNumber(), scoredMatch->TargetDefinitions());
}

void ScoredMatchController::AddBallPoints(int points) {
    scoredMatch->AddPointsSpecial(points);
    AddPointsSpecial(points);
}

bool ScoredMatchController::GoalScored(GoalType type, const std::vector<Ref<TargetRenderer>>&) {
    scoredMatch->HandleGoalScored(type);
    scoredMatch->AddPointsAfterGoal(type);
    const int points = scoredMatch->ShotScoreBase();
    const int bonus = scoredMatch->CurrentShooter()->BonusPoints();
    const int ballBonus = BallsModel::CalculateBonusPointsAfterGoal(*scoredMatch->MyBall(), type, points, bonus,
                                                                    scoredMatch->RemainingSeconds());
    scoredMatch->AddPointsSpecial(ballBonus); // both rise to the same score
    AddPoints(points, bonus);
    AddPointsSpecial(ballBonus);
    return true;
}

void ScoredMatchController::OnBallHitPost() {
    if (scoredMatch->HasMatchStarted() && !std::exchange(scoredMatch->BallHitThePostThisScenario, true))
        AddBallPoints(BallsModel::CalculateBonusPointsAfterPostHit(*scoredMatch->MyBall()));
    ShotController::OnBallHitPost();
}

void ScoredMatchController::ShotFinished(ScenarioOutcomes outcome) {
    const bool counts = outcome != ScenarioOutcomes::Reset; // what extra time closes was no shot, or has been counted
    if (counts)
        AddBallPoints(BallsModel::CalculateBonusPointsAtEndOfScenario(*scoredMatch->MyBall(), outcome == ScenarioOutcomes::Goal));
    scoredMatch->FinishScenario();
    if (counts)
        TrackShot(*scoredMatch, false);
    GoOn();
}
