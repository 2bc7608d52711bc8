#include "home/menu/HomeScreen.h"

#include "engine/frame/MainThreadInvoker.h"
#include "events/EventsModel.h"
#include "home/menu/ApplicationTX.h"
#include "home/menu/HomeScreenMain.h"
#include "home/menu/PopupDispatcher.h"
#include "home/notifications/NotificationData.h"
#include "login/user/UserModelTX.h"
#include "match/solo/SingleplayerMatchModel.h"
#include "online/feedback/ButtonClick.h"
#include "online/scenes/SceneManagerTX.h"
#include "platform/base/Format.h"
#include "pvp/leagues/LeagueRewardPopup.h"
#include "pvp/play/HomePlayScreen.h"
#include "settings/localization/NLocalization.h"
#include "squad/balls/BallInfoPopup.h"
#include "squad/balls/BallsModel.h"
#include "store/rewards/RewardsModel.h"
#include "store/widgets/EventInfoPopup.h"
#include "ui/input/MouseEvents.h"
#include "ui/popups/AlertPopupUtil.h"
#include "ui/popups/PopupManager.h"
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
    const auto listen = [this](const Ref<NGroup>& button, Action handler) {
        SafeSubscribe(Ref<IEventDispatcher>(button), MouseEvents::OnClick, std::move(handler));
    };
    listen(UI->Main->BtnPlay, Bind<&HomeScreen::Play>(this));
    listen(UI->HomePlayScreen->BtnPlaySingle, Bind<&HomeScreen::PlaySingle>(this));
    listen(UI->HomePlayScreen->BtnPlayDuel, Bind<&HomeScreen::PlayDuel>(this));
    listen(UI->HomePlayScreen->BtnPlayWithFriends, Bind<&HomeScreen::PlayWithFriends>(this));
    SafeSubscribe(Ref<IEventDispatcher>(&EventsModel::Instance()), EventsModel::EventsUpdated, Bind<&HomeScreen::OnEventsUpdated>(this));
    PopupDispatcher::Instance().DispatchEventsForShowing();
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

void HomeScreen::PlayDuel() {
    TellButtonClick("mainMenu", "playDuel");
    GoWithBall(SubScreen::ChooseArena);
}

void HomeScreen::PlayWithFriends() {
    TellButtonClick("mainMenu", "playWithFriends");
    GoWithBall(SubScreen::PlayWithFriends);
}

void HomeScreen::GoWithBall(SubScreen subScreen) {
    const Ptr<BallInfo> ball = BallsModel::Instance().SelectedBall();
    if (!ball || ball->amount != 0)
        return InitializeSubScreen(subScreen);
    AlertPopupInfo question = AlertPopupInfo::YesNoPopup;
    question.Title = NLocalization::Get("out_of_balls_title");
    question.Message = NLocalization::Get("out_of_balls_mesasge");
    const std::string name = "_" + ToInvariantText(ball->typeId);
    AlertPopupUtil::Show(question, Bind(this, [this, subScreen, name](PopupButtonType answer) {
        if (answer == PopupButtonType::Confirm) {
            TellButtonClick("mainMenu", "playDuel_wantToBuyBalls" + name);
            Kavrin::Util::EngineLib::MainThreadInvoker::InvokeAfterFrames(1, [] { ChangeBallPopup::Show(BallsModel::Instance().AllBalls()); });
            return;
        }
        TellButtonClick("mainMenu", "playDuel_willNotBuyBalls" + name);
        BallsModel::Instance().SelectBall(BallType::Default);
        InitializeSubScreen(subScreen);
    }));
}

void HomeScreen::OnEventsUpdated() {
    UI->Main->SetupEventNotification(EventsModel::Instance().ActiveEvents);
    if (const Ref<EventInfoPopup> open = PopupManager::Instance().TopPopupAddon().As<EventInfoPopup>())
        open->UpdateView();
}
