#include "pvp/friends/FriendChallenges.h"

#include "online/channel/SocketIOSession.h"
#include "online/feedback/ButtonClick.h"
#include "online/scenes/SceneManagerTX.h"
#include "pvp/arenas/WaitingForFriendPopup.h"
#include "pvp/friends/ChallengeModel.h"
#include "squad/balls/BallsModel.h"
#include "ui/popups/Toaster.h"

using Kavrin::Torvane::SceneManagerTX;
using Kavrin::Torvane::Social::AcknowledgeAsyncChallengeResultRequest;
using State = FriendsModel::FriendChallengeState;

static void ShowInvitation(ChallengeModel::ChallengeUserStatus status, const Ptr<ChallengeModel::UserInfoExtended>& invited, DateTime end) {
    if (status == ChallengeModel::ChallengeUserStatus::OK && invited)
        WaitingForFriendPopup::Show(*invited, BallsModel::Instance().SelectedBall(), end);
    else
        Toaster::ToastLocalized("challenger_cannot_challenge_friend_toast");
}

void FriendChallenges::Go(const FriendsModel::FriendWithScore& one, State state, Callback<void()> onChanged) {
    TellButtonClick("socialHub", "ChallengeButton");
    const std::int64_t id = one.friend_.userIdentity.userId;
    ChallengeModel& challenges = ChallengeModel::Instance();
    if (state == State::ChallengeCompleted) {
        SocketIOSession::Instance().SendMessage(
            MessageEvents::AcknowledgeAsyncChallengeResult,
            WriteRecordJson(AcknowledgeAsyncChallengeResultRequest{one.asyncChallengesInfos.front().challengeId}),
            Bind([id, onChanged](const std::string&) {
                FriendsModel::Instance().RemoveFirstChallenge(id);
                if (onChanged)
                    onChanged();
            }),
            true);
    } else if (one.online) {
        challenges.ChallengeFriend(one.friend_, Bind<&ShowInvitation>());
    } else if (state != State::ChallengeNotSent) {
        challenges.SendAsyncAnswer(one.asyncChallengesInfos.front().challengeId, Bind<&SceneManagerTX::OpenBattleScene>());
    } else {
        challenges.SendAsyncChallenge(id, Bind<&SceneManagerTX::OpenBattleScene>());
    }
}
