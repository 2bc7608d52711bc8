#pragma once

#include "pvp/leagues/LeaderboardRenderer.h"
#include "ui/lists/NList.h"
#include "ui/navigation/BaseScreen.h"

class LeaderboardUI final : public NGroup {
public:
    Ref<LeaderboardScrollableList> weeklyLeaderboardList;
    Ref<LeaderboardScrollableList> globalLeaderboardList;
    Ref<LeaderboardScrollableList> friendsLeaderboardList;
    Ref<NGroup> divisionInfoButton;
    Ref<UISprite> divisionImage;
    Ref<UILabel> seasonTimeLeftLabel;
    Ref<NLabel> divisionNameLabel;
    Ref<NList> tabButtonsList;
    Ref<NGroup> tableContainer;
    Ref<NGroup> weeklyTableContainer;
    Ref<NGroup> globalTableContainer;
    Ref<NGroup> friendsTableContainer;
    Ref<NGroup> facebookConnectButton;
    Ref<NGroup> inviteFriendsButton;
    Ref<NGroup> friendsLeaderboardHeader; // while there is hardly anybody to see
    Ref<NLabel> friendsHeaderLabel;
    Ref<NGroup> noAnswer; // in place of all tables

    REFLECTED(LeaderboardUI);
};

// The menu's fourth tab: the player's league of this week, the world, his friends.
class LeaderboardScreen final : public BaseScreen {
public:
    Ptr<::NotificationData> NotificationData() const override;
    Type ScreenType() const override { return Type::Leaderboard; }
    bool ShouldHaveHighlightInNavigation() const override { return false; }
    void Initialize(const NavigationInstructions& instructions) override;
    void Refresh(const NavigationInstructions& instructions) override;

    LeaderboardType CurrentSelectedLeaderboardType() const { return currentSelectedLeaderboardType; }
    void SetCurrentSelectedLeaderboardType(LeaderboardType value);

protected:
    void OnStart() override;

private:
    using Rows = std::vector<LeaderboardRendererData>;

    void Fetch();
    void OnLeaderboardsFetched(bool isAnswered);
    void UpdateUI();
    void UpdateWeeklyTable();
    void UpdateGlobalTable();
    void UpdateFriendsTable();
    void UpdateSeasonTime();
    void FocusOnUserInTables();
    void OnTabClicked(EventArgs& args);
    void OnRowClicked(EventArgs& args);
    void OnChallengeInitiated(EventArgs& args);
    void OnDivisionInfoClicked();
    void OnConnectClicked();
    void OnLinkingDone(EventArgs& args);
    void OnInviteClicked();
    void OnFriendsFetched();

    Ref<LeaderboardUI> UI;
    LeaderboardType currentSelectedLeaderboardType = LeaderboardType::Weekly;
    LeaderboardType tabToFocus = LeaderboardType::Weekly;
    bool isInitialized = false;

    REFLECTED(LeaderboardScreen);
};
