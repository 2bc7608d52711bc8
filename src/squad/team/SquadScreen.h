#pragma once

#include "ui/navigation/BaseScreen.h"

class SquadScreenUI;

// The menu's page with the player's team.
class SquadScreen final : public BaseScreen {
public:
    Ref<SquadScreenUI> SquadUI;

    Ptr<::NotificationData> NotificationData() const override;
    Type ScreenType() const override { return Type::Squad; }
    bool ShouldHaveHighlightInNavigation() const override { return false; }
    void Initialize(const NavigationInstructions& instructions) override;

private:
    void UpdateView();
    void OnOpenPlayerPopup(EventArgs& args);

    bool isSubscribed = false;

    REFLECTED(SquadScreen);
};
