#pragma once

#include "records/login/UserRecords.h"

// The tables of players, as the game server sends them.

enum class LeaderboardType { Weekly = 0, Global = 1, Friends = 2 };
REFLECT_ENUM(LeaderboardType, Weekly, Global, Friends);

struct LeaderboardMember {
    int position = 0; // from 1 on
    Kavrin::Torvane::UserInfo userInfo;
    std::int64_t bestScore = 0; // points of the week, or trophies

    REFLECT(LeaderboardMember, position, userInfo, bestScore);
};

struct Leaderboard {
    std::int64_t expiresAt = 0; // the season's end, in milliseconds since 1970
    std::vector<LeaderboardMember> members;
    bool seasonActive = false;

    REFLECT(Leaderboard, expiresAt, members, seasonActive);
};

struct GetLeaderboardsRequest {
    std::vector<Kavrin::Torvane::SnIdentity> friendsToShowUserIds;

    REFLECT(GetLeaderboardsRequest, friendsToShowUserIds);
};

struct GetLeaderboardsResponse {
    Ptr<Leaderboard> weekly;
    Ptr<Leaderboard> global;
    Ptr<Leaderboard> friends;

    REFLECT(GetLeaderboardsResponse, weekly, global, friends);
};
