#pragma once

#include "events/EventMatchModel.h"
#include "online/models/GameModel.h"
#include "records/events/FreeKickRecords.h"
#include "store/rewards/StateAfterReward.h"

// A match of the cup: so many shots at one stage, and a pack for what each was worth. The server keeps count, too: after a lost
// connection the match goes on.
class FreeKickMatchModel final : public GameModel<FreeKickMatchModel>, public EventMatchModel {
public:
    std::vector<PackInfo> awardsWonInThisShot;

    // Asks for the match, which starts with the push "free_kick_match_starting". The callback gets whether there will be one.
    void Play(const std::string& eventId, int stageId, Callback<void(bool)> onDone);
    void FreeKickMatchStartingHandler(const std::string& message);
    void InitializeMatch(const FreeKickMatchStartingMessage& message);
    void InitializeActiveMatch(const ActiveFreeKickMatch& match);
    void InitializeMatchStatus(int shotsLeft) { numOfShotsLeft = shotsLeft; }

    void StartScenario() override;
    void HandleGoalScored(const std::vector<Ref<TargetRenderer>>& targetsHit) override;
    // Counts the shot, and tells the server how it went.
    void FinishScenario();
    void UpdateMatchStatus();
    // Opens the packs. The callback gets what the player had and has; nothing when the server refused.
    using Finished = Callback<void(const std::optional<StateBeforePayment>&, const std::optional<StateAfterPayment>&)>;
    void FinishMatch(Finished onDone);
    void Clear() override;

    std::string MatchModeString() const override { return "Free Kick Event"; }
    int ArenaOfLight() const override;
    bool IsMatchFinished() const { return numOfShotsLeft < 1; }
    int NumOfShotsLeft() const { return numOfShotsLeft; }
    int MaxNumOfShots() const { return maxNumOfShots; }
    const std::vector<EventRewardInfo>& PossibleRewards() const { return possibleRewards; }
    const std::vector<PackInfo>& WonRewards() const { return wonRewards; }

private:
    std::vector<PackInfo> RewardsFor(FreeKickGoalType type) const;

    int numOfShotsLeft = 0;
    int maxNumOfShots = 0;
    std::vector<EventRewardInfo> possibleRewards;
    std::vector<PackInfo> wonRewards;
};
