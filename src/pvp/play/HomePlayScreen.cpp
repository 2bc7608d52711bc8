#include "pvp/play/HomePlayScreen.h"

DESCRIBE(HomePlayScreen) {
    type.Base<HomeSubScreen>()
        .Field("BtnPlaySingle", &HomePlayScreen::BtnPlaySingle)
        .Field("BtnPlayDuel", &HomePlayScreen::BtnPlayDuel)
        .Field("BtnPlayWithFriends", &HomePlayScreen::BtnPlayWithFriends)
        .Field("OnlineNotification", &HomePlayScreen::OnlineNotification)
        .Field("OnlineNotificationIcon", &HomePlayScreen::OnlineNotificationIcon);
}

void HomePlayScreen::Initialize(const Ptr<EventInfo>&) {
    SetVisibleAndEnabled(true);
    // Friends can't be online before there are any.
    if (OnlineNotification)
        OnlineNotification->SetVisibleAndEnabled(false);
}
