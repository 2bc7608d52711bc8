#pragma once

#include "menu/navigation/NotificationData.h"
#include "ui/lists/NList.h"
#include "ui/navigation/BaseScreen.h"

class NComponent6D;
class Texture;

namespace Kavrin::Torvane {

// The tab bar of the main menu. Each tab opens a screen; the way that the player took can be gone back.
class Navigation final : public NList {
public:
    using Instructions = BaseScreen::NavigationInstructions;

    // Where a player can be. The first five are the tabs.
    static constexpr const char* HomeLink = "home";
    static constexpr const char* SquadLink = "squad";
    static constexpr const char* BallsLink = "balls";
    static constexpr const char* LeaderboardLink = "leaderboard";
    static constexpr const char* ShopLink = "shop";
    static constexpr const char* PlayLink = "play";
    static constexpr const char* PlayDuelLink = "play/duel";
    static constexpr const char* PlayFriendsLink = "play/friends";

    // A tab.
    struct Data {
        BaseScreen::Type Type{};
        Ptr<::NotificationData> NotificationData;
        bool ShouldHaveHighlight = false;

        REFLECT(Data, Type, ShouldHaveHighlight);
    };

    // The last one is where the player is; on the home tab there is none.
    std::vector<std::string> Breadcrumbs;

    // Opens the home tab.
    void Initialize();
    void Open(BaseScreen::Type screenType, const Instructions& navigationInstructions = {});
    void AddBreadcrumb(const std::string& link);
    Ref<BaseScreen> SelectedScreen() const;
    void SetScreenBackground(int index);

protected:
    void OnStart() override;
    void HandleDestroy() override;

private:
    void OnSelectionChanged(EventArgs& args);
    void OnTabClicked(EventArgs& args);
    void OnBackButton(const Ref<NComponent>& component);

    std::vector<Ref<BaseScreen>> screens; // in the order of their types
    std::vector<Ref<Texture>> screenBackgrounds;
    Ref<NComponent> screenBackground;
    Ref<NComponent6D> backgroundParticleHolder;

    REFLECTED(Navigation);
};

} // namespace Kavrin::Torvane
