#pragma once

#include "menu/HomeSubScreen.h"
#include "ui/navigation/BaseScreen.h"

struct EventInfo;
class FirstSteps;
class HomePlayScreen;
class HomeScreenMain;
class LeagueRewardPopup;

// The parts of the home screen, of which one is shown.
class HomeScreenUI final : public Kavrin::Util::EngineLib::BehaviourProxyEventDispatcher {
public:
    Ref<HomeScreenMain> Main;
    Ref<::HomePlayScreen> HomePlayScreen;
    // None while the game has no such thing.
    Ref<HomeSubScreen> GrpChooseArena;
    Ref<HomeSubScreen> PlayWithFriendsScreen;
    Ref<HomeSubScreen> ChooseFreeKickGroup;
    Ref<::FirstSteps> FirstSteps;

    REFLECTED(HomeScreenUI);
};

// Where the player is between matches, and chooses the next one.
class HomeScreen final : public BaseScreen {
public:
    // Of the instructions that lead here: see HomeSubScreen.
    using SubScreen = HomeSubScreen::Kind;
    static constexpr const char* NavigateToSubScreen = HomeSubScreen::NavigateToSubScreen;
    static constexpr const char* AdditionalDataForNavigation = HomeSubScreen::AdditionalDataForNavigation;

    // A new player has seen what the first free pack held.
    inline static const EventType TutorialPackOpeningFinished =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("TutorialPackOpeningFinished");

    Ptr<::NotificationData> NotificationData() const override;
    Type ScreenType() const override { return Type::Home; }
    bool ShouldHaveHighlightInNavigation() const override { return false; }
    void Initialize(const NavigationInstructions& instructions) override;
    // Back to the first of its parts.
    void Refresh(const NavigationInstructions& instructions) override;

    static void TestFriendCameOnline();

    // Those that the game doesn't have change nothing.
    void InitializeSubScreen(SubScreen subScreen, const Ptr<EventInfo>& event = nullptr);

protected:
    void OnStart() override;

private:
    // What can be bought, as soon as its pictures are there.
    void SetupPromotionNotification();
    void OnResourcesFetched(EventArgs& args);
    void NavigateToMain();
    void UpdateCashBack();
    void UpdateGiftBox();
    Ref<HomeSubScreen> Part(SubScreen subScreen) const;
    void OnEventOpened(EventArgs& args);
    void ShowLeagueReward();
    void OnEventsUpdated();
    void Play();
    void PlaySingle();
    void PlayDuel();
    void PlayWithFriends();
    void OnFriendCameOnline(EventArgs& args);
    void OnChallengeReceived(EventArgs& args);
    // With a ball; who has run out of his can buy some, or goes on with the usual one.
    void GoWithBall(SubScreen subScreen);

    Ref<HomeScreenUI> UI;
    Ref<LeagueRewardPopup> leagueReward; // while it is open

    REFLECTED(HomeScreen);
};
