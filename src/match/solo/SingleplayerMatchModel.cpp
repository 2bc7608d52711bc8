#include "match/solo/SingleplayerMatchModel.h"

#include "core/math/RandomUtil.h"
#include "engine/preferences/PreferenceVariables.h"
#include "match/rules/MatchModelUtil.h"
#include "online/channel/SocketIOSession.h"
#include "online/models/ResourcesModel.h"
#include "platform/base/Guid.h"
#include "platform/base/Json.h"
#include "records/match/CoinMilestones.h"
#include "settings/game/SimulationSettings.h"
#include "squad/balls/BallsModel.h"
#include "squad/cards/Player.h"
#include "squad/cards/SquadModel.h"
#include "store/videos/VideoAdsService.h"

#include <limits>

void SinglePlayerMatchInfo::HandleNextScenarioStart() {
    ++ShotNumber;
    ScenarioOutcome = ScenarioOutcomes::NotDecided;
}

// --- The way in and out ---

static auto& EverEnded() { return Kavrin::Util::EngineLib::PreferenceVariables::GetBool("SoloMatchEnded", true); }

bool SingleplayerMatchModel::HasEverEnded() { return EverEnded().GetValueOrDefault(false); }

void SingleplayerMatchModel::PlaySingle(Done onDone) {
    SocketIOSession::Instance().Ask(
        MessageEvents::StartSingle, MessageEvents::EmptyRequest,
        [this](const StartSingleMatchResponse& answer) {
            if (!answer.success)
                throw InvalidOperationException("The server begins no match.");
            const int seed = Kavrin::Util::BaseLib::RandomUtil::GetRandomInt(0, std::numeric_limits<int>::max());
            InitializeMatch(SquadModel::Instance().SelectedPlayers(), BallsModel::Instance().DefaultBall(), seed, answer.levelInfo,
                            Player::SinglePlayerGoalKeeper(), answer.singleMatchSettings, answer.personalBest);
            return true;
        },
        std::move(onDone));
}

void SingleplayerMatchModel::InitializeMatch(std::vector<Ptr<Player>> players, Ptr<BallInfo> ball, int seed,
                                             const LevelInfo& newLevel, Ptr<Player> goalkeeper,
                                             const SingleMatchSettings& settings, int personalBest) {
    singleMatchSettings = settings;
    gemPriceForExtraLife = settings.livesPrice;
    hasVideoAd = true;
    isBuyingLife = false;
    isClosed = false;
    matchInfo = MakePtr<SinglePlayerMatchInfo>(ball ? std::move(ball) : MakePtr<BallInfo>(), settings.numberOfLives,
                                               std::move(players));
    SetUp(NewGuid(), seed, newLevel, settings.matchSettings, std::move(goalkeeper));
    specialTargets = {{.Scale = {7.6f, 0.4f, 0.4f}, .Type = SpecialTargetType::Crossbar, .Points = 100}};
    PersonalBest = bestBefore = personalBest;
    shouldShowVideoAdOnMatchEnd = false;
    ShouldShowPausePopup = true;
    ModeOfScene = MatchMode::Single;
}

void SingleplayerMatchModel::RestartSingle(Done onDone) {
    ExitSingleMatch(false, Bind(this, [this, onDone] { PlaySingle(onDone); }));
}

void SingleplayerMatchModel::ExitSingleMatch(bool claimCoins, Callback<void()> onDone) {
    isClosed = true;
    EverEnded().SetValue(true);
    const bool isAwaited = bool(onDone);
    SocketIOSession::Instance().Ask(
        MessageEvents::SinglePlayerMatchFinished,
        WriteRecordJson(SinglePlayerMatchFinished{.score = score, .coins = CurrentCoins(), .claimCoins = claimCoins}),
        [](const Json&) {}, std::move(onDone), isAwaited);
}

void SingleplayerMatchModel::FinishSinglePlayer() {
    MatchModelEvents::FinishMatch.Dispatch(matchInfo, 0, nullptr, 0);
    ExitSingleMatch(true);
}

void SingleplayerMatchModel::Clear() {
    GameModel::Clear();
    matchInfo = nullptr;
    singleMatchSettings = {};
    Forget();
    hasVideoAd = false;
    isBuyingLife = false;
    ShouldShowPausePopup = false;
    gemPriceForExtraLife.clear();
}

// --- A shot ---

void SingleplayerMatchModel::StartScenario() {
    matchInfo->HandleNextScenarioStart();
    ScoredMatchModel::StartScenario();
}

void SingleplayerMatchModel::HandleGoalScored(GoalType goalType) {
    ScoredMatchModel::HandleGoalScored(goalType);
    if (goalType == GoalType::ExtraLifeTarget)
        ++matchInfo->Lives;
}

void SingleplayerMatchModel::FinishScenario() {
    const bool isGoal = ScenarioOutcome() == ScenarioOutcomes::Goal;
    if (!isGoal && !SimulationSettings::I()->DebugModeEnabled) {
        --matchInfo->Lives;
        ++totalMisses;
    }
    IncreaseGoalkeeperDifficulty();
    if (!isGoal)
        comboLength = 0;
    UpdateMatchStatus();
}

void SingleplayerMatchModel::IncreaseGoalkeeperDifficulty() {
    if (!ShouldGoalkeeperBeActive())
        return;
    for (Stat& stat : CurrentGoalkeeper()->GetPlayerMessage()->playerInfo.levelInfo.stats)
        if (stat.typeId == StatType::Reflex || stat.typeId == StatType::Reach || stat.typeId == StatType::Strength)
            stat.value =
                Clamp(std::ceil(stat.value + level.goalkeeperProgression.difficultyIncreaseSpeed), 0.0f, 100.0f);
}

void SingleplayerMatchModel::UpdateMatchStatus() {
    const UpdateSingleMatchStatusMessage message{.goals = totalGoals,
                                                 .misses = totalMisses,
                                                 .status = MatchModelUtil::GetMatchStatusString(GetMatchStatus()),
                                                 .score = score,
                                                 .shot = FinishedShot()};
    SocketIOSession::Instance().Ask(
        MessageEvents::UpdateSinlgeMatchStatus, WriteRecordJson(message),
        [this, reported = score, match = matchInfo](const Json& answer) {
            if (!answer.IsObject())
                throw InvalidOperationException("The server doesn't count the shot.");
            if (match == matchInfo)
                PersonalBest = std::max(PersonalBest, reported);
        },
        Bind(this, [this, match = matchInfo] {
            if (match == matchInfo) // a later match doesn't want to hear of this one
                MatchModelEvents::OnMatchStatustReceived.Dispatch(match);
        }),
        false);
}

// --- Lives ---

int SingleplayerMatchModel::LivesOfVideo() {
    const Placement* const placement = VideoAdsService::Instance().GetPlacement(VideoAdsModel::SinglePlayerNoLivesPlacement);
    if (placement)
        for (const VideoAdReward& reward : placement->clientData.rewards)
            if (reward.guaranteedReward)
                return reward.guaranteedReward->numberOfSingleplayerLives.value_or(0);
    return 0;
}

bool SingleplayerMatchModel::HasVideoAd() const {
    return hasVideoAd && VideoAdsService::Instance().HasVideoAdReady(VideoAdsModel::SinglePlayerNoLivesPlacement) &&
           LivesOfVideo() > 0;
}

std::optional<std::int64_t> SingleplayerMatchModel::GemPriceForExtraLife() const {
    if (gemPriceForExtraLife.empty())
        return std::nullopt;
    return gemPriceForExtraLife.front();
}

void SingleplayerMatchModel::BuyExtraLife() {
    const std::optional<std::int64_t> price = GemPriceForExtraLife();
    if (!price || isBuyingLife)
        return;
    isBuyingLife = true;
    SocketIOSession::Instance().Ask(
        MessageEvents::BuyExtraLifeSingleplayer, WriteRecordJson(BuySingleMatchRequest{*price}),
        [](const BuySingleMatchLifeResponse& response) {
            if (!response.currencies) // a refusal
                throw InvalidOperationException("The answer has no money.");
            ResourcesModel::Instance().UpdateCurrencies(response.currencies);
            return true;
        },
        Bind(this, [this, match = matchInfo](bool isBought) {
            if (match != matchInfo)
                return;
            isBuyingLife = false;
            if (!isBought)
                return;
            gemPriceForExtraLife.erase(gemPriceForExtraLife.begin());
            AddExtraLives(1);
        }));
}

void SingleplayerMatchModel::ExtraLivesGainedFromVideoAd(int amount) {
    hasVideoAd = false;
    shouldShowVideoAdOnMatchEnd = true;
    AddExtraLives(amount);
}

void SingleplayerMatchModel::AddExtraLives(int amount) {
    matchInfo->Lives += amount;
    ExtraLifeGained.Dispatch();
}

void SingleplayerMatchModel::WatchVideoForExtraLife(Done onDone) {
    shouldShowVideoAdOnMatchEnd = false;
    VideoAdsService::Instance().PlayVideoForSinglePlayerNoLives(
        CurrentCoins(), Bind(this, [onDone](const std::optional<SinglePlayerNoLivesResponse>& answer, bool wasWatched) {
            if (onDone)
                onDone(wasWatched && answer && answer->success);
        }));
}

// --- Coins ---

std::int64_t SingleplayerMatchModel::CurrentCoins() const { return CurrentMilestone(singleMatchSettings, score).coins; }

std::optional<SingleplayerCoinsMilestone> SingleplayerMatchModel::NextMilestone() const {
    return ::NextMilestone(singleMatchSettings, score);
}

// --- What all modes tell ---

bool SingleplayerMatchModel::ShouldGoalkeeperBeActive() const {
    return ScoredMatchModel::ShouldGoalkeeperBeActive() || SimulationSettings::I()->ForceEnableGoalkeeper;
}

bool SingleplayerMatchModel::ShouldWallBeActive() const {
    return ScoredMatchModel::ShouldWallBeActive() || SimulationSettings::I()->ForceEnableWall;
}

ScenarioOutcomes SingleplayerMatchModel::ScenarioOutcome() const {
    return matchInfo ? matchInfo->ScenarioOutcome : ScenarioOutcomes::NotDecided;
}

void SingleplayerMatchModel::SetScenarioOutcome(ScenarioOutcomes value) { matchInfo->ScenarioOutcome = value; }
