#include "pvp/friends/FriendCameOnlineNotification.h"

#include "ui/components/GuiUtil.h"
#include "ui/input/MouseEvents.h"
#include "ui/popups/PopupController.h"
#include "ui/render/text/UILabel.h"

using Kavrin::Torvane::UserInfo;

DESCRIBE(FriendCameOnlineNotification) {
    type.Base<FriendNotice>().PrivateField("friendName", &FriendCameOnlineNotification::friendName);
}

struct FriendCameOnlineNotification::FriendCameOnlineNotificationData final : PopupController::PopupData {
    FriendCameOnlineNotificationData(UserInfo user, Action onClick) : Friend(std::move(user)), OnClickCallback(std::move(onClick)) {}

    void Show() override { ShowNotification(Friend, OnClickCallback); }
    bool IsValid() const override { return true; }

    const UserInfo Friend;
    const Action OnClickCallback;
};

void FriendCameOnlineNotification::Show(const UserInfo& user, Action onClick) {
    if (const auto& queue = PopupController::Instance())
        queue->ShowPopup(MakePtr<FriendCameOnlineNotificationData>(user, std::move(onClick)));
}

void FriendCameOnlineNotification::ShowNotification(const UserInfo& user, Action onClick) {
    const auto notice =
        GuiUtil::InstantiatePopup<FriendCameOnlineNotification>("UITemplates/Torvane/Friends/FriendCameOnlineNotification");
    notice->PopulateAndShow(user);
    notice->DisplayPopup();
    notice->onClickCallback = std::move(onClick);
}

void FriendCameOnlineNotification::PopulateAndShow(const UserInfo& user) {
    friendName->SetText(user.name);
    ShowPictureOf(user);
    SafeSubscribe(content, MouseEvents::OnClick, Bind<&FriendCameOnlineNotification::OnNotificationClick>(this));
    StartRoutine(ComeAndGo(1.5f));
}

void FriendCameOnlineNotification::OnNotificationClick() {
    if (onClickCallback)
        onClickCallback();
    Close(true);
}
