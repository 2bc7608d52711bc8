#pragma once

#include "ui/navigation/BaseScreen.h"

class HomePlayScreen;
class HomeScreenMain;
class LeagueRewardPopup;

// The parts of the home screen, of which one is shown.
class HomeScreenUI final : public Kavrin::Util::EngineLib::BehaviourProxyEventDispatcher {
public:
    Ref<HomeScreenMain> Main;
    Ref<::HomePlayScreen> HomePlayScreen;

    REFLECTED(HomeScreenUI);
};

// Where the player is between matches, and chooses the next one.
class HomeScreen final : public BaseScreen {
public:
    enum class SubScreen { Main = 1, Play = 2, ChooseArena = 3, PlayWithFriends = 4, FreeKickEvent = 5 };

    // Of the instructions.
    static constexpr const char* NavigateToSubScreen = "navigateToSubScreen";

    Ptr<::NotificationData> NotificationData() const override;
    Type ScreenType() const override { return Type::Home; }
    bool ShouldHaveHighlightInNavigation() const override { return false; }
    void Initialize(const NavigationInstructions& instructions) override;
    // Back to the first of its parts.
    void Refresh(const NavigationInstructions& instructions) override;

    // Those that aren't there yet change nothing.
    void InitializeSubScreen(SubScreen subScreen);

protected:
    void OnStart() override;

private:
    void NavigateToMain();
    void NavigateToPlay();
    void ShowLeagueReward();
    void OnEventsUpdated();
    void Play();
    void PlaySingle();
    void PlayDuel();
    void PlayWithFriends();
    // With a ball; who has run out of his can buy some, or goes on with the usual one.
    void GoWithBall(SubScreen subScreen);

    Ref<HomeScreenUI> UI;
    Ref<LeagueRewardPopup> leagueReward; // while it is open

    REFLECT_NESTED_ENUM(SubScreen, Main, Play, ChooseArena, PlayWithFriends, FreeKickEvent);
    REFLECTED(HomeScreen);
};
