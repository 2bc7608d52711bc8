#include "pvp/friends/AsyncChallengeMatchModel.h"

#include "core/extensions/ListExtensions.h"
#include "core/logger/NLog.h"
#include "core/time/TimeUtils.h"
#include "login/user/UserModelTX.h"
#include "match/controllers/MatchControllerManager.h"
#include "match/level/TXRandom.h"
#include "match/rules/MatchModelUtil.h"
#include "online/channel/SocketIOSession.h"
#include "platform/base/Guid.h"
#include "squad/balls/BallsModel.h"
#include "squad/cards/Player.h"

using Kavrin::Util::BaseLib::TimeUtils;

static Ptr<Player> PlayerFor(const std::vector<Ptr<Player>>& players, ZoneType zone) {
    const auto found = std::ranges::find_if(players, [zone](const Ptr<Player>& player) { return player->Zone() == zone; });
    return found == players.end() ? nullptr : *found;
}

void AsyncChallengeMatchModel::StartDuel(const AsyncChallengeMatchStartingResponse& start, bool hasOpponentScore,
                                         const Ptr<MatchStats>& opponentStats) {
    InitializeMatch(start, opponentStats);
    HasOpponentScore = hasOpponentScore;
    MatchModelEvents::OnMatchStartReceived.Dispatch(matchInfo);
}

void AsyncChallengeMatchModel::InitializeMatch(const AsyncChallengeMatchStartingResponse& start, const Ptr<MatchStats>& opponentStats) {
    MatchControllerManager::MatchMode = start.matchType;
    const bool isHome = start.homeClub->userInfoExtended->userInfo.userIdentity.userId == UserModelTX::Instance().UserId();
    matchInfo = MakePtr<PvPMatchInfo>(isHome, isHome ? start.homeClub : start.awayClub, isHome ? start.awayClub : start.homeClub,
                                      start.maxGameTime, start.matchType, opponentStats);
    currentGoalkeeper = PlayerFor(matchInfo->OpponentPlayers(), ZoneType::Goalkeeper);
    SetRemainingSecondsFloat(float(start.maxGameTime));
    level = *start.levelInfo;
    TXRandom::Initialize(start.matchIdHash);
    PredefineZones();
    matchSettings = *start.matchSettings;
    matchId = start.matchId;
    MatchStartingTime = TimeUtils::EpochToLocal(start.startTime);
    matchStatus = MatchStatus::Intro;
    finished = false;
    previousGoalType = GoalType::Regular;
    comboLength = score = TotalGoals = TotalGoalkeeperSaves = TotalMisses = shotScorePlayerBonus = shotScoreSpecialBonus = 0;
}

void AsyncChallengeMatchModel::Clear() {
    GameModel::Clear();
    matchInfo = nullptr;
    matchSettings = {};
    level = {};
    currentShooter = currentGoalkeeper = nullptr;
    predefinedZonesForThisLevel.clear();
    finished = false;
}

void AsyncChallengeMatchModel::SetRemainingSecondsFloat(float value) {
    remainingSecondsFloat = value;
    matchInfo->UpdateRemainingSeconds(int(std::nearbyint(value)));
}

void AsyncChallengeMatchModel::OnMatchTimeIsUp() { MatchModelEvents::OnMatchTimeIsUpReceived.Dispatch(matchInfo); }

// --- Where the ball lies ---

// Two of the six are in the middle, one on each side of it, at places that follow from the seed.
void AsyncChallengeMatchModel::PredefineZones() {
    predefinedZonesForThisLevel.clear();
    if (!level.hasPredefinedZones)
        return;
    const auto draw = [](float from, float to) { return TXRandom::GetSeededRandom(from, to); };
    const auto first = std::size_t(draw(0, 2));
    const auto second = std::size_t(draw(float(first) + 2, float(first) + 4));
    const bool isLeftFirst = draw(0, 1) < 0.5f;
    std::vector<ZoneType> sides{ZoneType::CornerLeft, ZoneType::CornerRight, ZoneType::Left45, ZoneType::Right45};
    Kavrin::Util::BaseLib::ListExtensions::Shuffle(sides);
    std::vector<ZoneType>& zones = predefinedZonesForThisLevel;
    for (std::size_t place = 0, side = 0; place < 6; ++place)
        zones.push_back(place == first || place == second
                            ? (place == first) == isLeftFirst ? ZoneType::CentralLeft : ZoneType::CentralRight
                            : sides[side++]);
    const auto isLeft = [&zones](std::size_t place) { return Zones::IsZoneTypeOnLeftSide(zones[place]); };
    if (isLeft(0) == isLeft(1) && isLeft(1) == isLeft(2))
        std::swap(zones[first], zones[second]);
}

ZoneType AsyncChallengeMatchModel::ChooseZone() const {
    if (level.hasPredefinedZones && matchSettings.shotsRequiredToChangeZone > 0) {
        const auto place = std::size_t((ShotNumber() - 1) / matchSettings.shotsRequiredToChangeZone);
        if (place < predefinedZonesForThisLevel.size())
            return predefinedZonesForThisLevel[place];
    }
    return level.GetRandomZone();
}

Vector3 AsyncChallengeMatchModel::ChooseBallPosition() const { return MatchModelUtil::ChooseBallPosition(currentZone, level); }

// --- From shot to shot ---

void AsyncChallengeMatchModel::StartScenario() {
    matchInfo->HandleNextScenarioStart();
    shotScoreBase = 0;
    shotId = NewGuid();
    currentZone = ChooseZone();
    currentShooter = PlayerFor(matchInfo->MyPlayers(), currentZone);
    const std::vector<MovingTarget> circles = level.movingTarget ? std::vector{*level.movingTarget} : std::vector<MovingTarget>();
    targetDefinitions = MatchModelUtil::CalculateTargetPoints(
        level.postTargets ? level.postTargets->value : std::vector<PostTarget>(), circles, TotalGoals, comboLength,
        MyBall()->matchInfluenceInfo.numberOfShotsRequiredForCombo, previousGoalType, false, matchSettings.maxShotsForStreak,
        matchSettings.bonusPointsPerStreak);
    BallHitThePostThisScenario = false;
    goalkeeperTouchedTheBall = false;
}

void AsyncChallengeMatchModel::HandleGoalScored(GoalType goalType) {
    comboLength = MatchModelUtil::CalculateComboLength(goalType, previousGoalType, comboLength);
    previousGoalType = goalType;
    ++TotalGoals;
}

void AsyncChallengeMatchModel::AddPointsAfterGoal(GoalType goalType) {
    shotScoreBase = MatchModelUtil::GetPoints(goalType, matchSettings.baseGoalPoints, targetDefinitions);
    const int bonus = currentShooter->BonusPoints();
    shotScorePlayerBonus += bonus;
    score += shotScoreBase + bonus;
}

void AsyncChallengeMatchModel::AddPointsSpecial(int amount) {
    shotScoreSpecialBonus += amount;
    score += amount;
}

void AsyncChallengeMatchModel::FinishScenario() {
    if (ScenarioOutcome() == ScenarioOutcomes::SavedByGoalkeeper)
        ++TotalGoalkeeperSaves;
    if (ScenarioOutcome() == ScenarioOutcomes::Goal)
        return;
    ++TotalMisses;
    comboLength = 0;
}

// --- The end ---

void AsyncChallengeMatchModel::FinishMatch() {
    if (std::exchange(finished, true))
        return;
    const int shots = ShotNumber();
    const auto result = MakePtr<MatchStats>(MatchStats{.score = score,
                                                       .shots = shots,
                                                       .goals = TotalGoals,
                                                       .goalPercent = shots > 0 ? double(TotalGoals) / shots : 0,
                                                       .ballBonuses = shotScoreSpecialBonus,
                                                       .playerBonuses = shotScorePlayerBonus});
    const SendOfflineChallengeRequest request{.challengeId = matchId,
                                              .opponentId = matchInfo->OpponentUser().userInfo.userIdentity.userId,
                                              .ballTypeId = MyBall()->typeId,
                                              .stats = *result};
    SocketIOSession::Instance().SendMessage(
        HasOpponentScore ? MessageEvents::AsyncChallengeSecondMatchFinished : MessageEvents::AsyncChallengeMatchFinished,
        WriteRecordJson(request), Bind(this, [this, result, match = matchInfo](const std::string& json) {
            if (match == matchInfo)
                OnResultStored(json, result);
        }),
        true);
}

// Whatever the server says, the player comes back to the menu with what he has played.
void AsyncChallengeMatchModel::OnResultStored(const std::string& json, const Ptr<MatchStats>& result) {
    try {
        const auto answer = ReadJson<SendOfflineChallengeResponse>(json);
        if (answer.status && answer.ballsInventory)
            BallsModel::Instance().PopulateAllBalls(answer.ballsInventory->balls);
    } catch (const std::exception& exception) {
        NLog::Logger().Error(exception);
    }
    const Ptr<PvPMatchInfo> match = matchInfo;
    MatchModelEvents::FinishMatchAsync.Dispatch(match->OpponentClub->userInfoExtended, result, HasOpponentScore, match->OpponentMatchStats);
    Clear();
}

// --- What all modes tell ---

bool AsyncChallengeMatchModel::ShouldGoalkeeperBeActive() const {
    return ShotNumber() >= level.goalkeeperProgression.shootNumberWhenItIsShown;
}
bool AsyncChallengeMatchModel::ShouldWallBeActive() const { return ShotNumber() >= level.wall.shootNumberWhenMinIsShown; }
bool AsyncChallengeMatchModel::ShouldCircleTargetBeActive() const {
    return level.movingTarget && ShotNumber() >= level.movingTarget->shootNumberWhenMinIsShown;
}

float AsyncChallengeMatchModel::DelayForNextScenario() const {
    return LerpUnclamped(matchSettings.delayAfterShotWorst, matchSettings.delayAfterShotBest,
                         currentShooter->GetStatNormalizedValue(StatType::ShootFrequency));
}

float AsyncChallengeMatchModel::GoalkeeperStrength() const {
    return Lerp(matchSettings.goalkeeperStrengthWorst, matchSettings.goalkeeperStrengthBest,
                currentGoalkeeper->GetStatNormalizedValue(StatType::Strength));
}
