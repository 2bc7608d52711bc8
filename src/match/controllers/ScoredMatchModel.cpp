#include "match/controllers/ScoredMatchModel.h"

#include "core/logger/NLog.h"
#include "match/level/TXRandom.h"
#include "match/rules/MatchModelUtil.h"
#include "platform/base/Guid.h"
#include "records/squad/BallRecords.h"
#include "squad/cards/Player.h"

void ScoredMatchModel::SetUp(std::string id, int seed, const LevelInfo& newLevel, const ::MatchSettings& settings,
                             Ptr<Player> goalkeeper) {
    matchId = std::move(id);
    TXRandom::Initialize(seed);
    level = newLevel;
    matchSettings = settings;
    currentGoalkeeper = std::move(goalkeeper);
    currentShooter = nullptr;
    score = totalGoals = totalMisses = comboLength = 0;
    previousGoalType = GoalType::Regular;
    matchStatus = MatchStatus::Intro;
}

void ScoredMatchModel::Forget() {
    level = {};
    matchSettings = {};
    currentShooter = currentGoalkeeper = nullptr;
}

// --- A shot ---

void ScoredMatchModel::StartScenario() {
    shot = {.id = NewGuid()};
    currentZone = ChooseZone();
    ChooseShooter();
    std::vector<MovingTarget> circles;
    if (level.movingTarget)
        circles.push_back(*level.movingTarget);
    targetDefinitions = MatchModelUtil::CalculateTargetPoints(
        level.postTargets ? level.postTargets->value : std::vector<PostTarget>(), circles, totalGoals, comboLength,
        MyBall()->matchInfluenceInfo.numberOfShotsRequiredForCombo, previousGoalType, false, matchSettings.maxShotsForStreak,
        matchSettings.bonusPointsPerStreak);
    BallHitThePostThisScenario = false;
    goalkeeperTouchedTheBall = false;
}

Ptr<Player> ScoredMatchModel::PlayerInZone(const std::vector<Ptr<Player>>& players, ZoneType zone) {
    const auto found = std::ranges::find_if(players, [zone](const Ptr<Player>& player) { return player && player->Zone() == zone; });
    return found == players.end() ? nullptr : *found;
}

void ScoredMatchModel::ChooseShooter() {
    const std::vector<Ptr<Player>>& players = MyPlayers();
    currentShooter = PlayerInZone(players, currentZone);
    if (currentShooter)
        return;
    NLog::Logger().Error("Nobody is selected for zone " + std::to_string(int(currentZone)));
    const auto found =
        std::ranges::find_if(players, [](const Ptr<Player>& player) { return player && player->Zone() != ZoneType::Goalkeeper; });
    currentShooter = found == players.end() ? Player::TutorialShooter() : *found;
}

Vector3 ScoredMatchModel::ChooseBallPosition() const { return MatchModelUtil::ChooseBallPosition(currentZone, level); }

void ScoredMatchModel::HandleGoalScored(GoalType goalType) {
    comboLength = MatchModelUtil::CalculateComboLength(goalType, previousGoalType, comboLength);
    previousGoalType = goalType;
    ++totalGoals;
}

void ScoredMatchModel::AddPointsAfterGoal(GoalType goalType) {
    shot.shotScoreBase = MatchModelUtil::GetPoints(goalType, matchSettings.baseGoalPoints, targetDefinitions);
    shot.shotScorePlayerBonus = currentShooter->BonusPoints();
    score += shot.shotScoreBase + shot.shotScorePlayerBonus;
}

void ScoredMatchModel::AddPointsSpecial(int amount) {
    shot.shotScoreBallBonus += amount;
    score += amount;
}

const ShotInfo& ScoredMatchModel::FinishedShot() {
    shot.outcome = ScenarioOutcome();
    shot.shotScoreTotal = shot.shotScoreBase + shot.shotScorePlayerBonus + shot.shotScoreBallBonus;
    return shot;
}

// --- What all modes tell ---

bool ScoredMatchModel::ShouldGoalkeeperBeActive() const {
    return ShotNumber() >= level.goalkeeperProgression.shootNumberWhenItIsShown;
}
bool ScoredMatchModel::ShouldWallBeActive() const { return ShotNumber() >= level.wall.shootNumberWhenMinIsShown; }
bool ScoredMatchModel::ShouldCircleTargetBeActive() const {
    return level.movingTarget && ShotNumber() >= level.movingTarget->shootNumberWhenMinIsShown;
}

float ScoredMatchModel::DelayForNextScenario() const {
    return LerpUnclamped(matchSettings.delayAfterShotWorst, matchSettings.delayAfterShotBest,
                         currentShooter->GetStatNormalizedValue(StatType::ShootFrequency));
}

float ScoredMatchModel::GoalkeeperStrength() const {
    return Lerp(matchSettings.goalkeeperStrengthWorst, matchSettings.goalkeeperStrengthBest,
                currentGoalkeeper->GetStatNormalizedValue(StatType::Strength));
}
