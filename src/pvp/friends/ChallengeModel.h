#pragma once

#include "online/models/GameModel.h"
#include "platform/base/DateTime.h"
#include "records/login/FriendRecords.h"

struct MatchStartingResponse;

// Challenges between friends: one that both play at the same time, and the start of those that each plays alone.
class ChallengeModel final : public GameModel<ChallengeModel> {
    using EventManager = Kavrin::Util::EventManagement::EventManager;

public:
    using ChallengeUserStatus = Kavrin::Torvane::Social::ChallengeUserStatus;
    using RespondToChallenegStatus = Kavrin::Torvane::Social::RespondToChallenegStatus;
    using CancelChallengeResponseStatus = Kavrin::Torvane::Social::CancelChallengeResponseStatus;
    using UserInfo = Kavrin::Torvane::UserInfo;
    using UserInfoExtended = Kavrin::Torvane::UserInfoExtended;

    struct ChallengeReceivedEventArgs : EventArgs {
        ChallengeReceivedEventArgs(ChallengeModel* source, UserInfo user) : EventArgs(source), Challenger(std::move(user)) {}

        const UserInfo Challenger;
    };

    inline static const EventType ChallengeReceived = EventManager::CreateEventType();

    // The friend has accepted, or the player has: who waits for that starts the match.
    Kavrin::Util::BaseLib::NDelegate<Ptr<MatchStartingResponse>> OnChallengeStarted;
    // On the device's clock.
    DateTime InvitationExpiration;

    void Initialize(const LoginResponse& response) override;
    void Clear() override;

    // The newest one that was sent or received; empty for none.
    const std::string& ActiveChallengeId() const { return activeChallengeId; }
    void RemoveActiveChallenge();
    void ChallengeExpired() { RemoveActiveChallenge(); }

    // With the friend's card, and until when he can answer.
    using Challenged = Callback<void(ChallengeUserStatus, const Ptr<UserInfoExtended>&, DateTime)>;
    void ChallengeFriend(const UserInfo& one, Challenged onDone);
    void AcceptActiveChallenge(Callback<void(RespondToChallenegStatus)> onDone);
    void RefuseActiveChallenge(Callback<void(RespondToChallenegStatus)> onDone);
    void CancelChallenge(Callback<void(CancelChallengeResponseStatus)> onDone);

    // The callbacks open the battle scene. Nobody is called when the server refuses.
    void SendAsyncChallenge(std::int64_t userId, Callback<void()> onStarted);
    void SendAsyncAnswer(const std::string& challengeId, Callback<void()> onStarted);

private:
    void Listen(bool listens);
    void Respond(bool accept, Callback<void(RespondToChallenegStatus)> onDone);
    void OnChallengeReceived(const std::string& json);
    void OnMatchStartingReceived(const std::string& json);

    std::string activeChallengeId;
};
