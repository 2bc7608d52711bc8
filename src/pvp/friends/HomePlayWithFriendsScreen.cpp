#include "pvp/friends/HomePlayWithFriendsScreen.h"

#include "login/networks/InviteFriends.h"
#include "login/networks/SocialNetworkModelTX.h"
#include "login/user/PlayerAvatar.h"
#include "login/user/UserModelTX.h"
#include "online/feedback/ButtonClick.h"
#include "pvp/friends/FriendChallenges.h"
#include "pvp/friends/OnlineFriendRenderer.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/AutofitUtil.h"
#include "ui/lists/NBaseList.h"
#include "ui/popups/Toaster.h"

using Kavrin::Torvane::SocialNetworkModelTX;
using FriendWithScore = FriendsModel::FriendWithScore;

DESCRIBE(HomePlayWithFriendsScreen) {
    type.Base<HomeSubScreen>()
        PRIVATE_FIELDS(HomePlayWithFriendsScreen, contentGroup, allFriendsGroup, allOfflineFriendsGroup,
                       onlineFriendsGroup, friendsList, offlineFriendsList, descriptionLabel, connectWithFacebookGroup,
                       connectWithFacebookButton, inviteFriendsMyAvatar, inviteButton);
}

void HomePlayWithFriendsScreen::OnStart() {
    HomeSubScreen::OnStart();
    for (const Ref<NBaseList>& list : {friendsList, offlineFriendsList})
        SafeSubscribe(list, OnlineFriendRenderer::ChallengeInitiated,
                      Bind<&HomePlayWithFriendsScreen::OnChallengeInitiated>(this));
    SafeSubscribe(inviteButton, MouseEvents::OnClick,
                  Bind<&HomePlayWithFriendsScreen::OnInviteButtonClicked>(this));
    SafeSubscribe(connectWithFacebookButton, MouseEvents::OnClick,
                  Bind<&HomePlayWithFriendsScreen::OnConnectWithFacebookButton>(this));
}

void HomePlayWithFriendsScreen::Initialize(const Ptr<EventInfo>&) {
    SetVisibleAndEnabled(true);
    UpdateUI();
    const Ref<IEventDispatcher> friends(&FriendsModel::Instance());
    SafeSubscribe(friends, FriendsModel::OnlineFriendsFetched, Bind<&HomePlayWithFriendsScreen::UpdateUI>(this));
    SafeSubscribe(friends, FriendsModel::FriendCameOnline, Bind<&HomePlayWithFriendsScreen::OnFriendCameOnline>(this));
    FriendsModel::Instance().GetOnlineFriends();
}

// The question to the server takes the player's touches for a moment: not while he looks at something else.
void HomePlayWithFriendsScreen::OnFriendCameOnline() {
    if (GlobalVisible())
        FriendsModel::Instance().GetOnlineFriends();
    else if (Visible())
        UpdateUI();
}

// --- What it shows ---

// First those with a challenge, then those who have played most often. Nobody counts as online here, so that everybody can be
// challenged to play later.
static std::vector<FriendWithScore> AllFriends(const std::vector<FriendWithScore>& friends) {
    std::vector<FriendWithScore> rows;
    std::ranges::copy_if(friends, std::back_inserter(rows), [](const FriendWithScore& one) { return !one.asyncChallengesInfos.empty(); });
    const std::size_t challenges = rows.size();
    std::ranges::copy_if(friends, std::back_inserter(rows), [](const FriendWithScore& one) { return one.asyncChallengesInfos.empty(); });
    for (std::size_t i = challenges; i < rows.size(); ++i)
        for (std::size_t j = i + 1; j < rows.size(); ++j)
            if (rows[i].myWins + rows[i].friendWins < rows[j].myWins + rows[j].friendWins)
                std::swap(rows[i], rows[j]);
    for (FriendWithScore& row : rows)
        row.online = false;
    return rows;
}

void HomePlayWithFriendsScreen::UpdateUI() {
    if (const auto& me = UserModelTX::Instance().Me())
        inviteFriendsMyAvatar->Init(me->userInfo, false);
    ShowLists();
    const bool isLinked = SocialNetworkModelTX::Instance().IsUserLinkedWithSocialNetwork(SocialNetworkType::FACEBOOK);
    connectWithFacebookGroup->SetVisibleEnabledAndIncludeInLayout(!isLinked);
    onlineFriendsGroup->SetVisibleEnabledAndIncludeInLayout(isLinked);
    Arrange();
}

void HomePlayWithFriendsScreen::ShowLists() {
    const FriendsModel& model = FriendsModel::Instance();
    const auto& friends = model.FriendsWithScore;
    const std::vector<FriendWithScore> online = model.OnlineFriends();
    descriptionLabel->SetKeyTemplate(!friends                   ? "socialHub_loading"
                                     : model.AreFriendsOutdated ? "linking_error_server_error"
                                                                : "socialHub_no_online_friends");
    descriptionLabel->SetVisibleEnabledAndIncludeInLayout(online.empty());
    allOfflineFriendsGroup->Parent()->SetVisibleAndIncludeInLayout(friends && !friends->empty());
    friendsList->SetVisibleAndEnabled(friends.has_value());
    offlineFriendsList->SetVisibleAndEnabled(friends.has_value());
    if (!friends)
        return;
    friendsList->SetDataProvider(online);
    offlineFriendsList->SetDataProvider(AllFriends(*friends));
}

// From the inside out: each group is as high as what it holds.
void HomePlayWithFriendsScreen::Arrange() {
    connectWithFacebookButton->Parent()->ForceResize();
    connectWithFacebookGroup->ForceResize();
    ForceResize();
    for (const Ref<NGroup>& group : {Ref<NGroup>(friendsList), allFriendsGroup, onlineFriendsGroup, Ref<NGroup>(offlineFriendsList),
                                     allOfflineFriendsGroup, allOfflineFriendsGroup->Parent(), contentGroup}) {
        AutofitUtil::FitToVerticalLayout(group);
        group->Parent()->ForceResize();
    }
}

// --- Taps ---

void HomePlayWithFriendsScreen::OnChallengeInitiated(EventArgs& args) {
    const auto& challenge = dynamic_cast<const ChallengeInitiatedEventArgs&>(args);
    FriendChallenges::Go(challenge.Friend, challenge.RendererState, Bind<&HomePlayWithFriendsScreen::UpdateUI>(this));
}

void HomePlayWithFriendsScreen::OnInviteButtonClicked() {
    TellButtonClick("HomePlayWithFriendsScreen", "InviteButton");
    ::InviteFriends();
}

void HomePlayWithFriendsScreen::OnConnectWithFacebookButton() {
    SafeSubscribe(&SocialNetworkModelTX::Instance(), SocialNetworkModelTX::OnFetchFriendsDone,
                  Bind<&HomePlayWithFriendsScreen::OnFetchFriendsDone>(this));
    SafeSubscribe(&SocialNetworkModelTX::Instance(), SocialNetworkModelTX::OnLinkingDone,
                  Bind<&HomePlayWithFriendsScreen::OnLinkingDone>(this));
    TellButtonClick("socialHub", "ConnectButton");
    SocialNetworkModelTX::Instance().LinkAndFetchFriendsFromSocialNetwork(SocialNetworkType::FACEBOOK);
}

void HomePlayWithFriendsScreen::OnLinkingDone(EventArgs& args) {
    SocialNetworkModelTX::Instance().Unsubscribe(SocialNetworkModelTX::OnLinkingDone,
                                                 Bind<&HomePlayWithFriendsScreen::OnLinkingDone>(this));
    if (GlobalVisible() && !dynamic_cast<const SocialNetworkModelTX::LinkSocialNetworkEventArgs&>(args).Success)
        Toaster::ToastLocalized("linking_error_title");
}

void HomePlayWithFriendsScreen::OnFetchFriendsDone() {
    SocialNetworkModelTX::Instance().Unsubscribe(SocialNetworkModelTX::OnFetchFriendsDone,
                                                 Bind<&HomePlayWithFriendsScreen::OnFetchFriendsDone>(this));
    if (Visible())
        Initialize();
}
