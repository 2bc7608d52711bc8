#include "pvp/match/PvPMatchInfo.h"

#include "squad/cards/Player.h"

static std::vector<Ptr<Player>> PlayersOf(const Ptr<MatchClubInfo>& club) {
    std::vector<Ptr<Player>> players;
    if (club)
        for (const Ptr<PlayerMessage>& card : club->players)
            players.push_back(MakePtr<Player>(card));
    return players;
}

PvPMatchInfo::PvPMatchInfo(bool isUserHome, Ptr<MatchClubInfo> mine, Ptr<MatchClubInfo> other, int maxGameTime, MatchMode mode,
                           Ptr<MatchStats> opponentStats)
    : RemainingSeconds(maxGameTime), IsHome(isUserHome), OpponentScore(opponentStats ? opponentStats->score : 0),
      MaxGameTime(maxGameTime), OpponentMatchStats(std::move(opponentStats)), OpponentClub(std::move(other)),
      MyClub(std::move(mine)), opponentPlayers(PlayersOf(OpponentClub)), myPlayers(PlayersOf(MyClub)), myBall(MyClub->ball),
      opponentBall(OpponentClub ? OpponentClub->ball : nullptr), mode(mode) {}

void PvPMatchInfo::HandleNextScenarioStart() {
    ++ShotNumber;
    ScenarioOutcome = ScenarioOutcomes::NotDecided;
}

void PvPMatchInfo::UpdateMatchStatus(const UpdateMatchStatusResponse& status) {
    MaxGameTime = status.maxGameTime;
    RemainingSeconds = status.remainingSeconds;
    OpponentShotInfo = IsHome ? status.awayShot : status.homeShot;
    OpponentScore = IsHome ? status.awayScore : status.homeScore;
}

void PvPMatchInfo::UpdateMatchStatus(const MatchFinishedResponse& result) {
    NewLeaderboardFragment = result.newLeaderboardFragment;
    OldLeaderboardPosition = result.oldLeaderboardPosition;
    MyMatchStats = IsHome ? result.homeMatchStats : result.awayMatchStats;
    OpponentMatchStats = IsHome ? result.awayMatchStats : result.homeMatchStats;
}

void PvPMatchInfo::UpdateMatchStatus(const ActivePvpMatch& match) {
    const MatchStartingResponse& start = *match.matchStartingResponse;
    MyClub = IsHome ? start.homeClub : start.awayClub;
    OpponentClub = IsHome ? start.awayClub : start.homeClub;
    MyMatchStats = IsHome ? match.homeMatchStats : match.awayMatchStats;
    OpponentMatchStats = IsHome ? match.awayMatchStats : match.homeMatchStats;
    ShotNumber = MyMatchStats ? MyMatchStats->shots : 0;
    OpponentScore = OpponentMatchStats ? OpponentMatchStats->score : 0;
}

bool PvPMatchInfo::HasLeveledUpInLeaderboard(std::int64_t userId) const {
    if (NewLeaderboardFragment)
        for (const LeaderboardMember& member : NewLeaderboardFragment->members)
            if (member.userInfo.userIdentity.userId == userId)
                return member.position < OldLeaderboardPosition;
    return false;
}
