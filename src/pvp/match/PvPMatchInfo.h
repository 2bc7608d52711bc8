#pragma once

#include "match/controllers/MatchModelEvents.h"
#include "records/pvp/PvPMatchRecords.h"

class Player;

// Both sides of a running match, as this player sees them.
class PvPMatchInfo final : public IMatchInfo {
public:
    PvPMatchInfo(bool isUserHome, Ptr<MatchClubInfo> myClub, Ptr<MatchClubInfo> opponentClub, int maxGameTime, MatchMode mode,
                 Ptr<MatchStats> opponentStats = nullptr);

    int ShotNumber = 0; // 1 for the first
    ScenarioOutcomes ScenarioOutcome = ScenarioOutcomes::NotDecided;
    int RemainingSeconds = 0; // on the server's clock
    const bool IsHome;
    int OpponentScore = 0;
    Ptr<ShotInfo> OpponentShotInfo; // the last one
    int MaxGameTime = 0;
    // From the end of the match on, and when it goes on after a new login.
    Ptr<MatchStats> OpponentMatchStats;
    Ptr<MatchStats> MyMatchStats;
    int OldLeaderboardPosition = 0;
    Ptr<Leaderboard> NewLeaderboardFragment;
    std::optional<int> OpenedArena; // by its level
    Ptr<MatchClubInfo> OpponentClub; // none when somebody plays alone
    Ptr<MatchClubInfo> MyClub;

    const std::vector<Ptr<Player>>& MyPlayers() const { return myPlayers; }
    const std::vector<Ptr<Player>>& OpponentPlayers() const { return opponentPlayers; }
    const Ptr<BallInfo>& MyBall() const { return myBall; }
    void SetMyBall(Ptr<BallInfo> ball) { myBall = std::move(ball); }
    const Ptr<BallInfo>& OpponentBall() const { return opponentBall; }
    const Kavrin::Torvane::UserInfoExtended& MyUser() const { return *MyClub->userInfoExtended; }
    const Kavrin::Torvane::UserInfoExtended& OpponentUser() const { return *OpponentClub->userInfoExtended; }

    void HandleNextScenarioStart();
    void UpdateMatchStatus(const UpdateMatchStatusResponse& status);
    void UpdateMatchStatus(const MatchFinishedResponse& result);
    void UpdateMatchStatus(const ActivePvpMatch& match);
    void UpdateRemainingSeconds(int value) { RemainingSeconds = value; }
    bool HasLeveledUpInLeaderboard(std::int64_t userId) const;

private:
    std::vector<Ptr<Player>> opponentPlayers;
    std::vector<Ptr<Player>> myPlayers;
    Ptr<BallInfo> myBall;
    Ptr<BallInfo> opponentBall;
    MatchMode mode;
};
