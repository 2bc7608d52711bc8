#pragma once

#include "pvp/arenas/WaitingForOpponentPopup.h"
#include "records/pvp/ArenaRecords.h"

// The search for a rival in an arena. When he is found both pay, and the match begins.
class WaitingForUnknownOpponentPopup final : public WaitingForOpponentPopup {
public:
    static constexpr int WaitingForOpponentMaxSeconds = 30;

    // The opponent is a stand-in until there is one.
    static void Show(const MatchClubInfo& opponent, const Ptr<ArenaInfo>& arena, const Ptr<BallInfo>& ball);

protected:
    void SetupView(Phase phase, const MatchClubInfo& opponent) override;
    void OnBtnCancelClick() override;
    void OnCountdownFinished() override;

private:
    void OnArenaEntered(Ptr<MatchStartingResponse> match);
    void Leave();

    Ptr<ArenaInfo> arenaInfo;

    REFLECTED(WaitingForUnknownOpponentPopup);
};
