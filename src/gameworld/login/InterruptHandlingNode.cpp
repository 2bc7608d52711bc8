#include "gameworld/login/InterruptHandlingNode.h"

#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "core/time/NTime.h"
#include "engine/frame/MainThreadInvoker.h"
#include "engine/frame/NEngineEvents.h"
#include "gameworld/login/FirstNodes.h"
#include "gameworld/login/GWLoginNode.h"
#include "gameworld/login/LoginManager.h"
#include "platform/device/Browser.h"
#include "platform/device/DeviceFacts.h"
#include "platform/scene/FrameLoop.h"
#include "settings/application/AppSettings.h"
#include "settings/application/LocationSettings.h"
#include "settings/localization/NLocalization.h"
#include "settings/modules/OptionalModulesSettings.h"
#include "ui/popups/AlertPopup.h"

using Kavrin::Communication::SocialNetworkType;
using Kavrin::Util::EngineLib::MainThreadInvoker;

LoginInterruptCode InterruptHandlingNode::CheckSessionError(Session::SessionEventCode eventCode,
                                                            bool isDereroza) const {
    if (eventCode != Session::SessionEventCode::Disconnected || loginManager.HandlingInterruptInProgress ||
        (isDereroza && !loginManager.OSLoginInProgress))
        return LoginInterruptCode::None;
    if (DeviceFacts::Get().CurrentNetwork() == NetworkKind::None)
        return LoginInterruptCode::NoInternetConnection;
    if (loginManager.GWLoginInProgress)
        return LoginInterruptCode::GWDisconnect;
    return loginManager.OSLoginInProgress ? LoginInterruptCode::OSDisconnect : LoginInterruptCode::Other;
}

void InterruptHandlingNode::HandleInterrupt(LoginInterruptCode code) {
    loginManager.HandlingInterruptInProgress = true;
    switch (code) {
    case LoginInterruptCode::GWOffline:
    case LoginInterruptCode::GWUnknown:
        return ShowFatalInterruptPopup(ErrorConnectingTitleKey, GameworldOfflineMessageKey);
    case LoginInterruptCode::GWMaintenance:
        return ShowFatalInterruptPopup(ErrorConnectingTitleKey, GameworldDailyMessageKey);
    case LoginInterruptCode::UserBanned:
        return ShowUserBannedPopup();
    case LoginInterruptCode::ForceLogin:
        return ShowForceLoginPopup();
    case LoginInterruptCode::NoInternetConnection:
        return ShowFatalInterruptPopup(NoInternetTitleKey, NoIntermetMessageKey);
    case LoginInterruptCode::SNInitializationFailed:
        return GoOnWithoutNativeNetwork();
    case LoginInterruptCode::SNLoginFailed:
        return ShowFatalInterruptPopup(SocialNetworkErrorTitleKey, SocialNetworkErrorKey, {NameOfNetwork()});
    case LoginInterruptCode::RegistrationClosed:
        return ShowFatalInterruptPopup(RegistrationClosedTitleKey, RegistrationClosedMessageKey);
    case LoginInterruptCode::AppUpdateAvailable:
    case LoginInterruptCode::AppUpdateForce:
        return ShowUpdatePopup(code == LoginInterruptCode::AppUpdateForce);
    case LoginInterruptCode::None:
    case LoginInterruptCode::Other:
    case LoginInterruptCode::GWDisconnect:
    case LoginInterruptCode::OSDisconnect:
        break;
    }
    ShowFatalInterruptPopup(ErrorConnectingTitleKey, ErrorConnectingMessageKey);
}

static AlertPopupInfo CreateInfo(const AlertPopupInfo& preset, const char* titleKey, const char* messageKey,
                                 const std::vector<std::string>& parameters = {}) {
    AlertPopupInfo info = preset;
    info.Title = NLocalization::Get(titleKey, parameters);
    info.Message = NLocalization::Get(messageKey, parameters);
    return info;
}

void InterruptHandlingNode::ShowFatalInterruptPopup(const char* titleKey, const char* messageKey,
                                                    const std::vector<std::string>& parameters) {
    using Kavrin::Util::EngineLib::NEngineEvents;
    const TimeSpan sinceReturn =
        Kavrin::Util::BaseLib::NTime::Now() - NEngineEvents::LastApplicationEnteredForegroundTime();
    if (sinceReturn.TotalSeconds() <= ThresholdForAutomaticBeginLoginAfterEnteringForeground)
        return loginManager.BeginLogin();
    loginManager.DefaultPopup = AlertPopup::Show(CreateInfo(AlertPopupInfo::OkPopup, titleKey, messageKey, parameters),
                                                 Bind(this, [this](PopupButtonType button) {
                                                     if (button == PopupButtonType::Confirm)
                                                         loginManager.BeginLogin();
                                                 }));
}

void InterruptHandlingNode::ShowUserBannedPopup() {
    AlertPopupInfo info = CreateInfo(AlertPopupInfo::YesNoPopup, ErrorConnectingTitleKey, UserBannedMessageKey);
    info.CancelButtonVisible = false;
    AlertPopup::Show(info, Bind([](PopupButtonType) {
                         OpenAddress(AppSettings::Instance().SupportUrl);
                         MainThreadInvoker::InvokeOnNextUpdate([] { FrameLoop::RequestQuit(); });
                     }));
}

void InterruptHandlingNode::ShowForceLoginPopup() {
    AlertPopup::Show(CreateInfo(AlertPopupInfo::YesNoPopup, AlreadyLoggedInTitleKey, AlreadyLoggedInMessageKey),
                     Bind(this, [this](PopupButtonType button) {
                         if (button == PopupButtonType::Confirm)
                             return gwLoginNode.ForceLoginToGameworld();
                         LoginManager::ClearLastLoginIdAndValidation();
                         loginManager.BeginLogin();
                     }));
}

void InterruptHandlingNode::ShowUpdatePopup(bool isRequired) {
    AlertPopup::Show(CreateInfo(isRequired ? AlertPopupInfo::OkPopup : AlertPopupInfo::YesNoPopup, VersionTitleKey,
                                isRequired ? VersionUpdateRequiredKey : VersionUpdateAvailableKey),
                     Bind(this, [this, isRequired](PopupButtonType button) {
                         if (button == PopupButtonType::Confirm)
                             return OpenStore();
                         if (isRequired)
                             return;
                         AnalyticsUtilTracker::LoginFlowVersionSkip();
                         Dispatch(LoginEvents::UpdateAppSkipped);
                     }));
}

void InterruptHandlingNode::OpenStore() {
    AnalyticsUtilTracker::LoginFlowVersionUpdate();
    OpenAddress(LocationSettings::Instance().UpdateAddress);
    MainThreadInvoker::InvokeOnNextUpdate(Bind<&LoginManager::BeginLogin>(&loginManager));
}

void InterruptHandlingNode::GoOnWithoutNativeNetwork() {
    OptionalModulesSettings::Instance().SeamlessLoginEnabled = false;
    LoginManager::ClearLastLoginIdAndValidation();
    loginManager.SeamlessFailed = true;
    lastIdNode.Dispatch(LoginEvents::LastIdDontExist);
}

std::string InterruptHandlingNode::NameOfNetwork() const {
    switch (loginManager.ExplicitLoginType) {
    case SocialNetworkType::GOOGLE_PLUS:
        return NLocalization::Get("Google");
    case SocialNetworkType::FACEBOOK:
        return NLocalization::Get("Facebook");
    case SocialNetworkType::GAME_CENTER:
        return NLocalization::Get("GameCenter");
    default:
        return {};
    }
}
