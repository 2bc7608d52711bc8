#include "login/networks/SocialNetworkModelTX.h"

#include "analytics/tracking/TXAnalytics.h"
#include "core/logger/NLog.h"
#include "engine/device/PlatformInfo.h"
#include "login/networks/FacebookManager.h"
#include "login/networks/GameCenterManager.h"
#include "login/networks/GoogleManager.h"
#include "login/user/UserModelTX.h"
#include "platform/base/Format.h"

using Kavrin::Util::EngineLib::PlatformInfo;

namespace Kavrin::Torvane {

SocialNetworkType SocialNetworkModelTX::NativeSocialNetworkType() {
    if constexpr (PlatformInfo::IsiOSPlatform)
        return SocialNetworkType::GAME_CENTER;
    return PlatformInfo::IsAndroidPlatform ? SocialNetworkType::GOOGLE_PLUS : SocialNetworkType::UNDEFINED_SN_TYPE;
}

void SocialNetworkModelTX::Initialize() {
    AccountManager& accounts = AccountManager::Instance();
    accounts.AddSocialNetworkManager(int(SocialNetworkType::GOOGLE_PLUS), MakePtr<GoogleManager>());
    accounts.AddSocialNetworkManager(int(SocialNetworkType::FACEBOOK), MakePtr<FacebookManager>());
    accounts.InitSocialNetworkManager();
    accounts.Subscribe(AccountManager::LoginToSnDone, Bind<&SocialNetworkModelTX::OnLoggedInToNetwork>(this));
    accounts.Subscribe(AccountManager::UserInfoLoaded, Bind<&SocialNetworkModelTX::OnUserInfoLoaded>(this));
    accounts.Subscribe(AccountManager::FriendsLoaded, Bind<&SocialNetworkModelTX::OnFriendsLoaded>(this));
}

void SocialNetworkModelTX::Clear() {
    BaseModel::Clear();
    AccountManager& accounts = AccountManager::Instance();
    accounts.Unsubscribe(AccountManager::LoginToSnDone, Bind<&SocialNetworkModelTX::OnLoggedInToNetwork>(this));
    accounts.Unsubscribe(AccountManager::UserInfoLoaded, Bind<&SocialNetworkModelTX::OnUserInfoLoaded>(this));
    accounts.Unsubscribe(AccountManager::FriendsLoaded, Bind<&SocialNetworkModelTX::OnFriendsLoaded>(this));
    waiting.clear();
    socialNetworkLoginInfoList.clear();
    userSnInfoBySNType.clear();
    // Their answers reach nobody any more.
    isLinkingInProgress = false;
    isUnlinkingInProgress = false;
}

void SocialNetworkModelTX::WaitFor(EventType event, SocialNetworkType type, ProviderHandler handler) {
    waiting.push_back({event, type, std::move(handler)});
}

void SocialNetworkModelTX::Tell(EventType event, const EventArgs& args) {
    const auto& provider = static_cast<const ProviderArgs&>(args);
    std::vector<ProviderHandler> handlers;
    std::erase_if(waiting, [&](Waiting& one) {
        if (one.event != event || int(one.type) != provider.SNType)
            return false;
        handlers.push_back(std::move(one.handler));
        return true;
    });
    for (const ProviderHandler& handler : handlers)
        handler(provider);
}

void SocialNetworkModelTX::LoginToSocialNetworkAndFetchFriends(SocialNetworkType type) {
    const auto finish = [this, type](bool success) {
        Dispatch(OnLoginDone, LoginToSocialNetworkArgs(this, type, success));
    };
    WaitFor(AccountManager::LoginToSnDone, type, [this, type, finish](const ProviderArgs& args) {
        failedLinkingGc = !args.Success && type == SocialNetworkType::GAME_CENTER;
        if (!args.Success)
            return finish(false);
        WaitFor(AccountManager::UserInfoLoaded, type, [this, type, finish](const ProviderArgs& userArgs) {
            const bool success = userArgs.Success;
            FetchFriends(type);
            finish(success);
        });
        AccountManager::Instance().LoadUserInfo(int(type));
    });
    AccountManager::Instance().LoginToSocialNetwork(int(type));
}

void SocialNetworkModelTX::FetchFriends(SocialNetworkType type) {
    const Ptr<AbstractSocialNetworkManager> manager = AccountManager::Instance().GetSocialNetworkManager(int(type));
    if (manager && manager->IsLoggedIn())
        AccountManager::Instance().GetPlayingFriends(int(type));
}

void SocialNetworkModelTX::OnFriendsLoaded(EventArgs& args) {
    const auto& loaded = static_cast<const AccountManager::SNProviderFriendsFetchedEventArgs&>(args);
    if (loaded.Success) {
        auto& known = userSnInfoBySNType[SocialNetworkType(loaded.SNType)];
        known.clear();
        for (const Ptr<ISocialNetworkUser>& user : loaded.Infos) {
            const auto same = std::find_if(known.begin(), known.end(), [&](const auto& one) { return one->Id == user->Id; });
            if (same != known.end())
                *same = user;
            else
                known.push_back(user);
        }
    }
    Dispatch(OnFetchFriendsDone, args);
}

void SocialNetworkModelTX::LinkAndFetchFriendsFromSocialNetwork(SocialNetworkType type) {
    AccountManager& accounts = AccountManager::Instance();
    if (type == SocialNetworkType::GAME_CENTER && !failedLinkingGc)
        if (const auto manager = accounts.GetSocialNetworkManager(int(type)).As<GameCenterManager>())
            manager->LinkingFromGame = true;
    const auto fail = [this, type] {
        isLinkingInProgress = false;
        Dispatch(OnLinkingDone, LinkSocialNetworkEventArgs(this, type, false, ErrorType::ErrorDuringLoginToSN));
    };
    WaitFor(AccountManager::LoginToSnDone, type, [this, type, fail](const ProviderArgs& args) {
        failedLinkingGc = !args.Success && type == SocialNetworkType::GAME_CENTER;
        if (!args.Success)
            return fail();
        WaitFor(AccountManager::UserInfoLoaded, type, [this, type, fail](const ProviderArgs& userArgs) {
            if (!userArgs.Success)
                return fail();
            LinkUser(type, userArgs);
            isLinkingInProgress = false;
        });
        AccountManager::Instance().LoadUserInfo(int(type));
    });
    isLinkingInProgress = true;
    accounts.LoginToSocialNetwork(int(type));
}

void SocialNetworkModelTX::LinkUser(SocialNetworkType type, const ProviderArgs& args) {
    const Ptr<ISocialNetworkUser>& user =
        static_cast<const AccountManager::SNProviderUserInfoFetchedEventArgs&>(args).UserInfo;
    if (user)
        TXAnalytics::TrackSnContact(ToInvariantText(type), user->Id, int(user->Friends.size()), user->FirstName,
                                    user->LastName, ToInvariantText(user->Gender),
                                    std::to_string(user->BirthdayDay) + "/" + std::to_string(user->BirthdayMonth) + "/" +
                                        std::to_string(user->BirthdayYear),
                                    user->Email);
    LinkingManagerTX::Link(type, Bind<&SocialNetworkModelTX::OnLinkAnswer>(this));
}

void SocialNetworkModelTX::UnlinkWithSocialNetwork(SocialNetworkType type) {
    for (const SnIdentity& identity : socialNetworkLoginInfoList)
        if (identity.type == type) {
            isUnlinkingInProgress = true;
            return LinkingManagerTX::Unlink(SnIdentity(identity), Bind<&SocialNetworkModelTX::OnUnlinkAnswer>(this));
        }
}

void SocialNetworkModelTX::TakeIdentities(const LinkingManagerTX::Answer& answer) {
    if (!answer.snIdentities)
        return;
    Populate(*answer.snIdentities);
    UserModelTX::Instance().UpdateSnIdentities(*answer.snIdentities);
}

void SocialNetworkModelTX::OnLinkAnswer(const LinkingManagerTX::Answer& answer, SocialNetworkType type) {
    TakeIdentities(answer);
    if (answer.status != LinkStatus::Ok)
        AccountManager::Instance().Logout(int(type));
    DispatchLinking(OnLinkingDone, type, answer.status);
    if (answer.status == LinkStatus::Ok)
        FetchFriends(type);
}

void SocialNetworkModelTX::OnUnlinkAnswer(const LinkingManagerTX::Answer& answer, SocialNetworkType type) {
    isUnlinkingInProgress = false;
    TakeIdentities(answer);
    if (answer.status == LinkStatus::Ok)
        AccountManager::Instance().Logout(int(type));
    DispatchLinking(OnUnlinkingDone, type, answer.status);
}

void SocialNetworkModelTX::DispatchLinking(EventType event, SocialNetworkType type, LinkStatus status) {
    const bool success = status == LinkStatus::Ok;
    const ErrorType error = success                               ? ErrorType{}
                            : status == LinkStatus::AccountInUse ? ErrorType::ErrorAccountInUse
                                                                 : ErrorType::ErrorServerReturnError;
    Dispatch(event, LinkSocialNetworkEventArgs(this, type, success, error));
}

bool SocialNetworkModelTX::IsUserLinkedWithSocialNetwork(SocialNetworkType type) const {
    const bool isLinked = std::any_of(socialNetworkLoginInfoList.begin(), socialNetworkLoginInfoList.end(),
                                      [type](const SnIdentity& identity) { return identity.type == type; });
    const bool isOnThisDevice = type == SocialNetworkType::FACEBOOK ||
                                (type == SocialNetworkType::GOOGLE_PLUS && PlatformInfo::IsAndroidPlatform) ||
                                (type == SocialNetworkType::GAME_CENTER && PlatformInfo::IsiOSPlatform);
    const Ptr<AbstractSocialNetworkManager> manager = AccountManager::Instance().GetSocialNetworkManager(int(type));
    return isLinked && isOnThisDevice && manager && manager->IsLoggedIn();
}

std::vector<SnIdentity> SocialNetworkModelTX::AllSocialNetworkIdentities() const {
    std::vector<SnIdentity> identities;
    for (const auto& [type, users] : userSnInfoBySNType)
        for (const Ptr<ISocialNetworkUser>& user : users)
            identities.push_back({type, user->Id});
    return identities;
}

void SocialNetworkModelTX::GetProfileImageUrl(std::vector<SnIdentity>& identities, ProfileImageFound onComplete) {
    if (identities.empty()) {
        if (onComplete)
            onComplete(identities, std::nullopt);
        return;
    }
    std::stable_sort(identities.begin(), identities.end(),
                     [](const SnIdentity& a, const SnIdentity& b) { return a.type < b.type; });
    AccountManager& accounts = AccountManager::Instance();
    for (const SnIdentity& identity : std::vector(identities)) {
        if (identity.type == SocialNetworkType::GAME_CENTER || !accounts.GetSocialNetworkManager(int(identity.type)))
            continue;
        try {
            accounts.GetProfileImageUrl(int(identity.type), identity.id,
                                        Bind([asked = identities, onComplete](const std::optional<std::string>& url) {
                                            if (onComplete)
                                                onComplete(asked, url);
                                        }),
                                        AccountManager::DefaultUserPictureWidth);
            return;
        } catch (...) {
            NLog::CurrentFatalError("Unable to get profile image. Social Network:" + ToInvariantText(identity.type));
        }
    }
}

} // namespace Kavrin::Torvane
