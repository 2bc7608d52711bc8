#pragma once

#include "match/controllers/MatchModelEvents.h"
#include "match/controllers/ScoredMatchModel.h"
#include "online/models/GameModel.h"
#include "records/match/SinglePlayerRecords.h"
#include "records/squad/BallRecords.h"

// A running solo match.
class SinglePlayerMatchInfo final : public IMatchInfo {
public:
    SinglePlayerMatchInfo(Ptr<BallInfo> ball, int lives, std::vector<Ptr<Player>> players)
        : Lives(lives), MyPlayers(std::move(players)), myBall(std::move(ball)) {}

    ScenarioOutcomes ScenarioOutcome = ScenarioOutcomes::NotDecided;
    int Lives;
    std::vector<Ptr<Player>> MyPlayers;
    int ShotNumber = 0; // 1 for the first

    const Ptr<BallInfo>& MyBall() const { return myBall; }
    void HandleNextScenarioStart();

private:
    Ptr<BallInfo> myBall;
};

// A solo match: free kicks for as long as the lives last. Goals bring points, and points bring coins. The server counts
// along, and outlives every scene: the model is still there when the match is over.
class SingleplayerMatchModel final : public GameModel<SingleplayerMatchModel>, public ScoredMatchModel {
public:
    using Done = Callback<void(bool)>;

    // Lives were bought, or promised for a video.
    Kavrin::Util::BaseLib::NDelegate<> ExtraLifeGained;
    // Whether the back key and a game that goes to the background pause the match.
    bool ShouldShowPausePopup = false;
    int PersonalBest = 0;
    // The best before this match was less.
    bool IsRecord() const { return score > bestBefore; }
    // This player knows what a solo match is. The device keeps it.
    static bool HasEverEnded();

    // --- The way in and out. The callbacks get whether there is a new match. ---

    void PlaySingle(Done onDone);
    void InitializeMatch(std::vector<Ptr<Player>> players, Ptr<BallInfo> ball, int seed, const LevelInfo& level,
                         Ptr<Player> goalkeeper, const SingleMatchSettings& settings, int personalBest);
    // Gives the coins up.
    void RestartSingle(Done onDone);
    void ExitSingleMatch(bool claimCoins, Callback<void()> onDone = nullptr);
    // With the coins.
    void FinishSinglePlayer();
    void Clear() override;

    bool HasMatchStarted() const override { return bool(matchInfo); }
    // The server was told that it is over: nothing leads back into it.
    bool IsClosed() const { return isClosed; }

    // --- A shot ---

    void StartScenario() override;
    void HandleGoalScored(GoalType goalType) override;
    void FinishScenario() override;

    // --- Lives ---

    int Lives() const { return matchInfo ? matchInfo->Lives : 0; }
    int MaxLives() const { return singleMatchSettings.numberOfLives; }
    bool LostAllLives() const { return Lives() < 1; }
    bool IsMatchFinished() const { return LostAllLives() && !HasOptionForExtraLIfe(); }
    bool HasVideoAd() const;
    std::optional<std::int64_t> GemPriceForExtraLife() const;
    bool HasOptionForExtraLIfe() const { return HasVideoAd() || GemPriceForExtraLife(); }
    void BuyExtraLife();
    // The answer to a purchase is on its way.
    bool IsBuyingLife() const { return isBuyingLife; }
    // At once; the video is owed until the match ends.
    void ExtraLivesGainedFromVideoAd(int amount);
    bool ShouldShowVideoAdOnMatchEnd() const { return shouldShowVideoAdOnMatchEnd; }
    // The callback gets whether it was seen and paid.
    void WatchVideoForExtraLife(Done onDone);
    // That a video brings.
    static int LivesOfVideo();

    // --- Coins ---

    std::int64_t CurrentCoins() const;
    // None when the coins don't grow any more.
    std::optional<SingleplayerCoinsMilestone> NextMilestone() const;

    // --- What all modes tell ---

    std::string MatchModeString() const override { return "Single"; }
    MatchMode GetMatchMode() const override { return MatchMode::Single; }
    bool ShouldGoalkeeperBeActive() const override;
    bool ShouldWallBeActive() const override;
    int ShotNumber() const override { return matchInfo ? matchInfo->ShotNumber : 0; }
    ScenarioOutcomes ScenarioOutcome() const override;
    void SetScenarioOutcome(ScenarioOutcomes value) override;
    const Ptr<BallInfo>& MyBall() const override { return matchInfo->MyBall(); }
    int TotalGoals() const { return totalGoals; }
    int TotalMissed() const { return totalMisses; }

protected:
    const std::vector<Ptr<Player>>& MyPlayers() const override { return matchInfo->MyPlayers; }

private:
    void IncreaseGoalkeeperDifficulty();
    void UpdateMatchStatus();
    void AddExtraLives(int amount);

    Ptr<SinglePlayerMatchInfo> matchInfo;
    SingleMatchSettings singleMatchSettings;
    std::vector<std::int64_t> gemPriceForExtraLife; // the next one first
    int bestBefore = 0;
    bool isClosed = false;
    bool isBuyingLife = false;
    bool hasVideoAd = false;
    bool shouldShowVideoAdOnMatchEnd = false;
};
