#include "gameworld/login/SocialNetworkNode.h"

#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "engine/device/PlatformInfo.h"
#include "engine/frame/MainThreadInvoker.h"
#include "gameworld/accounts/GuestManager.h"
#include "gameworld/accounts/MagicSocialNetworkManager.h"
#include "gameworld/login/LoginManager.h"
#include "login/networks/AccountManager.h"
#include "login/networks/GoogleManager.h"
#include "platform/base/Format.h"

using Kavrin::Util::EngineLib::MainThreadInvoker;
using Kavrin::Util::EngineLib::PlatformInfo;

SocialNetworkNode::SocialNetworkNode(LoginManager& manager)
    : LoginFlowNode(manager), NativeSocialNetworkType(PlatformInfo::IsiOSPlatform       ? SocialNetworkType::GAME_CENTER
                                                      : PlatformInfo::IsAndroidPlatform ? SocialNetworkType::GOOGLE_PLUS
                                                                                        : SocialNetworkType::GUEST) {}

void SocialNetworkNode::InitAllSNManagers() {
    MainThreadInvoker::InvokeOnNextUpdate(Bind(this, [this] {
        AccountManager& accounts = AccountManager::Instance();
        accounts.AddSocialNetworkManager(int(SocialNetworkType::GOOGLE_PLUS), MakePtr<GoogleManager>());
        accounts.AddSocialNetworkManager(int(SocialNetworkType::GUEST), MakePtr<GuestManager>());
        accounts.AddSocialNetworkManager(int(SocialNetworkType::KAVRIN_LOGIN_ID), MakePtr<GuestManager>());
        accounts.AddSocialNetworkManager(int(SocialNetworkType::USER_PASS), MakePtr<MagicSocialNetworkManager>());
        numberOfManagersInitialized = 0;
        accounts.Subscribe(AccountManager::SnManagerInitializationDone,
                           Bind<&SocialNetworkNode::OnManagerInitialized>(this));
        accounts.InitSocialNetworkManager();
    }));
}

void SocialNetworkNode::OnManagerInitialized() {
    AccountManager& accounts = AccountManager::Instance();
    if (++numberOfManagersInitialized < accounts.NumberOfManagers())
        return;
    accounts.Unsubscribe(AccountManager::SnManagerInitializationDone,
                         Bind<&SocialNetworkNode::OnManagerInitialized>(this));
    Dispatch(LoginEvents::SnManagersInitialized);
}

void SocialNetworkNode::LoginToSocialNetwork(SocialNetworkType type) {
    explicitLoginType = type;
    AccountManager& accounts = AccountManager::Instance();
    accounts.Subscribe(AccountManager::LoginToSnDone, Bind<&SocialNetworkNode::OnLoggedIn>(this));
    accounts.LoginToSocialNetwork(int(type));
}

void SocialNetworkNode::OnLoggedIn(EventArgs& args) {
    const auto& report = static_cast<const AccountManager::SNProviderEventArgs&>(args);
    if (report.SNType != int(explicitLoginType))
        return;
    AccountManager& accounts = AccountManager::Instance();
    accounts.Unsubscribe(AccountManager::LoginToSnDone, Bind<&SocialNetworkNode::OnLoggedIn>(this));
    if (!report.Success)
        return Fail(LoginInterruptCode::SNInitializationFailed);
    accounts.Subscribe(AccountManager::UserInfoLoaded, Bind<&SocialNetworkNode::OnUserInfoLoaded>(this));
    accounts.LoadUserInfo(int(explicitLoginType));
}

void SocialNetworkNode::OnUserInfoLoaded(EventArgs& args) {
    const auto& report = static_cast<const AccountManager::SNProviderEventArgs&>(args);
    if (report.SNType != int(explicitLoginType))
        return;
    AccountManager::Instance().Unsubscribe(AccountManager::UserInfoLoaded,
                                           Bind<&SocialNetworkNode::OnUserInfoLoaded>(this));
    if (!report.Success)
        return Fail(LoginInterruptCode::SNLoginFailed);
    Dispatch(LoginEvents::LoggedInToSocialNetworkAndLoadedUserData);
}

void SocialNetworkNode::Fail(LoginInterruptCode code) {
    AnalyticsUtilTracker::LoginFlowSNError(ToInvariantText(code));
    Dispatch(LoginEvents::FailedLogInToSocialNetworkAndLoadedUserData);
}

void SocialNetworkNode::Release() {
    AccountManager& accounts = AccountManager::Instance();
    accounts.Unsubscribe(AccountManager::SnManagerInitializationDone,
                         Bind<&SocialNetworkNode::OnManagerInitialized>(this));
    accounts.Unsubscribe(AccountManager::LoginToSnDone, Bind<&SocialNetworkNode::OnLoggedIn>(this));
    accounts.Unsubscribe(AccountManager::UserInfoLoaded, Bind<&SocialNetworkNode::OnUserInfoLoaded>(this));
}
