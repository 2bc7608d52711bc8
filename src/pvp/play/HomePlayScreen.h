#pragma once

#include "menu/HomeSubScreen.h"

// The choice of how to play. What its buttons do the home screen knows.
class HomePlayScreen final : public HomeSubScreen {
public:
    Ref<NGroup> BtnPlaySingle;
    Ref<NGroup> BtnPlayDuel;
    Ref<NGroup> BtnPlayWithFriends;
    Ref<NComponent> OnlineNotification;
    Ref<NComponent> OnlineNotificationIcon;

    void Initialize(const Ptr<EventInfo>& event = nullptr) override;

    REFLECTED(HomePlayScreen);
};
