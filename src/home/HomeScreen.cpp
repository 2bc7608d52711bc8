#include "home/HomeScreen.h"

#include "content/downloads/ResourceFetcher.h"
#include "engine/debug/Commands.h"
#include "engine/frame/MainThreadInvoker.h"
#include "events/EventsModel.h"
#include "events/tutorial/FirstSteps.h"
#include "home/HomeScreenMain.h"
#include "home/PopupDispatcher.h"
#include "home/widgets/EventInfoPopup.h"
#include "home/widgets/OfferWidgetController.h"
#include "login/user/UserModelTX.h"
#include "match/solo/SingleplayerMatchModel.h"
#include "menu/ApplicationTX.h"
#include "menu/navigation/NotificationData.h"
#include "menu/scenes/SceneManagerTX.h"
#include "online/feedback/ButtonClick.h"
#include "online/models/TutorialModel.h"
#include "platform/base/Format.h"
#include "pvp/friends/ChallengeModel.h"
#include "pvp/friends/FriendCameOnlineNotification.h"
#include "pvp/friends/FriendChallengeNotification.h"
#include "pvp/friends/FriendsModel.h"
#include "pvp/leagues/LeagueRewardPopup.h"
#include "pvp/play/HomePlayScreen.h"
#include "settings/localization/NLocalization.h"
#include "squad/balls/BallInfoPopup.h"
#include "squad/balls/BallsModel.h"
#include "store/offers/PromotionModel.h"
#include "store/rewards/CashbackModel.h"
#include "store/rewards/DailyLoginRewardsPopup.h"
#include "store/rewards/RewardsModel.h"
#include "store/videos/VideoAdsService.h"
#include "ui/input/InputEventManager.h"
#include "ui/input/MouseEvents.h"
#include "ui/popups/AlertPopupUtil.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Toaster.h"

DESCRIBE(HomeScreenUI) {
    type.Base<BehaviourProxyEventDispatcher>()
        FIELDS(HomeScreenUI, Main, HomePlayScreen, GrpChooseArena, PlayWithFriendsScreen, ChooseFreeKickGroup,
               FirstSteps);
}
DESCRIBE(HomeScreen) {
    type.Base<BaseScreen>().PrivateField("UI", &HomeScreen::UI);
    type MEMBER_COMMANDS(HomeScreen, TestFriendCameOnline);
}

Ptr<NotificationData> HomeScreen::NotificationData() const { return ::NotificationData::Empty(); }

void HomeScreen::OnStart() {
    BaseScreen::OnStart();
    const auto listen = [this](const Ref<NGroup>& button, Action handler) {
        SafeSubscribe(button, MouseEvents::OnClick, std::move(handler));
    };
    listen(UI->Main->BtnPlay, Bind<&HomeScreen::Play>(this));
    listen(UI->HomePlayScreen->BtnPlaySingle, Bind<&HomeScreen::PlaySingle>(this));
    listen(UI->HomePlayScreen->BtnPlayDuel, Bind<&HomeScreen::PlayDuel>(this));
    listen(UI->HomePlayScreen->BtnPlayWithFriends, Bind<&HomeScreen::PlayWithFriends>(this));
    SafeSubscribe(&EventsModel::Instance(), EventsModel::EventsUpdated, Bind<&HomeScreen::OnEventsUpdated>(this));
    SafeSubscribe(UI->FirstSteps->Finished, Bind(this, [this] { Dispatch(TutorialPackOpeningFinished); }));
    SafeSubscribe(&Popup::StaticEventDispatcher(), EventInfoPopup::EventOpened, Bind<&HomeScreen::OnEventOpened>(this));
    for (const EventType change : {PromotionModel::PromotionsUpdated, PromotionModel::PromotionPurchased})
        SafeSubscribe(&PromotionModel::Instance(), change, Bind<&HomeScreen::SetupPromotionNotification>(this));
    SafeSubscribe(UI->Main->OfferHolder->Notification(), HomeScreenNotification::TimerExpired,
                  Bind<&HomeScreen::SetupPromotionNotification>(this));
    SafeSubscribe(&FriendsModel::Instance(), FriendsModel::FriendCameOnline, Bind<&HomeScreen::OnFriendCameOnline>(this));
    SafeSubscribe(&ChallengeModel::Instance(), ChallengeModel::ChallengeReceived, Bind<&HomeScreen::OnChallengeReceived>(this));
    CashbackModel& cashback = CashbackModel::Instance();
    SafeSubscribe(cashback.CashbackEventUpdated, Bind(this, [this](Ptr<CashbackEvent>) { UpdateCashBack(); }));
    SafeSubscribe(cashback.CashbackhEventClaimed, Bind<&HomeScreen::UpdateCashBack>(this));
    SafeSubscribe(VideoAdsService::Instance().VideoAvailabilityChanged, Bind(this, [this](std::string, bool) { UpdateGiftBox(); }));
    // New players have enough to look at.
    if (const auto& gifts = RewardsModel::Instance().DailyLoginRewardsInfo;
        gifts && !gifts->IsClaimed && TutorialModel::Instance().AllTutorialsFinished())
        DailyLoginRewardsPopup::Show(gifts);
    PopupDispatcher::Instance().DisplayCashbackPopup(cashback.Data);
    PopupDispatcher::Instance().DispatchEventsForShowing();
}

void HomeScreen::Initialize(const NavigationInstructions& instructions) {
    const auto target = instructions.find(NavigateToSubScreen);
    const auto data = instructions.find(AdditionalDataForNavigation);
    if (target != instructions.end())
        InitializeSubScreen(target->second.As<SubScreen>(), data != instructions.end() ? data->second.As<Ptr<EventInfo>>() : nullptr);
    else if (instructions.empty())
        InitializeSubScreen(SubScreen::Main);
    ShowLeagueReward();
    UI->FirstSteps->Begin();
    ExecuteActionsForScreenStart(int(Type::Home));
}

// Once, also when another tab's way here opens the page twice.
void HomeScreen::ShowLeagueReward() {
    const RewardsModel& rewards = RewardsModel::Instance();
    if (rewards.HasLeagueReward() && !leagueReward)
        leagueReward = LeagueRewardPopup::Show(*rewards.LeagueRewards);
}

void HomeScreen::Refresh(const NavigationInstructions&) { InitializeSubScreen(SubScreen::Main); }

Ref<HomeSubScreen> HomeScreen::Part(SubScreen subScreen) const {
    return subScreen == SubScreen::Play              ? UI->HomePlayScreen
           : subScreen == SubScreen::ChooseArena     ? UI->GrpChooseArena
           : subScreen == SubScreen::PlayWithFriends ? UI->PlayWithFriendsScreen
           : subScreen == SubScreen::FreeKickEvent   ? UI->ChooseFreeKickGroup
                                                     : nullptr;
}

void HomeScreen::InitializeSubScreen(SubScreen subScreen, const Ptr<EventInfo>& event) {
    using Kavrin::Torvane::Navigation;
    const Ref<HomeSubScreen> part = Part(subScreen);
    if (!part && subScreen != SubScreen::Main)
        return;
    InputEventManager::Instance().IgnoreNewPresses();
    for (const SubScreen other : {SubScreen::Play, SubScreen::ChooseArena, SubScreen::PlayWithFriends, SubScreen::FreeKickEvent})
        if (const Ref<HomeSubScreen> shown = Part(other); shown && other != subScreen)
            shown->Hide();
    if (!part)
        return NavigateToMain();
    UI->Main->Hide();
    part->Initialize(event);
    const char* const link = subScreen == SubScreen::Play              ? Navigation::PlayLink
                             : subScreen == SubScreen::ChooseArena     ? Navigation::PlayDuelLink
                             : subScreen == SubScreen::PlayWithFriends ? Navigation::PlayFriendsLink
                                                                       : nullptr;
    if (const auto navigation = ApplicationTX::Navigation(); navigation && link)
        navigation->AddBreadcrumb(link);
}

void HomeScreen::NavigateToMain() {
    if (const auto& me = UserModelTX::Instance().Me())
        UI->Main->Initialize(*me);
    UpdateGiftBox();
    SetupPromotionNotification();
}

static constexpr const char* PromotionPictures = "promotions";

void HomeScreen::SetupPromotionNotification() {
    std::set<std::string> pictures;
    const PromotionModel::Promotions promotions = PromotionModel::Instance().AllActivePromotions();
    for (const Ptr<PromotionInfo>& promotion : promotions)
        pictures.merge(promotion->AllImageUrls());
    if (promotions.empty())
        return UI->Main->OfferHolder->UpdatePromotions({});
    SafeSubscribe(&ResourceFetcher::Instance(), ResourceFetcher::ResourcesFetched,
                  Bind<&HomeScreen::OnResourcesFetched>(this));
    ResourceFetcher::Instance().RequestResources(pictures, PromotionPictures);
}

void HomeScreen::OnResourcesFetched(EventArgs& args) {
    if (!dynamic_cast<const ResourceFetcher::ResourcesFetchedEventArgs&>(args).IsSameContext(PromotionPictures))
        return;
    ResourceFetcher::Instance().Unsubscribe(ResourceFetcher::ResourcesFetched, Bind<&HomeScreen::OnResourcesFetched>(this));
    UI->Main->OfferHolder->UpdatePromotions(PromotionModel::Instance().AllActivePromotions());
}

void HomeScreen::UpdateGiftBox() {
    UI->Main->OfferHolder->UpdateGiftBox(VideoAdsService::Instance().HasVideoAdReady(VideoAdsModel::GiftBoxPlacement));
}

void HomeScreen::UpdateCashBack() { UI->Main->UpdateCashBack(CashbackModel::Instance().Data); }

void HomeScreen::OnEventOpened(EventArgs& args) {
    InitializeSubScreen(SubScreen::FreeKickEvent, dynamic_cast<const EventInfoPopup::EventOpenedArgs&>(args).EventInfo);
}

// --- Ways to play ---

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

void HomeScreen::OnFriendCameOnline(EventArgs& args) {
    FriendCameOnlineNotification::Show(dynamic_cast<const FriendsModel::FriendEventArgs&>(args).Friend, Bind<&HomeScreen::PlayWithFriends>(this));
}

void HomeScreen::TestFriendCameOnline() {
    const Ref<SceneObject> object = Find("HomeScreen");
    if (const Ref<HomeScreen> screen = object ? object->GetComponent<HomeScreen>() : nullptr) {
        FriendsModel::FriendEventArgs args(&FriendsModel::Instance(),
                                           {.userIdentity = {.userId = 17, .snIdentities = {{SocialNetworkType::FACEBOOK, "17"}}}, .name = "Vikram"});
        screen->OnFriendCameOnline(args);
    }
}

void HomeScreen::OnChallengeReceived(EventArgs& args) {
    FriendChallengeNotification::Show(dynamic_cast<const ChallengeModel::ChallengeReceivedEventArgs&>(args).Challenger);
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
