#pragma once

#include "pvp/friends/FriendNotice.h"

class UILabel;

// A friend wants to play now. Stays until it is answered, or until somebody else asks: the answer always goes to the newest one.
class FriendChallengeNotification final : public FriendNotice {
public:
    struct FriendChallengeNotificationData;

    // When nothing else is open.
    static void Show(const Kavrin::Torvane::UserInfo& challenger);
    static void ShowNotification(const Kavrin::Torvane::UserInfo& challenger);
    // For a look at it.
    static void TestFriendChallengeNotification();

    void PerformDefaultAction() override {}

protected:
    void OnStart() override;

private:
    void PopulateAndShow(const Kavrin::Torvane::UserInfo& challenger);
    void OnAcceptClicked();
    void OnRefuseClicked();
    void CloseNotice() { Close(true); }

    Ref<UILabel> message;
    Ref<NGroup> acceptButton;
    Ref<NGroup> refuseButton;

    REFLECTED(FriendChallengeNotification);
};
