#pragma once

#include "menu/HomeSubScreen.h"

class NBaseList;
class NLabel;
class PlayerAvatar;

// The player's friends: who is there now, and all of them with their challenges.
class HomePlayWithFriendsScreen final : public HomeSubScreen {
public:
    void Initialize(const Ptr<EventInfo>& event = nullptr) override;

protected:
    void OnStart() override;

private:
    void UpdateUI();
    void ShowLists();
    void Arrange();
    void OnFriendCameOnline();
    void OnChallengeInitiated(EventArgs& args);
    void OnInviteButtonClicked();
    void OnConnectWithFacebookButton();
    void OnLinkingDone(EventArgs& args);
    void OnFetchFriendsDone();

    Ref<NGroup> contentGroup;
    Ref<NGroup> allFriendsGroup;
    Ref<NGroup> allOfflineFriendsGroup;
    Ref<NGroup> onlineFriendsGroup;
    Ref<NBaseList> friendsList;        // those who are there
    Ref<NBaseList> offlineFriendsList; // all, as if nobody were
    Ref<NLabel> descriptionLabel;
    Ref<NGroup> connectWithFacebookGroup;
    Ref<NGroup> connectWithFacebookButton;
    Ref<PlayerAvatar> inviteFriendsMyAvatar;
    Ref<NGroup> inviteButton;

    REFLECTED(HomePlayWithFriendsScreen);
};
