#include "pvp/friends/FriendChallengeNotification.h"

#include "core/time/NTime.h"
#include "engine/debug/Commands.h"
#include "online/feedback/ButtonClick.h"
#include "pvp/arenas/WaitingForFriendPopup.h"
#include "pvp/friends/ChallengeModel.h"
#include "settings/localization/NLocalization.h"
#include "ui/components/GuiUtil.h"
#include "ui/input/MouseEvents.h"
#include "ui/popups/PopupController.h"
#include "ui/popups/SpinnerPopup.h"
#include "ui/popups/Toaster.h"
#include "ui/render/text/UILabel.h"

using Kavrin::Torvane::UserInfo;
using Kavrin::Util::BaseLib::NTime;
using AnswerStatus = ChallengeModel::RespondToChallenegStatus;

DESCRIBE(FriendChallengeNotification) {
    type.Base<FriendNotice>()
        PRIVATE_FIELDS(FriendChallengeNotification, message, acceptButton, refuseButton);
    type COMMANDS(FriendChallengeNotification, TestFriendChallengeNotification);
}

struct FriendChallengeNotification::FriendChallengeNotificationData final : PopupController::PopupData {
    explicit FriendChallengeNotificationData(UserInfo user) : Friend(std::move(user)) {}

    void Show() override { ShowNotification(Friend); }
    bool IsValid() const override {
        return challenge == ChallengeModel::Instance().ActiveChallengeId() && NTime::Now() < end;
    }

    const UserInfo Friend;
    const std::string challenge = ChallengeModel::Instance().ActiveChallengeId();
    // A little before the friend's, so that there is time to answer.
    const DateTime end = NTime::Now().AddSeconds(Kavrin::Torvane::Social::InvitationSeconds - 2);
};

void FriendChallengeNotification::Show(const UserInfo& challenger) {
    if (const auto& queue = PopupController::Instance())
        queue->ShowPopup(MakePtr<FriendChallengeNotificationData>(challenger));
}

void FriendChallengeNotification::ShowNotification(const UserInfo& challenger) {
    const auto notice =
        GuiUtil::InstantiatePopup<FriendChallengeNotification>("UITemplates/Torvane/Friends/FriendChallengeNotification");
    notice->PopulateAndShow(challenger);
    notice->DisplayPopup();
}

void FriendChallengeNotification::TestFriendChallengeNotification() {
    ShowNotification({.userIdentity = {.userId = 17, .snIdentities = {{SocialNetworkType::FACEBOOK, "17"}}}, .name = "Vikram"});
}

void FriendChallengeNotification::PopulateAndShow(const UserInfo& challenger) {
    message->SetText(NLocalization::Get("friendNotification_message", {challenger.name}));
    ShowPictureOf(challenger);
    StartRoutine(SlideIn());
}

void FriendChallengeNotification::OnStart() {
    FriendNotice::OnStart();
    SafeSubscribe(acceptButton, MouseEvents::OnClick, Bind<&FriendChallengeNotification::OnAcceptClicked>(this));
    SafeSubscribe(refuseButton, MouseEvents::OnClick, Bind<&FriendChallengeNotification::OnRefuseClicked>(this));
    SafeSubscribe(&ChallengeModel::Instance(), ChallengeModel::ChallengeReceived,
                  Bind<&FriendChallengeNotification::CloseNotice>(this));
}

// The notice is gone by the time the match starts: nothing here may belong to it.
static void OnChallengeStarted(Ptr<MatchStartingResponse> match) {
    SpinnerPopup::Hide();
    ChallengeModel::Instance().OnChallengeStarted -= Bind<&OnChallengeStarted>();
    WaitingForFriendPopup::ShowChallengeStarting(match);
}

void FriendChallengeNotification::OnAcceptClicked() {
    ChallengeModel& challenges = ChallengeModel::Instance();
    challenges.OnChallengeStarted += Bind<&OnChallengeStarted>();
    SpinnerPopup::Show();
    TellButtonClick("friendChallengeNotification", "accept");
    challenges.AcceptActiveChallenge(Bind(this, [this](AnswerStatus status) {
        if (status != AnswerStatus::OK) {
            SpinnerPopup::Hide();
            ChallengeModel::Instance().OnChallengeStarted -= Bind<&OnChallengeStarted>();
            Toaster::ToastLocalized("challengee_cannot_accept_challenge");
        }
        CloseNotice();
    }));
}

void FriendChallengeNotification::OnRefuseClicked() {
    ChallengeModel& challenges = ChallengeModel::Instance();
    challenges.OnChallengeStarted -= Bind<&OnChallengeStarted>();
    TellButtonClick("friendChallengeNotification", "refuse");
    challenges.RefuseActiveChallenge(Bind(this, [this](AnswerStatus) { CloseNotice(); }));
}
