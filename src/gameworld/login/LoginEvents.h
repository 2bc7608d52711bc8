#pragma once

#include "core/events/EventManager.h"
#include "platform/base/Reflect.h"

// What the steps of the framework's login raise.
struct LoginEvents {
    using EventManager = Kavrin::Util::EventManagement::EventManager;
    using EventType = EventManager::EventType;

    inline static const EventType OSLogin = EventManager::CreateEventType("OS login");
    inline static const EventType OSGameworldOffline = EventManager::CreateEventType("GW offline");
    inline static const EventType OSGameworldMaintenence = EventManager::CreateEventType("GW maintenence");
    inline static const EventType OSGameworldUnknown = EventManager::CreateEventType("OS gameworld unknown");
    inline static const EventType OsLoginError = EventManager::CreateEventType("OS login error");
    inline static const EventType DynamicSettingsFetched = EventManager::CreateEventType("Dynamic Settings fetched");
    inline static const EventType UpdateAppClicked = EventManager::CreateEventType("Force update choosen");
    inline static const EventType UpdateAppSkipped = EventManager::CreateEventType("Update app skipped");
    inline static const EventType ForceLogin = EventManager::CreateEventType("Force fb login");
    inline static const EventType DontForceLogin = EventManager::CreateEventType("Don't force fb login");
    inline static const EventType ErrorWhileFetchingUserData =
        EventManager::CreateEventType("Error while fetching user data");
    inline static const EventType ErrorWhileFetchingUserFriends =
        EventManager::CreateEventType("Error while fetching user friends");
    inline static const EventType ErrorWhileAuthorization = EventManager::CreateEventType("Error while authorization");
    inline static const EventType LoggedInToSocialNetwork =
        EventManager::CreateEventType("Logged In To Social Network");
    inline static const EventType UserDataLoaded = EventManager::CreateEventType("User data loaded");
    inline static const EventType LoggedInToSocialNetworkAndLoadedUserData =
        EventManager::CreateEventType("Login to social network and load user data");
    inline static const EventType UserFriendsDataLoaded = EventManager::CreateEventType("User friends data loaded");
    inline static const EventType GWDoExplicitLogin = EventManager::CreateEventType("GW do explicit login");
    inline static const EventType GWLoginError = EventManager::CreateEventType("GW login error");
    inline static const EventType GWLoginForce = EventManager::CreateEventType("GW login force login");
    inline static const EventType GWUserBanned = EventManager::CreateEventType("GW user banned");
    inline static const EventType GWLoginDone = EventManager::CreateEventType("GW login done");
    inline static const EventType ErrorHandleForceRetryConfirm =
        EventManager::CreateEventType("Error handle force retry confirm");
    inline static const EventType ErrorHandleForceRetryCancel =
        EventManager::CreateEventType("Error handle force retry cancel");
    inline static const EventType ErrorPopupCancel = EventManager::CreateEventType("Error handling cancel");
    inline static const EventType SnManagersInitialized =
        EventManager::CreateEventType("Social network managers initialized");
    inline static const EventType LocalizationLoadingFinished =
        EventManager::CreateEventType("Localization loading finished");
    inline static const EventType LastIdExist = EventManager::CreateEventType("Last id exists");
    inline static const EventType LastIdDontExist = EventManager::CreateEventType("Last id dont exists");
    inline static const EventType LoginProgressChanged = EventManager::CreateEventType("Login progress changed");
    inline static const EventType FailedLogInToSocialNetworkAndLoadedUserData =
        EventManager::CreateEventType("Failed LogIn To Social Network");
};

// How far the login is.
enum class LoginProgress {
    ProgressStopped = -1,
    LoadDynamicSettings = 0,
    LoginToSocialNetwork = 1,
    LoginToOveerseer = 2,
    LoginToGameworld = 3,
    DoCustomServerRequest = 4,
    FinishLogin = 5,
};

struct LoginProgressChangedArgs : LoginEvents::EventManager::EventArgs {
    LoginProgressChangedArgs(Ref<Kavrin::Util::EventManagement::IEventDispatcher> target, ::LoginProgress progress)
        : EventArgs(std::move(target)), LoginProgress(progress) {}

    ::LoginProgress LoginProgress;
};

// Why the login can't go on. The names are also what analytics gets to know.
enum class LoginInterruptCode {
    None = 0,
    Other = 1,
    GWOffline = 2,
    GWMaintenance = 3,
    GWUnknown = 4,
    UserBanned = 5,
    ForceLogin = 6,
    GWDisconnect = 7,
    OSDisconnect = 8,
    NoInternetConnection = 9,
    SNInitializationFailed = 10,
    SNLoginFailed = 11,
    RegistrationClosed = 13,
    AppUpdateAvailable = 14,
    AppUpdateForce = 15,
};
REFLECT_ENUM(LoginInterruptCode, None, Other, GWOffline, GWMaintenance, GWUnknown, UserBanned, ForceLogin, GWDisconnect,
             OSDisconnect, NoInternetConnection, SNInitializationFailed, SNLoginFailed, RegistrationClosed,
             AppUpdateAvailable, AppUpdateForce);
