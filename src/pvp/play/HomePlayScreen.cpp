#include "pvp/play/HomePlayScreen.h"

#include "match/solo/SingleplayerMatchModel.h"
#include "pvp/friends/FriendsModel.h"
#include "pvp/play/WayToPlay.h"
#include "settings/game/VisualSettings.h"
#include "ui/render/images/UISprite.h"

DESCRIBE(HomePlayScreen) {
    type.Base<HomeSubScreen>()
        FIELDS(HomePlayScreen, BtnPlaySingle, BtnPlayDuel, BtnPlayWithFriends, OnlineNotification,
               OnlineNotificationIcon);
}

void HomePlayScreen::Initialize(const Ptr<EventInfo>&) {
    SetVisibleAndEnabled(true);
    // The first match is for getting to know the ball; packs and trophies come from duels.
    const bool knowsTheBall = SingleplayerMatchModel::HasEverEnded();
    BtnPlaySingle->GetComponent<WayToPlay>()->SetGolden(!knowsTheBall);
    BtnPlayDuel->GetComponent<WayToPlay>()->SetGolden(knowsTheBall);
    const FriendsModel& friends = FriendsModel::Instance();
    const bool isAnyOnline = !friends.OnlineFriends().empty();
    const auto& all = friends.FriendsWithScore;
    const bool isAnyWaiting = all && !all->empty()
                                  ? std::any_of(all->begin(), all->end(), &FriendsModel::IsChallengeReceivedOrNeedsConfirmation)
                                  : friends.AsyncChallengeExistsAtLogin;
    OnlineNotification->SetVisibleAndEnabled(isAnyOnline || isAnyWaiting);
    const VisualSettings& colors = *VisualSettings::I();
    OnlineNotification->Sprite()->SetColor(isAnyOnline ? Color::White : colors.NotificationColor);
    OnlineNotificationIcon->Sprite()->SetSpriteName(isAnyOnline ? "circle" : "exclamation icon");
    OnlineNotificationIcon->Sprite()->SetColor(isAnyOnline ? colors.Green : Color::White);
}
