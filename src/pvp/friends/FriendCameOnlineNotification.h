#pragma once

#include "pvp/friends/FriendNotice.h"

class UILabel;

// A friend has come. Goes by itself after a moment.
class FriendCameOnlineNotification final : public FriendNotice {
public:
    struct FriendCameOnlineNotificationData;

    // When nothing else is open. The callback comes when the player taps it.
    static void Show(const Kavrin::Torvane::UserInfo& user, Action onClick);
    static void ShowNotification(const Kavrin::Torvane::UserInfo& user, Action onClick);

private:
    void PopulateAndShow(const Kavrin::Torvane::UserInfo& user);
    void OnNotificationClick();

    Ref<UILabel> friendName;
    Action onClickCallback;

    REFLECTED(FriendCameOnlineNotification);
};
