#pragma once

#include "match/controllers/MatchModelEvents.h"
#include "pvp/match/RivalMatchController.h"

class AsyncChallengeMatchModel;
class MatchControllerManager;

// Runs a challenge that is played alone: shots for as long as the clock runs, then the result goes to the server.
class AsyncChallengeMatchController final : public RivalMatchController {
public:
    // From now on the battle scene opened for such a match runs this.
    static void Register();

protected:
    void GoOn() override;

private:
    void Initialize(MatchControllerManager& scene);
    Routine StartCountdown();
    void FinishMatch();
    void OnMatchTimeIsUpReceived(MatchModelEvents::Info match);
    void OnMatchFinishedReceived(Ptr<Kavrin::Torvane::UserInfoExtended> opponent, Ptr<MatchStats> mine, bool hasOpponentScore,
                                 Ptr<MatchStats> theirs);

    AsyncChallengeMatchModel* matchModel = nullptr;

    REFLECTED(AsyncChallengeMatchController);
};
