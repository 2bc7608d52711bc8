#pragma once

#include "pvp/arenas/WaitingForOpponentPopup.h"

namespace Kavrin::Torvane {
struct UserInfoExtended;
}

// The player has challenged a friend, who may answer until the clock runs out; or the friend's match is about to start.
class WaitingForFriendPopup final : public WaitingForOpponentPopup {
public:
    // The expiry is the invitation's, on the device's clock.
    static void Show(const Kavrin::Torvane::UserInfoExtended& opponent, const Ptr<BallInfo>& ball, DateTime expiry);
    static void Show(const MatchClubInfo& opponent, const Ptr<BallInfo>& ball, DateTime expiry);
    // The player has accepted a friend's challenge.
    static void ShowChallengeStarting(const Ptr<MatchStartingResponse>& match);
    static void ShowWaitingForFriendPopup();

protected:
    void SetupView(Phase phase, const MatchClubInfo& opponent) override;
    void OnBtnCancelClick() override;
    void OnCountdownFinished() override;

private:
    void Initialize(const Ptr<BallInfo>& ball, DateTime expiry);
    void OnChallengeStarted(Ptr<MatchStartingResponse> match);
    void Leave();

    REFLECTED(WaitingForFriendPopup);
};
