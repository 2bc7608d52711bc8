#pragma once

#include "records/login/UserRecords.h"

// Friends and challenges between them, as the game server sends them.
namespace Kavrin::Torvane::Social {

enum class ChallengeUserStatus {
    OK = 1,
    UserIsAlreadyInChallenge = 2,
    ChallengeeNotOnline = 3,
    ChallengeeIsAlreadyInChallenge = 4,
    ChallengeeIsInMatch = 5,
};
REFLECT_ENUM(ChallengeUserStatus, OK, UserIsAlreadyInChallenge, ChallengeeNotOnline, ChallengeeIsAlreadyInChallenge,
             ChallengeeIsInMatch);

enum class RespondToChallenegStatus {
    OK = 1,
    ChallengerNotOnline = 2,
    ChallengerCanceledChallenge = 3,
};
REFLECT_ENUM(RespondToChallenegStatus, OK, ChallengerNotOnline, ChallengerCanceledChallenge);

enum class CancelChallengeResponseStatus {
    OK = 1,
    Failed = 2,
};
REFLECT_ENUM(CancelChallengeResponseStatus, OK, Failed);

// How long the friend who invites waits for an answer.
inline constexpr int InvitationSeconds = 45;

struct GetFriendsRequest {
    std::vector<SnIdentity> friendsSnIdentities;

    REFLECT(GetFriendsRequest, friendsSnIdentities);
};

struct AsyncChallengeScore {
    std::int64_t userId = 0;
    int score = 0;

    REFLECT(AsyncChallengeScore, userId, score);
};

struct AsyncChallengeInfo {
    Ptr<AsyncChallengeScore> chalengerScore; // a side that hasn't played has none
    Ptr<AsyncChallengeScore> chalengeeScore;
    std::string challengeId;

    REFLECT(AsyncChallengeInfo, chalengerScore, chalengeeScore, challengeId);
};

struct FriendWithScore {
    UserInfo friend_;
    bool online = false;
    int myWins = 0;
    int friendWins = 0;
    std::vector<AsyncChallengeInfo> asyncChallengesInfos;

    template <class Builder>
    static void DescribeOwnType(Builder& type) {
        type.Field("friend", &FriendWithScore::friend_)
            .Field("online", &FriendWithScore::online)
            .Field("myWins", &FriendWithScore::myWins)
            .Field("friendWins", &FriendWithScore::friendWins)
            .Field("asyncChallengesInfos", &FriendWithScore::asyncChallengesInfos);
    }
};

struct GetFriendsResponse {
    std::vector<FriendWithScore> friends;

    REFLECT(GetFriendsResponse, friends);
};

struct NotifyMyFriendsRequest {
    std::vector<SnIdentity> friendsSnIdentities;

    REFLECT(NotifyMyFriendsRequest, friendsSnIdentities);
};

struct NotifyMyFriendsResponse {
    std::vector<UserInfo> onlineFriends;
    bool asyncChallengeExists = false;

    REFLECT(NotifyMyFriendsResponse, onlineFriends, asyncChallengeExists);
};

struct FriendOnlineBroadcast {
    UserInfo friend_;

    template <class Builder>
    static void DescribeOwnType(Builder& type) {
        type.Field("friend", &FriendOnlineBroadcast::friend_);
    }
};

struct ChallengeUserRequest {
    std::int64_t userId = 0;

    REFLECT(ChallengeUserRequest, userId);
};

struct ChallengeUserResponse {
    ChallengeUserStatus status{};
    std::string challengeId;
    Ptr<UserInfoExtended> challengeeUserInfo;
    std::int64_t invitationDurationInSeconds = 0;

    REFLECT(ChallengeUserResponse, status, challengeId, challengeeUserInfo, invitationDurationInSeconds);
};

struct ChallengeReceivedBroadcast {
    std::string challengeId;
    UserInfo challenger;

    REFLECT(ChallengeReceivedBroadcast, challengeId, challenger);
};

struct AcknowledgeAsyncChallengeResultRequest {
    std::string challengeId;

    REFLECT(AcknowledgeAsyncChallengeResultRequest, challengeId);
};

struct RespondToChallengeRequest {
    std::string challengeId;
    bool accept = false;

    REFLECT(RespondToChallengeRequest, challengeId, accept);
};

struct RespondToChallengeResponse {
    RespondToChallenegStatus status{};

    REFLECT(RespondToChallengeResponse, status);
};

struct CancelChallengeRequest {
    std::string challengeId;

    REFLECT(CancelChallengeRequest, challengeId);
};

struct CancelChallengeResponse {
    CancelChallengeResponseStatus status{};

    REFLECT(CancelChallengeResponse, status);
};

} // namespace Kavrin::Torvane::Social
