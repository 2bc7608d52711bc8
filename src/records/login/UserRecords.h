#pragma once

#include "platform/base/Reflect.h"

#include <cstdint>
#include <string>
#include <vector>

// Players as the game server describes them, and the requests about accounts.

enum class SocialNetworkType {
    UNDEFINED_SN_TYPE = 0,
    FACEBOOK = 2,
    GAME_CENTER = 6,
    GOOGLE_PLUS = 7,
    RECOVER_ACCOUNT = 100,
};
REFLECT_ENUM(SocialNetworkType, UNDEFINED_SN_TYPE, FACEBOOK, GAME_CENTER, GOOGLE_PLUS, RECOVER_ACCOUNT);

struct ChangeLocalesRequest {
    std::string locale; // "de_DE"

    REFLECT(ChangeLocalesRequest, locale);
};

namespace Kavrin::Torvane {

enum class LinkStatus {
    Ok = 1,
    AccountInUse = 2,
    Error = 3,
};
REFLECT_ENUM(LinkStatus, Ok, AccountInUse, Error);

struct SnIdentity {
    SocialNetworkType type = SocialNetworkType::UNDEFINED_SN_TYPE;
    std::string id; // within that network

    REFLECT(SnIdentity, type, id);
};

struct UserIdentity {
    std::int64_t userId = 0;
    std::vector<SnIdentity> snIdentities;

    REFLECT(UserIdentity, userId, snIdentities);
};

struct UserInfo {
    UserIdentity userIdentity;
    std::string name;
    std::string image;

    REFLECT(UserInfo, userIdentity, name, image);
};

struct UserInfoExtended {
    UserInfo userInfo;
    int trophiesTotal = 0;
    int currentDivision = 0;

    REFLECT(UserInfoExtended, userInfo, trophiesTotal, currentDivision);
};

struct UserStats {
    std::int64_t duelWon = 0;
    std::int64_t duelLost = 0;
    int currentWinningStreak = 0;
    int maximalWinningStreak = 0;
    std::int64_t singlePlayerPersonalBest = 0;

    REFLECT(UserStats, duelWon, duelLost, currentWinningStreak, maximalWinningStreak, singlePlayerPersonalBest);
};

struct GetUserRequest {
    std::int64_t userId = 0;

    REFLECT(GetUserRequest, userId);
};

struct GetUserResponse {
    Ptr<UserInfoExtended> userInfoExtended;
    UserStats userStats;

    REFLECT(GetUserResponse, userInfoExtended, userStats);
};

struct LinkSNRequest {
    SnIdentity snIdentity;
    bool forceLinking = false;

    REFLECT(LinkSNRequest, snIdentity, forceLinking);
};

// The identities are those that the account has after the request.
struct LinkSNResponse {
    LinkStatus status{};
    std::vector<SnIdentity> snIdentities;

    REFLECT(LinkSNResponse, status, snIdentities);
};

struct UnlinkSNRequest {
    SnIdentity snIdentity;

    REFLECT(UnlinkSNRequest, snIdentity);
};

struct UnlinkSNResponse {
    LinkStatus status{};
    std::vector<SnIdentity> snIdentities;

    REFLECT(UnlinkSNResponse, status, snIdentities);
};

struct GetRecoveryCodeResponse {
    SnIdentity snIdentity; // its id is the code that the player gets to see

    REFLECT(GetRecoveryCodeResponse, snIdentity);
};

// A friend who came through the player's invitation, and the lives for it.
struct LifeFromReferral {
    UserInfo referral;
    int amount = 0;

    REFLECT(LifeFromReferral, referral, amount);
};

} // namespace Kavrin::Torvane
