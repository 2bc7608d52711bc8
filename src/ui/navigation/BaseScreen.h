#pragma once

#include "ui/components/NGroup.h"

#include <functional>
#include <map>
#include <string>

class NotificationData;

// A page of the main menu.
class BaseScreen : public NGroup {
public:
    // In the order of the tabs.
    enum class Type { Squad = 0, Balls = 1, Home = 2, Leaderboard = 3, Shop = 4 };
    // What whoever opens it wants to see there.
    using NavigationInstructions = std::map<std::string, Value>;

    // The badge of its tab.
    virtual Ptr<::NotificationData> NotificationData() const = 0;
    virtual Type ScreenType() const = 0;
    virtual bool ShouldHaveHighlightInNavigation() const = 0;
    virtual bool BackgroundParticlesEnabled() const { return false; }
    virtual void Initialize(const NavigationInstructions& instructions) = 0;
    virtual void Refresh([[maybe_unused]] const NavigationInstructions& instructions) {}

    // Runs when the screen is opened the next time, so many frames later.
    static void AddActionForScreenStart(std::function<void()> action, int screenIndex, int absoluteFrameDelay = 0);
    // Called by the screen as it opens.
    static void ExecuteActionsForScreenStart(int screenIndex);

protected:
    void HandleUpdate() override;

private:
    struct StartAction {
        std::function<void()> Action;
        int Delay = 0;
    };
    static std::map<int, std::vector<StartAction>>& Actions();
    static std::vector<StartAction>& DelayedActions();

    REFLECT_NESTED_ENUM(Type, Squad, Balls, Home, Leaderboard, Shop);
    REFLECTED(BaseScreen);
};
