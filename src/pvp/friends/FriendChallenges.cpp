#include "pvp/friends/FriendChallenges.h"

#include "engine/resources/NResources.h"
#include "menu/scenes/SceneManagerTX.h"
#include "online/channel/SocketIOSession.h"
#include "online/feedback/ButtonClick.h"
#include "pvp/arenas/WaitingForFriendPopup.h"
#include "pvp/friends/ChallengeModel.h"
#include "squad/balls/BallsModel.h"
#include "ui/controls/NLabel.h"
#include "ui/popups/Toaster.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/text/LabelStyle.h"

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
    if (one.online) { // an earlier result stays until the player has seen it
        challenges.ChallengeFriend(one.friend_, Bind<&ShowInvitation>());
    } else if (state == State::ChallengeCompleted) {
        SocketIOSession::Instance().Ask(
            MessageEvents::AcknowledgeAsyncChallengeResult,
            WriteRecordJson(AcknowledgeAsyncChallengeResultRequest{one.asyncChallengesInfos.front().challengeId}),
            [](const Json&) {}, Bind([id, onChanged] {
                FriendsModel::Instance().RemoveFirstChallenge(id);
                if (onChanged)
                    onChanged();
            }));
    } else if (state != State::ChallengeNotSent) {
        challenges.SendAsyncAnswer(one.asyncChallengesInfos.front().challengeId, Bind<&SceneManagerTX::OpenBattleScene>());
    } else {
        challenges.SendAsyncChallenge(id, Bind<&SceneManagerTX::OpenBattleScene>());
    }
}

void FriendChallenges::ShowButton(const Ref<UISprite>& face, const Ref<NLabel>& words, bool isOnline, State state) {
    struct Look {
        const char* key;
        const char* face;
        const char* words;
    };
    const Look look = isOnline                             ? Look{"socialHub_online_friend_play", "yellow_button_mid", "ButtonGold"}
                      : state == State::ChallengeNotSent ? Look{"friendRenderer_send_challenge_button", "blue_button_mid", "ButtonBlue"}
                      : state == State::ChallengeReceived
                          ? Look{"socialHub_online_friend_play", "green_button_mid", "ButtonGreen"}
                          : Look{"friendRenderer_confirm_challenge_button", "green_button_mid", "ButtonGreen"};
    words->SetKeyTemplate(look.key);
    face->SetSpriteName(look.face);
    words->Label()->SetStyle(Kavrin::Util::EngineLib::NResources::Load<LabelStyle>(std::string("LabelStyles/") + look.words));
    words->Label()->SetEffectStyle(isOnline ? UILabel::Effect::None : UILabel::Effect::Outline); // dark words need none
}
