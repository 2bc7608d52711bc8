#include "pvp/friends/FriendsModel.h"

#include "login/networks/SocialNetworkModelTX.h"
#include "login/user/SocialUtil.h"
#include "login/user/UserModelTX.h"
#include "online/channel/SocketIOSession.h"
#include "records/LoginRecords.h"

#include <algorithm>

using namespace Kavrin::Torvane;
using namespace Kavrin::Torvane::Social;

void FriendsModel::Subscribe() {
    GameModel::Subscribe();
    SocialNetworkModelTX::Instance().Subscribe(SocialNetworkModelTX::OnFetchFriendsDone, Bind<&FriendsModel::OnFriendsFetched>(this));
    SocketIOSession::Instance().Subscribe(MessageEvents::FriendOnline, Bind<&FriendsModel::OnFriendOnline>(this));
}

void FriendsModel::Unsubscribe() {
    GameModel::Unsubscribe();
    SocialNetworkModelTX::Instance().Unsubscribe(SocialNetworkModelTX::OnFetchFriendsDone, Bind<&FriendsModel::OnFriendsFetched>(this));
    SocketIOSession::Instance().Unsubscribe(MessageEvents::FriendOnline, Bind<&FriendsModel::OnFriendOnline>(this));
}

void FriendsModel::Clear() {
    GameModel::Clear();
    if (FriendsWithScore)
        FriendsWithScore->clear();
    networksToLogIn.clear();
    announced.clear();
    SocialNetworkModelTX::Instance().Unsubscribe(SocialNetworkModelTX::OnLoginDone, Bind<&FriendsModel::OnNetworkLoginDone>(this));
}

// --- From login to login ---

void FriendsModel::Initialize(const LoginResponse& response) {
    GameModel::Initialize(response);
    if (!response.userInfoExtended)
        return;
    for (const SnIdentity& identity : response.userInfoExtended->userInfo.userIdentity.snIdentities)
        if (AccountManager::Instance().GetSocialNetworkManager(int(identity.type)))
            networksToLogIn.push_back(identity.type);
    FetchFromNextNetwork();
}

void FriendsModel::FetchFromNextNetwork() {
    if (networksToLogIn.empty())
        return;
    const SocialNetworkType next = networksToLogIn.front();
    networksToLogIn.erase(networksToLogIn.begin());
    SocialNetworkModelTX& networks = SocialNetworkModelTX::Instance();
    networks.Subscribe(SocialNetworkModelTX::OnLoginDone, Bind<&FriendsModel::OnNetworkLoginDone>(this));
    networks.LoginToSocialNetworkAndFetchFriends(next);
}

void FriendsModel::OnNetworkLoginDone() {
    SocialNetworkModelTX::Instance().Unsubscribe(SocialNetworkModelTX::OnLoginDone, Bind<&FriendsModel::OnNetworkLoginDone>(this));
    FetchFromNextNetwork();
}

void FriendsModel::OnFriendsFetched(EventArgs& args) {
    const auto& fetched = dynamic_cast<const AccountManager::SNProviderFriendsFetchedEventArgs&>(args);
    if (!fetched.Success)
        return;
    const auto identities = SocialUtil::ConvertISocialNetworkUserToSnIdentity(SocialNetworkType(fetched.SNType), &fetched.Infos);
    if (!identities || identities->empty())
        return;
    SocketIOSession::Instance().Ask(
        MessageEvents::NotifyMyFriends, WriteRecordJson(NotifyMyFriendsRequest{*identities}),
        [this](const NotifyMyFriendsResponse& answer) {
            FriendsWithScore.emplace();
            for (const UserInfo& user : answer.onlineFriends)
                FriendsWithScore->push_back({.friend_ = user, .online = true});
            AsyncChallengeExistsAtLogin = answer.asyncChallengeExists;
        });
}

void FriendsModel::OnFriendOnline(const std::string& json) {
    const UserInfo user = ReadJson<FriendOnlineBroadcast>(json).friend_;
    if (!FriendsWithScore)
        FriendsWithScore.emplace();
    const auto known = std::ranges::find_if(*FriendsWithScore, [&](const FriendWithScore& one) {
        return one.friend_.userIdentity.userId == user.userIdentity.userId;
    });
    if (known != FriendsWithScore->end())
        known->online = true;
    else
        FriendsWithScore->push_back({.friend_ = user, .online = true});
    announced.insert(announced.end(), user.userIdentity.snIdentities.begin(), user.userIdentity.snIdentities.end());
    FriendEventArgs args(this, user);
    Dispatch(FriendCameOnline, args);
}

// --- Who is there ---

void FriendsModel::GetOnlineFriends() {
    std::vector<SnIdentity> identities = SocialNetworkModelTX::Instance().AllSocialNetworkIdentities();
    for (const SnIdentity& identity : announced)
        if (std::ranges::none_of(identities, [&](const SnIdentity& one) { return one.type == identity.type && one.id == identity.id; }))
            identities.push_back(identity);
    if (identities.empty()) {
        FriendsWithScore.emplace();
        AreFriendsOutdated = false;
        Dispatch(OnlineFriendsFetched);
        return;
    }
    const auto known = std::exchange(FriendsWithScore, std::nullopt);
    SocketIOSession::Instance().Ask(
        MessageEvents::GetOnlineFriends, WriteRecordJson(GetFriendsRequest{identities}),
        [this](const Json& answer) {
            if (!answer["friends"].IsList()) // a refusal
                throw InvalidOperationException("The answer has no friends.");
            FriendsWithScore = answer.As<GetFriendsResponse>().friends;
            return true;
        },
        Bind(this, [this, known](bool isAnswered) {
            AreFriendsOutdated = !isAnswered;
            if (!FriendsWithScore)
                FriendsWithScore = known.value_or(std::vector<FriendWithScore>());
            Dispatch(OnlineFriendsFetched);
        }));
}

std::vector<FriendWithScore> FriendsModel::OnlineFriends() const {
    std::vector<FriendWithScore> online;
    if (FriendsWithScore)
        std::ranges::copy_if(*FriendsWithScore, std::back_inserter(online), &FriendWithScore::online);
    return online;
}

// --- Challenges that are played one after the other ---

static bool IsMine(const AsyncChallengeScore& score) { return score.userId == UserModelTX::Instance().UserId(); }

FriendsModel::FriendChallengeState FriendsModel::DeterminateRendererState(const std::vector<AsyncChallengeInfo>& challenges) {
    if (challenges.empty() || !challenges.front().chalengerScore)
        return FriendChallengeState::ChallengeNotSent;
    const AsyncChallengeInfo& first = challenges.front();
    if (IsMine(*first.chalengerScore))
        return first.chalengeeScore ? FriendChallengeState::ChallengeCompleted : FriendChallengeState::ChallengeSent;
    return first.chalengeeScore ? FriendChallengeState::ChallengeWaitingToComplete : FriendChallengeState::ChallengeReceived;
}

bool FriendsModel::IsChallengeReceivedOrNeedsConfirmation(const FriendWithScore& one) {
    const FriendChallengeState state = DeterminateRendererState(one.asyncChallengesInfos);
    return state != FriendChallengeState::ChallengeNotSent && state != FriendChallengeState::ChallengeSent;
}

void FriendsModel::RemoveFirstChallenge(std::int64_t friendId) {
    if (!FriendsWithScore)
        return;
    const auto found = std::ranges::find_if(
        *FriendsWithScore, [&](const FriendWithScore& one) { return one.friend_.userIdentity.userId == friendId; });
    if (found != FriendsWithScore->end() && !found->asyncChallengesInfos.empty())
        found->asyncChallengesInfos.erase(found->asyncChallengesInfos.begin());
}
