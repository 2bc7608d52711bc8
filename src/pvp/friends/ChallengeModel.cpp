#include "pvp/friends/ChallengeModel.h"

#include "core/time/NTime.h"
#include "online/channel/SocketIOSession.h"
#include "pvp/friends/AsyncChallengeMatchModel.h"

using namespace Kavrin::Torvane::Social;
using Kavrin::Util::BaseLib::NTime;

void ChallengeModel::Initialize(const LoginResponse& response) {
    GameModel::Initialize(response);
    SocketIOSession::Instance().Subscribe(MessageEvents::ChallengeReceived, Bind<&ChallengeModel::OnChallengeReceived>(this));
}

void ChallengeModel::Clear() {
    GameModel::Clear();
    RemoveActiveChallenge();
    // Whoever still waited for a match waits no more.
    OnChallengeStarted.Clear();
}

void ChallengeModel::Listen(bool listens) {
    SocketIOSession& session = SocketIOSession::Instance();
    const auto handler = Bind<&ChallengeModel::OnMatchStartingReceived>(this);
    if (listens)
        session.Subscribe(MessageEvents::ChallengeMatchStarting, handler);
    else
        session.Unsubscribe(MessageEvents::ChallengeMatchStarting, handler);
}

void ChallengeModel::RemoveActiveChallenge() {
    Listen(false);
    activeChallengeId.clear();
}

void ChallengeModel::ChallengeFriend(const UserInfo& one, Challenged onDone) {
    SocketIOSession::Instance().Ask(
        MessageEvents::ChallengeUser, WriteRecordJson(ChallengeUserRequest{one.userIdentity.userId}),
        [this](const ChallengeUserResponse& answer) {
            if (answer.status == ChallengeUserStatus::OK) {
                activeChallengeId = answer.challengeId;
                InvitationExpiration = NTime::Now() + TimeSpan::FromSeconds(double(answer.invitationDurationInSeconds));
                Listen(true);
            }
            return std::tuple(answer.status, answer.challengeeUserInfo, InvitationExpiration);
        },
        std::move(onDone));
}

void ChallengeModel::Respond(bool accept, Callback<void(RespondToChallenegStatus)> onDone) {
    SocketIOSession::Instance().Ask(
        MessageEvents::RespondToChallenge, WriteRecordJson(RespondToChallengeRequest{activeChallengeId, accept}),
        [](const RespondToChallengeResponse& answer) { return answer.status; },
        Bind(this, [this, accept, onDone](RespondToChallenegStatus status) {
            if (accept && status != RespondToChallenegStatus::OK)
                Listen(false);
            if (onDone)
                onDone(status);
        }));
}

// The match may start before the answer has come.
void ChallengeModel::AcceptActiveChallenge(Callback<void(RespondToChallenegStatus)> onDone) {
    Listen(true);
    Respond(true, std::move(onDone));
}

void ChallengeModel::RefuseActiveChallenge(Callback<void(RespondToChallenegStatus)> onDone) { Respond(false, std::move(onDone)); }

void ChallengeModel::CancelChallenge(Callback<void(CancelChallengeResponseStatus)> onDone) {
    SocketIOSession::Instance().Ask(
        MessageEvents::CancelChallenge, WriteRecordJson(CancelChallengeRequest{activeChallengeId}),
        [this](const CancelChallengeResponse& answer) {
            if (answer.status == CancelChallengeResponseStatus::OK)
                RemoveActiveChallenge();
            return answer.status;
        },
        std::move(onDone));
}

void ChallengeModel::OnChallengeReceived(const std::string& json) {
    const auto challenge = ReadJson<ChallengeReceivedBroadcast>(json);
    activeChallengeId = challenge.challengeId;
    ChallengeReceivedEventArgs args(this, challenge.challenger);
    Dispatch(ChallengeReceived, args);
}

void ChallengeModel::OnMatchStartingReceived(const std::string& json) {
    Listen(false);
    OnChallengeStarted.Dispatch(MakePtr<MatchStartingResponse>(ReadJson<MatchStartingResponse>(json)));
}

static Callback<void(bool)> IfStarted(Callback<void()> onStarted) {
    return Bind([onStarted](bool isStarted) {
        if (isStarted && onStarted)
            onStarted();
    });
}

void ChallengeModel::SendAsyncChallenge(std::int64_t userId, Callback<void()> onStarted) {
    SocketIOSession::Instance().Ask(
        MessageEvents::AsyncChallengeUser, WriteRecordJson(AsyncChallengeUserRequest{userId}),
        [](const AsyncChallengeUserResponse& answer) {
            if (answer.success)
                AsyncChallengeMatchModel::Instance().StartDuel(*answer.matchStarting, false, nullptr);
            return answer.success;
        },
        IfStarted(std::move(onStarted)));
}

void ChallengeModel::SendAsyncAnswer(const std::string& challengeId, Callback<void()> onStarted) {
    SocketIOSession::Instance().Ask(
        MessageEvents::AsyncAnswer, WriteRecordJson(RespondToAsyncChallengeRequest{challengeId}),
        [](const RespondToAsyncChallengeResponse& answer) {
            if (answer.success)
                AsyncChallengeMatchModel::Instance().StartDuel(*answer.matchStarting, true, answer.opponentStats);
            return answer.success;
        },
        IfStarted(std::move(onStarted)));
}
