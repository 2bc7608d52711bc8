#include "menu/navigation/Navigation.h"

#include "core/easing/EasingFunctions.h"
#include "menu/HomeSubScreen.h"
#include "online/feedback/ButtonClick.h"
#include "platform/render/Texture.h"
#include "ui/components/NComponent6D.h"
#include "ui/navigation/BackButtonNavigation.h"
#include "ui/render/images/UITexture.h"

namespace Kavrin::Torvane {

using Tab = BaseScreen::Type;
using Util::Easing::EasingFunctions;

DESCRIBE(Navigation) {
    type.Base<NList>()
        PRIVATE_FIELDS(Navigation, screens, screenBackgrounds, screenBackground)
        .PrivateField("BackgroundParticleHolder", &Navigation::backgroundParticleHolder);
}

// By their types.
static constexpr std::array TabLinks = {Navigation::SquadLink, Navigation::BallsLink, Navigation::HomeLink,
                                        Navigation::LeaderboardLink, Navigation::ShopLink};

void Navigation::OnStart() {
    NList::OnStart();
    BackButtonNavigation::Instance().Register(this, Bind<&Navigation::OnBackButton>(this));
}

void Navigation::HandleDestroy() {
    NList::HandleDestroy();
    BackButtonNavigation::Instance().Unregister(this);
}

void Navigation::Initialize() {
    std::vector<Ptr<Data>> tabs;
    for (const Ref<BaseScreen>& screen : screens)
        tabs.push_back(MakePtr<Data>(
            Data{screen->ScreenType(), screen->NotificationData(), screen->ShouldHaveHighlightInNavigation()}));
    SetDataProvider(tabs);
    Open(Tab::Home);
    if (backgroundParticleHolder)
        backgroundParticleHolder->InstantiateTemplate("MainMenuBackgroundParticle");
    SafeSubscribe(this, SelectionChanged, Bind<&Navigation::OnSelectionChanged>(this));
    SafeSubscribe(this, ItemRendererClicked, Bind<&Navigation::OnTabClicked>(this));
}

void Navigation::Open(Tab screenType, const Instructions& navigationInstructions) {
    SetSelectedIndex(int(screenType));
    SelectedScreen()->Initialize(navigationInstructions);
}

Ref<BaseScreen> Navigation::SelectedScreen() const { return screens.at(std::size_t(SelectedIndex())); }

void Navigation::SetScreenBackground(int index) {
    screenBackground->Widget()->SetMainTexture(screenBackgrounds.at(std::size_t(index)));
}

void Navigation::OnSelectionChanged(EventArgs& args) {
    const auto& change = dynamic_cast<const SelectionChangedEventArgs&>(args);
    const Ref<BaseScreen> screen = screens.at(std::size_t(change.NewIndex));
    screen->Initialize({});
    SetScreenBackground(change.NewIndex);
    if (change.OldIndex >= 0) {
        const Ref<BaseScreen>& old = screens.at(std::size_t(change.OldIndex));
        old->SetVisibleAndEnabled(false);
        old->SetAlpha(0);
    }
    screen->SetAlpha(0);
    screen->SetVisibleAndEnabled(true);
    screen->Parent()->ForceResize();
    StopAllAnimations(true); // of a tab that was left while it appeared
    AddAnimation(Bind(screen.Get(), [screen](float alpha) { screen->SetAlpha(alpha); }), EasingFunctions::Linear,
                 0.00001f, 1, 0.2f, 0, 0, AnimationType::Once, Bind(screen.Get(), [screen] { screen->SetAlpha(1); }));
}

void Navigation::OnTabClicked(EventArgs& args) {
    const int index = dynamic_cast<const ItemRendererClickedEventArgs&>(args).Index;
    if (index == SelectedIndex()) {
        SelectedScreen()->Refresh({});
        if (backgroundParticleHolder)
            backgroundParticleHolder->GetSceneObject().SetActive(SelectedScreen()->BackgroundParticlesEnabled());
        SetScreenBackground(index);
    }
    AddBreadcrumb(TabLinks.at(std::size_t(SelectedIndex())));
    TellButtonClick("mainMenu", "mainMenuScreen" + std::to_string(SelectedIndex()));
}

void Navigation::AddBreadcrumb(const std::string& link) {
    if (!Breadcrumbs.empty() && Breadcrumbs.back() == link)
        return;
    if (std::find(TabLinks.begin(), TabLinks.end(), link) != TabLinks.end())
        Breadcrumbs.clear();
    if (link != HomeLink)
        Breadcrumbs.push_back(link);
}

void Navigation::OnBackButton(const Ref<NComponent>&) {
    if (Breadcrumbs.empty())
        return;
    Breadcrumbs.pop_back();
    const std::string link = Breadcrumbs.empty() ? HomeLink : Breadcrumbs.back();
    const auto openSubScreen = [this](Tab screen, Value subScreen) {
        Open(screen, {{HomeSubScreen::NavigateToSubScreen, std::move(subScreen)}});
    };
    if (link == SquadLink)
        Open(Tab::Squad);
    else if (link == BallsLink)
        Open(Tab::Balls);
    else if (link == LeaderboardLink)
        openSubScreen(Tab::Leaderboard, Value::Of(0)); // that of the week
    else if (link == ShopLink)
        Open(Tab::Shop);
    else if (link == PlayLink)
        openSubScreen(Tab::Home, Value::Of(HomeSubScreen::Kind::Play));
    else if (link == PlayDuelLink)
        openSubScreen(Tab::Home, Value::Of(HomeSubScreen::Kind::ChooseArena));
    else if (link == PlayFriendsLink)
        openSubScreen(Tab::Home, Value::Of(HomeSubScreen::Kind::PlayWithFriends));
    else
        Open(Tab::Home);
}

} // namespace Kavrin::Torvane
