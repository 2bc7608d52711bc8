#include "home/menu/HomeScreen.h"

#include "home/menu/ApplicationTX.h"
#include "home/menu/HomeScreenMain.h"
#include "home/notifications/NotificationData.h"
#include "login/user/UserModelTX.h"
#include "match/solo/SingleplayerMatchModel.h"
#include "online/feedback/ButtonClick.h"
#include "online/scenes/SceneManagerTX.h"
#include "pvp/leagues/LeagueRewardPopup.h"
#include "pvp/play/HomePlayScreen.h"
#include "store/rewards/RewardsModel.h"
#include "ui/input/MouseEvents.h"
#include "ui/popups/Toaster.h"

DESCRIBE(HomeScreenUI) {
    type.Base<BehaviourProxyEventDispatcher>()
        .Field("Main", &HomeScreenUI::Main)
        .Field("HomePlayScreen", &HomeScreenUI::HomePlayScreen);
}
DESCRIBE(HomeScreen) { type.Base<BaseScreen>().PrivateField("UI", &HomeScreen::UI); }

Ptr<NotificationData> HomeScreen::NotificationData() const { return ::NotificationData::Empty(); }

void HomeScreen::OnStart() {
    BaseScreen::OnStart();
    SafeSubscribe(Ref<IEventDispatcher>(UI->Main->BtnPlay), MouseEvents::OnClick, Bind<&HomeScreen::Play>(this));
    SafeSubscribe(Ref<IEventDispatcher>(UI->HomePlayScreen->BtnPlaySingle), MouseEvents::OnClick,
                  Bind<&HomeScreen::PlaySingle>(this));
}

void HomeScreen::Initialize(const NavigationInstructions& instructions) {
    const auto target = instructions.find(NavigateToSubScreen);
    if (target != instructions.end())
        InitializeSubScreen(target->second.As<SubScreen>());
    else if (instructions.empty())
        InitializeSubScreen(SubScreen::Main);
    ShowLeagueReward();
    ExecuteActionsForScreenStart(int(Type::Home));
}

// Once, also when another tab's way here opens the page twice.
void HomeScreen::ShowLeagueReward() {
    const RewardsModel& rewards = RewardsModel::Instance();
    if (rewards.HasLeagueReward() && !leagueReward)
        leagueReward = LeagueRewardPopup::Show(*rewards.LeagueRewards);
}

void HomeScreen::Refresh(const NavigationInstructions&) { InitializeSubScreen(SubScreen::Main); }

void HomeScreen::InitializeSubScreen(SubScreen subScreen) {
    if (subScreen == SubScreen::Main) {
        NavigateToMain();
    } else if (subScreen == SubScreen::Play) {
        NavigateToPlay();
        if (const auto navigation = ApplicationTX::Navigation())
            navigation->AddBreadcrumb(Kavrin::Torvane::Navigation::PlayLink);
    }
}

void HomeScreen::NavigateToMain() {
    UI->HomePlayScreen->Hide();
    if (const auto& me = UserModelTX::Instance().Me())
        UI->Main->Initialize(*me);
}

void HomeScreen::NavigateToPlay() {
    UI->Main->Hide();
    UI->HomePlayScreen->Initialize();
}

void HomeScreen::Play() {
    InitializeSubScreen(SubScreen::Play);
    TellButtonClick("mainMenu", "play");
}

void HomeScreen::PlaySingle() {
    UI->HomePlayScreen->BtnPlaySingle->NComponent::SetEnabled(false);
    SingleplayerMatchModel::Instance().PlaySingle(Bind(this, [this](bool hasStarted) {
        if (hasStarted) {
            Kavrin::Torvane::SceneManagerTX::OpenBattleScene();
            return;
        }
        Toaster::ToastLocalized("Single_Match_Start_Failed_Toast");
        UI->HomePlayScreen->BtnPlaySingle->NComponent::SetEnabled(true);
    }));
    TellButtonClick("mainMenu", "playSingle");
}
