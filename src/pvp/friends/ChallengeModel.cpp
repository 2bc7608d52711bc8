#include "pvp/friends/ChallengeModel.h"

#include "core/logger/NLog.h"
#include "core/time/NTime.h"
#include "online/channel/SocketIOSession.h"
#include "pvp/friends/AsyncChallengeMatchModel.h"

using namespace Kavrin::Torvane::Social;
using Kavrin::Util::BaseLib::NTime;

// What can't be read is a refusal: who has asked must hear of it.
template <class Answer>
static Answer ReadAnswer(const std::string& json) {
    try {
        return ReadJson<Answer>(json);
    } catch (const std::exception& exception) {
        NLog::Logger().Error(exception);
        return {};
    }
}

void ChallengeModel::Initialize(const LoginResponse& response) {
    GameModel::Initialize(response);
    SocketIOSession::Instance().Subscribe(MessageEvents::ChallengeReceived, Bind<&ChallengeModel::OnChallengeReceived>(this));
}

void ChallengeModel::Clear() {
    GameModel::Clear();
    RemoveActiveChallenge();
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
    SocketIOSession::Instance().SendMessage(
        MessageEvents::ChallengeUser, WriteRecordJson(ChallengeUserRequest{one.userIdentity.userId}),
        Bind(this, [this, onDone](const std::string& json) {
            const auto answer = ReadAnswer<ChallengeUserResponse>(json);
            if (answer.status == ChallengeUserStatus::OK) {
                activeChallengeId = answer.challengeId;
                InvitationExpiration = NTime::Now() + TimeSpan::FromSeconds(double(answer.invitationDurationInSeconds));
                Listen(true);
            }
            if (onDone)
                onDone(answer.status, answer.challengeeUserInfo, InvitationExpiration);
        }),
        true);
}

void ChallengeModel::Respond(bool accept, Callback<void(RespondToChallenegStatus)> onDone) {
    SocketIOSession::Instance().SendMessage(
        MessageEvents::RespondToChallenge, WriteRecordJson(RespondToChallengeRequest{activeChallengeId, accept}),
        Bind(this, [this, accept, onDone](const std::string& json) {
            const RespondToChallenegStatus status = ReadAnswer<RespondToChallengeResponse>(json).status;
            if (accept && status != RespondToChallenegStatus::OK)
                Listen(false);
            if (onDone)
                onDone(status);
        }),
        true);
}

// The match may start before the answer has come.
void ChallengeModel::AcceptActiveChallenge(Callback<void(RespondToChallenegStatus)> onDone) {
    Listen(true);
    Respond(true, std::move(onDone));
}

void ChallengeModel::RefuseActiveChallenge(Callback<void(RespondToChallenegStatus)> onDone) { Respond(false, std::move(onDone)); }

void ChallengeModel::CancelChallenge(Callback<void(CancelChallengeResponseStatus)> onDone) {
    SocketIOSession::Instance().SendMessage(
        MessageEvents::CancelChallenge, WriteRecordJson(CancelChallengeRequest{activeChallengeId}),
        Bind(this, [this, onDone](const std::string& json) {
            const CancelChallengeResponseStatus status = ReadAnswer<CancelChallengeResponse>(json).status;
            if (status == CancelChallengeResponseStatus::OK)
                RemoveActiveChallenge();
            if (onDone)
                onDone(status);
        }),
        true);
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

void ChallengeModel::SendAsyncChallenge(std::int64_t userId, Callback<void()> onStarted) {
    SocketIOSession::Instance().SendMessage(MessageEvents::AsyncChallengeUser, WriteRecordJson(AsyncChallengeUserRequest{userId}),
                                            Bind(this, [onStarted](const std::string& json) {
                                                const auto answer = ReadAnswer<AsyncChallengeUserResponse>(json);
                                                if (!answer.success)
                                                    return;
                                                AsyncChallengeMatchModel::Instance().StartDuel(*answer.matchStarting, false, nullptr);
                                                if (onStarted)
                                                    onStarted();
                                            }),
                                            true);
}

void ChallengeModel::SendAsyncAnswer(const std::string& challengeId, Callback<void()> onStarted) {
    SocketIOSession::Instance().SendMessage(
        MessageEvents::AsyncAnswer, WriteRecordJson(RespondToAsyncChallengeRequest{challengeId}),
        Bind(this, [onStarted](const std::string& json) {
            const auto answer = ReadAnswer<RespondToAsyncChallengeResponse>(json);
            if (!answer.success)
                return;
            AsyncChallengeMatchModel::Instance().StartDuel(*answer.matchStarting, true, answer.opponentStats);
            if (onStarted)
                onStarted();
        }),
        true);
}
