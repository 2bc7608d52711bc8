#include "pvp/match/MultiplayerMatchModel.h"

#include "core/extensions/ListExtensions.h"
#include "core/logger/NLog.h"
#include "core/time/NTime.h"
#include "login/user/UserModelTX.h"
#include "match/controllers/MatchControllerManager.h"
#include "match/level/TXRandom.h"
#include "match/rules/MatchModelUtil.h"
#include "online/channel/SocketIOSession.h"
#include "platform/base/Guid.h"
#include "squad/balls/BallsModel.h"
#include "squad/cards/Player.h"

using Kavrin::Util::BaseLib::NTime;

static Ptr<Player> PlayerInZone(const std::vector<Ptr<Player>>& players, ZoneType zone) {
    const auto found = std::ranges::find_if(players, [zone](const Ptr<Player>& player) { return player->Zone() == zone; });
    return found == players.end() ? nullptr : *found;
}

// --- The way in and out ---

void MultiplayerMatchModel::StartDuel(const Ptr<MatchStartingResponse>& match) {
    RejoinedToMatch = false;
    InitializeMatch(*match);
    Listen(true);
    MatchModelEvents::OnMatchStartReceived.Dispatch(matchInfo);
}

void MultiplayerMatchModel::InitializeActiveMatch(const ActivePvpMatch& match) {
    RejoinedToMatch = true;
    InitializeMatch(*match.matchStartingResponse);
    matchInfo->UpdateMatchStatus(match);
    if (const Ptr<MatchStats>& mine = matchInfo->MyMatchStats) {
        totalGoals = mine->goals;
        totalGoalkeeperSaves = mine->saves;
        totalMisses = mine->shots - mine->goals;
        score = mine->score;
    }
    Listen(true);
}

void MultiplayerMatchModel::InitializeMatch(const MatchStartingResponse& match) {
    Listen(false);
    MatchControllerManager::MatchMode = match.matchType;
    const bool isHome =
        match.homeClub->userInfoExtended->userInfo.userIdentity.userId == UserModelTX::Instance().UserId();
    matchInfo = MakePtr<PvPMatchInfo>(isHome, isHome ? match.homeClub : match.awayClub, isHome ? match.awayClub : match.homeClub,
                                      match.maxGameTime, match.matchType);
    currentGoalkeeper = PlayerInZone(matchInfo->OpponentPlayers(), ZoneType::Goalkeeper);
    if (!currentGoalkeeper)
        currentGoalkeeper = Player::SinglePlayerGoalKeeper();
    Level = *match.levelInfo;
    TXRandom::Initialize(match.matchIdHash);
    PredefineZones();
    MatchSettings = *match.matchSettings;
    comboLength = score = totalGoals = totalGoalkeeperSaves = totalMisses = 0;
    previousGoalType = GoalType::Regular;
    finished = false;
    matchStatus = MatchStatus::Intro;
    ArenaEntryFee = match.arenaEntryFee;
    matchMode = match.matchType;
    matchId = match.matchId;
    MatchStartingTime = NTime::Now().AddSeconds(double(match.startsIn) / 1000);
}

void MultiplayerMatchModel::ClearMatch() {
    Listen(false);
    matchInfo = nullptr;
    MatchSettings = {};
    Level = {};
    currentShooter = nullptr;
    currentGoalkeeper = nullptr;
    predefinedZonesForThisLevel.clear();
    finished = false;
    MatchStartingTime = {};
}

void MultiplayerMatchModel::Listen(bool listens) {
    using Self = MultiplayerMatchModel;
    const std::pair<const char*, SocketIOSession::Handler> handlers[] = {
        {MessageEvents::MatchTick, Bind<&Self::OnMatchTick>(this)},
        {MessageEvents::MatchExtraTime, Bind<&Self::OnMatchExtraTime>(this)},
        {MatchFinishedEventCode(), Bind<&Self::OnMatchFinished>(this)},
        {MessageEvents::MatchTimeIsUp, Bind<&Self::OnMatchTimeIsUp>(this)},
        {MessageEvents::UpdatePvPMatchStatus, Bind<&Self::OnMatchTick>(this)},
        {MessageEvents::OpponentChangedZerkosBall, Bind<&Self::OnOpponentBallChanged>(this)},
    };
    SocketIOSession& session = SocketIOSession::Instance();
    for (const auto& [event, handler] : handlers)
        listens ? session.Subscribe(event, handler) : session.Unsubscribe(event, handler);
    const auto ballsUpdated = Bind<&Self::OnBallsUpdated>(this);
    if (listens)
        BallsModel::Instance().Subscribe(BallsModel::BallsUpdated, ballsUpdated);
    else
        BallsModel::Instance().Unsubscribe(BallsModel::BallsUpdated, ballsUpdated);
}

// --- Zones ---

static bool IsOnTheLeft(ZoneType zone) {
    return zone == ZoneType::CentralLeft || zone == ZoneType::Left45 || zone == ZoneType::CornerLeft;
}

// Each of the six once, the two central ones apart, and never all of the first three on one side.
void MultiplayerMatchModel::PredefineZones() {
    std::vector<ZoneType>& plan = predefinedZonesForThisLevel;
    plan.clear();
    if (!Level.hasPredefinedZones)
        return;
    const int first = TXRandom::GetSeededRandom(0, 2);
    const int second = TXRandom::GetSeededRandom(first + 2, first + 4);
    const bool beginsLeft = TXRandom::GetSeededRandom(0.0f, 1.0f) < 0.5f;
    std::vector<ZoneType> others{ZoneType::CornerLeft, ZoneType::CornerRight, ZoneType::Left45, ZoneType::Right45};
    Kavrin::Util::BaseLib::ListExtensions::Shuffle(others);
    for (int place = 0; place < 6; ++place) {
        if (place == first || place == second) {
            plan.push_back((place == first) == beginsLeft ? ZoneType::CentralLeft : ZoneType::CentralRight);
        } else {
            plan.push_back(others.back());
            others.pop_back();
        }
    }
    if (IsOnTheLeft(plan[0]) == IsOnTheLeft(plan[1]) && IsOnTheLeft(plan[1]) == IsOnTheLeft(plan[2]))
        std::swap(plan[std::size_t(first)], plan[std::size_t(second)]);
}

ZoneType MultiplayerMatchModel::ChooseZone() const {
    if (Level.hasPredefinedZones) {
        const auto place = std::size_t((ShotNumber() - 1) / std::max(MatchSettings.shotsRequiredToChangeZone, 1));
        if (place < predefinedZonesForThisLevel.size())
            return predefinedZonesForThisLevel[place];
    }
    return Level.GetRandomZone();
}

// --- A shot ---

void MultiplayerMatchModel::StartScenario() {
    matchInfo->HandleNextScenarioStart();
    shot = {.id = NewGuid()};
    currentZone = ChooseZone();
    currentShooter = PlayerInZone(matchInfo->MyPlayers(), currentZone);
    if (!currentShooter)
        currentShooter = Player::TutorialShooter();
    std::vector<MovingTarget> circles;
    if (Level.movingTarget)
        circles.push_back(*Level.movingTarget);
    targetDefinitions = MatchModelUtil::CalculateTargetPoints(
        Level.postTargets ? Level.postTargets->value : std::vector<PostTarget>(), circles, totalGoals, comboLength,
        matchInfo->MyBall()->matchInfluenceInfo.numberOfShotsRequiredForCombo, previousGoalType, false,
        MatchSettings.maxShotsForStreak, MatchSettings.bonusPointsPerStreak);
    BallHitThePostThisScenario = false;
    goalkeeperTouchedTheBall = false;
}

void MultiplayerMatchModel::HandleGoalScored(GoalType goalType) {
    comboLength = MatchModelUtil::CalculateComboLength(goalType, previousGoalType, comboLength);
    previousGoalType = goalType;
    ++totalGoals;
}

void MultiplayerMatchModel::AddPointsAfterGoal(GoalType goalType) {
    shot.shotScoreBase = MatchModelUtil::GetPoints(goalType, MatchSettings.baseGoalPoints, targetDefinitions);
    shot.shotScorePlayerBonus = currentShooter->BonusPoints();
    score += shot.shotScoreBase + shot.shotScorePlayerBonus;
}

void MultiplayerMatchModel::AddPointsSpecial(int amount) {
    shot.shotScoreBallBonus += amount;
    score += amount;
}

Vector3 MultiplayerMatchModel::ChooseBallPosition() const { return MatchModelUtil::ChooseBallPosition(currentZone, Level); }

void MultiplayerMatchModel::FinishScenario() {
    const ScenarioOutcomes outcome = ScenarioOutcome();
    if (outcome == ScenarioOutcomes::SavedByGoalkeeper)
        ++totalGoalkeeperSaves;
    if (outcome != ScenarioOutcomes::Goal)
        ++totalMisses;
    UpdateMatchStatus();
    if (outcome != ScenarioOutcomes::Goal)
        comboLength = 0;
}

void MultiplayerMatchModel::UpdateMatchStatus() {
    if (matchInfo->RemainingSeconds < 1)
        finished = true;
    shot.outcome = ScenarioOutcome();
    shot.shotScoreTotal = shot.shotScoreBase + shot.shotScorePlayerBonus + shot.shotScoreBallBonus;
    const UpdatePvPMatchStatusMessage message{.goals = totalGoals,
                                              .saves = totalGoalkeeperSaves,
                                              .misses = totalMisses,
                                              .score = score,
                                              .shot = shot,
                                              .lastShot = finished};
    SocketIOSession::Instance().SendMessage(MessageEvents::UpdatePvPMatchStatus, WriteRecordJson(message),
                                            Bind(this, [this, match = matchInfo](const std::string& json) {
                                                if (match != matchInfo)
                                                    return; // a later match doesn't want to hear of this one
                                                if (TakeStatus(json))
                                                    MatchModelEvents::OnMatchStatustReceived.Dispatch(matchInfo);
                                            }));
}

void MultiplayerMatchModel::FinishMatch() {
    finished = true;
    SocketIOSession::Instance().SendMessage(MessageEvents::FinishPvPMatch, MessageEvents::EmptyRequest);
}

// --- What the server says ---

bool MultiplayerMatchModel::TakeStatus(const std::string& json) {
    if (!matchInfo)
        return false;
    try {
        matchInfo->UpdateMatchStatus(ReadJson<UpdateMatchStatusResponse>(json));
        return true;
    } catch (const std::exception&) {
        NLog::Logger().Error("Update Match Status failed! Response received: " + json);
        return false;
    }
}

void MultiplayerMatchModel::OnMatchTick(const std::string& json) {
    if (TakeStatus(json))
        MatchModelEvents::OnMatchTickReceived.Dispatch(matchInfo);
}

void MultiplayerMatchModel::OnMatchTimeIsUp(const std::string& json) {
    if (TakeStatus(json))
        MatchModelEvents::OnMatchTimeIsUpReceived.Dispatch(matchInfo);
}

void MultiplayerMatchModel::OnMatchExtraTime(const std::string& json) {
    if (!TakeStatus(json))
        return;
    finished = false;
    MatchModelEvents::OnMatchExtraTimeReceived.Dispatch(matchInfo);
}

// Also an end that can't be read leads out of the match.
void MultiplayerMatchModel::OnMatchFinished(const std::string& json) {
    const Ptr<PvPMatchInfo> match = matchInfo;
    std::optional<MatchFinishedResponse> result;
    try {
        result = ReadJson<MatchFinishedResponse>(json);
        match->UpdateMatchStatus(*result);
    } catch (const std::exception& exception) {
        NLog::Logger().Error(exception);
        result.reset();
    }
    ClearMatch();
    TakeResult(match, result ? &*result : nullptr);
}

void MultiplayerMatchModel::OnOpponentBallChanged(const std::string& json) {
    if (!matchInfo || !matchInfo->OpponentBall())
        return;
    matchInfo->OpponentBall()->typeId = ReadJson<OpponentChangedZerkosBall>(json).typeId;
    MatchModelEvents::OnOpponentChangedBall.Dispatch(matchInfo->OpponentBall());
}

void MultiplayerMatchModel::OnBallsUpdated() {
    const Ptr<BallInfo> ball = BallsModel::Instance().SelectedBall();
    if (!matchInfo || !ball)
        return;
    matchInfo->SetMyBall(ball);
    MatchModelEvents::OnUserChangedBall.Dispatch(ball);
}

// --- What all modes tell ---

bool MultiplayerMatchModel::ShouldGoalkeeperBeActive() const {
    return ShotNumber() >= Level.goalkeeperProgression.shootNumberWhenItIsShown;
}
bool MultiplayerMatchModel::ShouldWallBeActive() const { return ShotNumber() >= Level.wall.shootNumberWhenMinIsShown; }
bool MultiplayerMatchModel::ShouldCircleTargetBeActive() const {
    return Level.movingTarget && ShotNumber() >= Level.movingTarget->shootNumberWhenMinIsShown;
}

float MultiplayerMatchModel::DelayForNextScenario() const {
    return MatchSettings.delayAfterShotWorst + currentShooter->GetStatNormalizedValue(StatType::ShootFrequency) *
                                                   (MatchSettings.delayAfterShotBest - MatchSettings.delayAfterShotWorst);
}

float MultiplayerMatchModel::GoalkeeperStrength() const {
    return Lerp(MatchSettings.goalkeeperStrengthWorst, MatchSettings.goalkeeperStrengthBest,
                Clamp01(currentGoalkeeper->GetStatNormalizedValue(StatType::Strength)));
}

ScenarioOutcomes MultiplayerMatchModel::ScenarioOutcome() const {
    return matchInfo ? matchInfo->ScenarioOutcome : ScenarioOutcomes::NotDecided;
}

void MultiplayerMatchModel::SetScenarioOutcome(ScenarioOutcomes value) { matchInfo->ScenarioOutcome = value; }
