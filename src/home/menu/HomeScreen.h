#pragma once

#include "ui/navigation/BaseScreen.h"

class NLabel;
class PlayerAvatar;
class UISprite;

// Where the player is between matches.
class HomeScreen final : public BaseScreen {
public:
    enum class SubScreen { Main = 1, Play = 2, ChooseArena = 3, PlayWithFriends = 4, FreeKickEvent = 5 };

    // Of the instructions.
    static constexpr const char* NavigateToSubScreen = "navigateToSubScreen";

    Ptr<::NotificationData> NotificationData() const override;
    Type ScreenType() const override { return Type::Home; }
    bool ShouldHaveHighlightInNavigation() const override { return false; }
    void Initialize(const NavigationInstructions& instructions) override;

protected:
    void OnStart() override;

private:
    void ShowPlayer();
    void Play();

    Ref<PlayerAvatar> userAvatar;
    Ref<NLabel> trophiesCount;
    Ref<UISprite> divisionSprite;
    Ref<NLabel> divisionName;
    Ref<NGroup> btnPlay;

    REFLECT_NESTED_ENUM(SubScreen, Main, Play, ChooseArena, PlayWithFriends, FreeKickEvent);
    REFLECTED(HomeScreen);
};

// A tab whose page has nothing on it yet.
class EmptyScreen final : public BaseScreen {
public:
    Ptr<::NotificationData> NotificationData() const override;
    Type ScreenType() const override { return screenType; }
    bool ShouldHaveHighlightInNavigation() const override { return false; }
    void Initialize(const NavigationInstructions&) override {}

private:
    Type screenType = Type::Squad;

    REFLECTED(EmptyScreen);
};
