#pragma once

#include "ui/components/NGroup.h"

// The choice of how to play. What its buttons do the home screen knows.
class HomePlayScreen final : public NGroup {
public:
    Ref<NGroup> BtnPlaySingle;
    Ref<NGroup> BtnPlayDuel;
    Ref<NGroup> BtnPlayWithFriends;
    Ref<NComponent> OnlineNotification;
    Ref<NComponent> OnlineNotificationIcon;

    void Initialize();
    void Hide() { SetVisibleAndEnabled(false); }

    REFLECTED(HomePlayScreen);
};
