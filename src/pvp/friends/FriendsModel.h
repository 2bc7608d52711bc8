#pragma once

#include "login/networks/AccountManager.h"
#include "online/models/GameModel.h"
#include "records/login/FriendRecords.h"

#include <optional>

struct LoginResponse;

// The player's friends who play, too: who is there now, and how the challenges between them stand.
class FriendsModel final : public GameModel<FriendsModel> {
    using EventManager = Kavrin::Util::EventManagement::EventManager;

public:
    using FriendWithScore = Kavrin::Torvane::Social::FriendWithScore;
    using AsyncChallengeInfo = Kavrin::Torvane::Social::AsyncChallengeInfo;
    using UserInfo = Kavrin::Torvane::UserInfo;

    // Of the challenge that two friends play one after the other.
    enum class FriendChallengeState {
        ChallengeNotSent = 0,
        ChallengeSent = 1,
        ChallengeReceived = 2,
        ChallengeCompleted = 3,           // the friend has answered the player's
        ChallengeWaitingToComplete = 4, // the player has answered, the friend hasn't seen it yet
    };
    REFLECT_NESTED_ENUM(FriendChallengeState, ChallengeNotSent, ChallengeSent, ChallengeReceived, ChallengeCompleted,
                        ChallengeWaitingToComplete);

    struct FriendEventArgs : EventArgs {
        FriendEventArgs(FriendsModel* source, UserInfo user) : EventArgs(source), Friend(std::move(user)) {}

        const UserInfo Friend;
    };

    inline static const EventType OnlineFriendsFetched = EventManager::CreateEventType();
    inline static const EventType FriendCameOnline = EventManager::CreateEventType();

    // None while the server is asked.
    std::optional<std::vector<FriendWithScore>> FriendsWithScore;
    // The server has refused to tell: they are those from before.
    bool AreFriendsOutdated = false;
    bool AsyncChallengeExistsAtLogin = false;

    // Signs in to the account's networks, one after the other, and tells the friends there that the player has come.
    void Initialize(const LoginResponse& response) override;
    void Clear() override;
    void Subscribe() override;
    void Unsubscribe() override;
    using GameModel::Subscribe;
    using GameModel::Unsubscribe;

    // Ends in OnlineFriendsFetched.
    void GetOnlineFriends();
    std::vector<FriendWithScore> OnlineFriends() const;

    static FriendChallengeState DeterminateRendererState(const std::vector<AsyncChallengeInfo>& challenges);
    // There is something for the player to do or to see.
    static bool IsChallengeReceivedOrNeedsConfirmation(const FriendWithScore& one);
    // Forgets the friend's first challenge, whose result the player has seen.
    void RemoveFirstChallenge(std::int64_t friendId);

private:
    void FetchFromNextNetwork();
    void OnNetworkLoginDone();
    void OnFriendsFetched(EventArgs& args);
    void OnFriendOnline(const std::string& json);

    std::vector<SocialNetworkType> networksToLogIn;
    // Friends who came after the network was asked.
    std::vector<Kavrin::Torvane::SnIdentity> announced;
};
