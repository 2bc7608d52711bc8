#include "pvp/leagues/LeaderboardScreen.h"

#include "engine/timers/Ticker.h"
#include "login/networks/InviteFriends.h"
#include "login/networks/SocialNetworkModelTX.h"
#include "login/profile/UserPopup.h"
#include "login/user/LeaderboardsModel.h"
#include "login/user/SpriteNameConsts.h"
#include "login/user/UserModelTX.h"
#include "menu/HomeSubScreen.h"
#include "menu/navigation/NotificationData.h"
#include "online/feedback/ButtonClick.h"
#include "pvp/friends/FriendChallenges.h"
#include "pvp/leagues/DivisionInfoPopup.h"
#include "pvp/leagues/SeasonTime.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/popups/Toaster.h"
#include "ui/render/images/UISprite.h"

using Kavrin::Torvane::SocialNetworkModelTX;
using Kavrin::Util::EngineLib::Ticker;
using Kind = LeaderboardRendererData::Kind;

DESCRIBE(LeaderboardUI) {
    type.Base<NGroup>()
        FIELDS(LeaderboardUI, weeklyLeaderboardList, globalLeaderboardList, friendsLeaderboardList, divisionInfoButton,
               divisionImage, seasonTimeLeftLabel, divisionNameLabel, tabButtonsList, tableContainer,
               weeklyTableContainer, globalTableContainer, friendsTableContainer, facebookConnectButton,
               inviteFriendsButton, friendsLeaderboardHeader, friendsHeaderLabel, noAnswer);
}
DESCRIBE(LeaderboardScreen) { type.Base<BaseScreen>().PrivateField("UI", &LeaderboardScreen::UI); }

Ptr<NotificationData> LeaderboardScreen::NotificationData() const { return ::NotificationData::Empty(); }

void LeaderboardScreen::OnStart() {
    BaseScreen::OnStart();
    const auto listen = [this](IEventDispatcher* source, EventType event, Action handler) {
        SafeSubscribe(source, event, std::move(handler));
    };
    for (const Ref<LeaderboardScrollableList>& list :
         {UI->weeklyLeaderboardList, UI->globalLeaderboardList, UI->friendsLeaderboardList})
        SafeSubscribe(list, NBaseList::ItemRendererClicked, Bind<&LeaderboardScreen::OnRowClicked>(this));
    SafeSubscribe(UI->tabButtonsList, NBaseList::ItemRendererClicked,
                  Bind<&LeaderboardScreen::OnTabClicked>(this));
    SafeSubscribe(&SocialNetworkModelTX::Instance(), SocialNetworkModelTX::OnLinkingDone,
                  Bind<&LeaderboardScreen::OnLinkingDone>(this));
    listen(&SocialNetworkModelTX::Instance(), SocialNetworkModelTX::OnFetchFriendsDone, Bind<&LeaderboardScreen::OnFriendsFetched>(this));
    for (const EventType change : {FriendsModel::OnlineFriendsFetched, FriendsModel::FriendCameOnline})
        listen(&FriendsModel::Instance(), change, Bind<&LeaderboardScreen::UpdateUI>(this));
    SafeSubscribe(UI->friendsLeaderboardList, LeaderboardRenderer::ChallengeInitiated,
                  Bind<&LeaderboardScreen::OnChallengeInitiated>(this));
    listen(UI->divisionInfoButton.Get(), MouseEvents::OnClick, Bind<&LeaderboardScreen::OnDivisionInfoClicked>(this));
    listen(UI->facebookConnectButton.Get(), MouseEvents::OnClick, Bind<&LeaderboardScreen::OnConnectClicked>(this));
    listen(UI->inviteFriendsButton.Get(), MouseEvents::OnClick, Bind<&LeaderboardScreen::OnInviteClicked>(this));
    listen(&Ticker::Instance(), Ticker::TickEvent, Bind<&LeaderboardScreen::UpdateSeasonTime>(this));
    UpdateUI();
}

// Links from the menu's path name the table by its number.
static LeaderboardType WantedTable(const BaseScreen::NavigationInstructions& instructions) {
    const auto wanted = instructions.find(HomeSubScreen::NavigateToSubScreen);
    if (wanted == instructions.end() || wanted->second.IsNone())
        return LeaderboardType::Weekly;
    const Value& table = wanted->second;
    return &table.GetType() == &TypeOf<int>() ? LeaderboardType(table.As<int>()) : table.As<LeaderboardType>();
}

void LeaderboardScreen::Initialize(const NavigationInstructions& instructions) {
    tabToFocus = WantedTable(instructions);
    FriendsModel::Instance().GetOnlineFriends();
    if (!std::exchange(isInitialized, true))
        return Fetch();
    SetCurrentSelectedLeaderboardType(tabToFocus);
    FocusOnUserInTables();
}

void LeaderboardScreen::Refresh(const NavigationInstructions& instructions) {
    if (!isInitialized)
        Initialize(instructions);
}

void LeaderboardScreen::SetCurrentSelectedLeaderboardType(LeaderboardType value) {
    if (std::exchange(currentSelectedLeaderboardType, value) != value)
        UpdateUI();
}

void LeaderboardScreen::Fetch() {
    UI->noAnswer->SetVisibleAndEnabled(false);
    LeaderboardsModel::Instance().GetLeaderboards(Bind<&LeaderboardScreen::OnLeaderboardsFetched>(this));
}

void LeaderboardScreen::OnLeaderboardsFetched(bool isAnswered) {
    const bool hasTables = LeaderboardsModel::Instance().IsInitialized();
    isInitialized = isAnswered && hasTables; // else the next visit asks again
    UI->noAnswer->SetVisibleAndEnabled(!hasTables);
    UpdateUI();
    FocusOnUserInTables();
    SetCurrentSelectedLeaderboardType(tabToFocus);
}

// --- The tables ---

static LeaderboardRendererData Separator(Kind kind, LeaderboardType type, int count = 0) {
    return {.Member = {.position = count}, .LeaderboardType = type, .RowKind = kind};
}

static std::vector<LeaderboardRendererData> RowsOf(const Leaderboard& table, LeaderboardType type) {
    std::vector<LeaderboardRendererData> rows;
    for (const LeaderboardMember& member : table.members)
        rows.push_back({.Member = member, .LeaderboardType = type});
    return rows;
}

void LeaderboardScreen::UpdateUI() {
    const bool isReady = LeaderboardsModel::Instance().IsInitialized() && UserModelTX::Instance().Me();
    UI->tabButtonsList->SetVisibleAndEnabled(isReady);
    UI->tableContainer->SetVisibleAndEnabled(isReady);
    if (!isReady)
        return;
    if (UI->tabButtonsList->Count() == 0)
        UI->tabButtonsList->SetDataProvider(
            std::vector{LeaderboardType::Weekly, LeaderboardType::Global, LeaderboardType::Friends});
    UI->tabButtonsList->SetSelectedIndex(int(currentSelectedLeaderboardType));
    UI->weeklyTableContainer->SetVisibleAndEnabled(currentSelectedLeaderboardType == LeaderboardType::Weekly);
    UI->globalTableContainer->SetVisibleAndEnabled(currentSelectedLeaderboardType == LeaderboardType::Global);
    UI->friendsTableContainer->SetVisibleAndEnabled(currentSelectedLeaderboardType == LeaderboardType::Friends);
    UpdateWeeklyTable();
    UpdateGlobalTable();
    UpdateFriendsTable();
}

void LeaderboardScreen::UpdateWeeklyTable() {
    const LeaderboardsModel& model = LeaderboardsModel::Instance();
    const int division = UserModelTX::Instance().Me()->currentDivision;
    UI->divisionImage->SetSpriteName(SpriteNameConsts::OfDivision(division));
    UI->divisionNameLabel->SetKeyTemplate("divisions_name_" + std::to_string(division));
    UpdateSeasonTime();

    Rows rows = RowsOf(*model.WeeklyLeaderboard, LeaderboardType::Weekly);
    for (LeaderboardRendererData& row : rows)
        for (const DivisionPackInfo& pack : model.DivisionPacks)
            if (pack.position == row.Member.position)
                row.PackType = pack.typeId();
    // Below the last one who moves up, and above the first one who moves down; that one first, while the places are plain.
    const int count = int(rows.size());
    if (count > model.MinLeagueRelegationPosition && division != LeaderboardsModel::MinDivision)
        rows.insert(rows.begin() + std::max(model.MinLeagueRelegationPosition - 1, 0),
                    Separator(Kind::Relegation, LeaderboardType::Weekly));
    if (count > model.MaxLeaguePromotionPosition && division != model.MaxDivision())
        rows.insert(rows.begin() + std::max(model.MaxLeaguePromotionPosition, 0), Separator(Kind::Promotion, LeaderboardType::Weekly));
    UI->weeklyLeaderboardList->SetDataProvider(rows);
}

void LeaderboardScreen::UpdateGlobalTable() {
    Rows rows;
    for (LeaderboardRendererData& row : RowsOf(*LeaderboardsModel::Instance().GlobaLeaderboard, LeaderboardType::Global)) {
        const int leftOut = rows.empty() ? 0 : row.Member.position - rows.back().Member.position - 1;
        if (leftOut > 0)
            rows.push_back(Separator(Kind::Gap, LeaderboardType::Global, leftOut));
        rows.push_back(std::move(row));
    }
    UI->globalLeaderboardList->SetDataProvider(rows);
}

void LeaderboardScreen::UpdateFriendsTable() {
    const Leaderboard& friends = *LeaderboardsModel::Instance().FriendsLeaderboard;
    const bool isLinked = SocialNetworkModelTX::Instance().IsUserLinkedWithSocialNetwork(SocialNetworkType::FACEBOOK);
    constexpr std::size_t FewFriends = 4;
    UI->friendsLeaderboardHeader->SetVisibleAndEnabled(!isLinked || friends.members.size() < FewFriends);
    // Alone it stands at the top, else below the friends.
    NLayoutSettings& place = *UI->friendsLeaderboardHeader->LayoutSettings();
    (isLinked ? place.TopOffset : place.BottomOffset).SetInactive();
    (isLinked ? place.BottomOffset : place.TopOffset).SetAbsolute(Dimension::ScaledPixelsToReal(isLinked ? 24 : 0));
    UI->friendsTableContainer->ForceResize();
    UI->friendsHeaderLabel->SetKeyTemplate(isLinked ? "caption_friends_invite_text" : "caption_friends_connect_text");
    UI->friendsLeaderboardList->SetVisibleAndEnabled(isLinked);
    UI->facebookConnectButton->SetVisibleAndEnabled(!isLinked);
    UI->inviteFriendsButton->SetVisibleAndEnabled(isLinked && friends.members.size() < FewFriends);
    Rows rows = RowsOf(friends, LeaderboardType::Friends);
    if (const auto& known = FriendsModel::Instance().FriendsWithScore)
        for (LeaderboardRendererData& row : rows)
            for (const FriendsModel::FriendWithScore& one : *known)
                if (one.friend_.userIdentity.userId == row.Member.userInfo.userIdentity.userId)
                    row.ScoreData = MakePtr<FriendsModel::FriendWithScore>(one);
    UI->friendsLeaderboardList->SetDataProvider(rows);
}

void LeaderboardScreen::UpdateSeasonTime() {
    if (const Ptr<Leaderboard>& week = LeaderboardsModel::Instance().WeeklyLeaderboard)
        UI->seasonTimeLeftLabel->SetText(SeasonTime::Text(*week));
}

void LeaderboardScreen::FocusOnUserInTables() {
    if (!LeaderboardsModel::Instance().IsInitialized())
        return;
    for (const Ref<LeaderboardScrollableList>& list : {UI->weeklyLeaderboardList, UI->globalLeaderboardList}) {
        const ListItems& rows = *list->DataProvider();
        const auto mine = std::find_if(rows.begin(), rows.end(), [](const Value& row) {
            return row.As<LeaderboardRendererData>().Member.userInfo.userIdentity.userId == UserModelTX::Instance().UserId();
        });
        list->FocusOnIndex(mine == rows.end() ? 0 : int(mine - rows.begin()), NScrollableList::FocusPosition::Center, true, true, 0.1f);
    }
}

// --- Taps ---

void LeaderboardScreen::OnTabClicked(EventArgs& args) {
    PlayButtonClick();
    tabToFocus = LeaderboardType(dynamic_cast<const NBaseList::ItemRendererClickedEventArgs&>(args).Index);
    SetCurrentSelectedLeaderboardType(tabToFocus);
}

void LeaderboardScreen::OnRowClicked(EventArgs& args) {
    args.Consume();
    const auto& click = dynamic_cast<const NBaseList::ItemRendererClickedEventArgs&>(args);
    const auto& row = click.List->DataProvider()->at(std::size_t(click.Index)).As<LeaderboardRendererData>();
    if (row.IsSeparator())
        return;
    UserPopup::Show(row.Member.userInfo.userIdentity.userId);
    TellButtonClick("leaderboards", row.LeaderboardType == LeaderboardType::Weekly ? "openPlayer" : "openPlayerGlobal");
}

void LeaderboardScreen::OnChallengeInitiated(EventArgs& args) {
    const auto& challenge = dynamic_cast<const ChallengeInitiatedEventArgs&>(args);
    FriendChallenges::Go(challenge.Friend, challenge.RendererState, Bind<&LeaderboardScreen::UpdateUI>(this));
}

void LeaderboardScreen::OnDivisionInfoClicked() {
    DivisionInfoPopup::Show(LeaderboardsModel::Instance().DivisionRewardBonuses, *UserModelTX::Instance().Me());
    TellButtonClick("leaderboards", "divisionInfo");
}

void LeaderboardScreen::OnConnectClicked() {
    TellButtonClick("LeaderboardsScreen", "ConnectButton");
    SocialNetworkModelTX::Instance().LinkAndFetchFriendsFromSocialNetwork(SocialNetworkType::FACEBOOK);
}

void LeaderboardScreen::OnLinkingDone(EventArgs& args) {
    const bool isShown = Visible() && currentSelectedLeaderboardType == LeaderboardType::Friends;
    if (isShown && !dynamic_cast<const SocialNetworkModelTX::LinkSocialNetworkEventArgs&>(args).Success)
        Toaster::ToastLocalized("linking_error_title");
}

void LeaderboardScreen::OnInviteClicked() {
    TellButtonClick("LeaderboardsScreen", "InviteButton");
    ::InviteFriends();
}

void LeaderboardScreen::OnFriendsFetched() {
    isInitialized = Visible();
    if (isInitialized)
        Fetch();
}
