#pragma once

#include "engine/singletons/BaseModel.h"
#include "login/networks/AbstractSocialNetworkManager.h"

#include <span>

// All social networks and game services that players can sign in to, by the number of their kind (SocialNetworkType).
// What was asked for is told by an event, also when it failed.
class AccountManager final : public Kavrin::BaseMVC::BaseModel<AccountManager> {
    using EventManager = Kavrin::Util::EventManagement::EventManager;

public:
    static constexpr int DefaultUserPictureWidth = 200;
    static constexpr int DefaultUserSquarePictureSize = 200;

    struct SNProviderEventArgs : EventArgs {
        SNProviderEventArgs(AccountManager* target, bool success, int snType)
            : EventArgs(target, false, true), Success(success), SNType(snType) {}

        bool Success;
        int SNType;
    };
    struct SNProviderPostEventArgs : SNProviderEventArgs {
        using SNProviderEventArgs::SNProviderEventArgs;

        std::string Error;
    };
    struct SNProviderFriendsFetchedEventArgs : SNProviderEventArgs {
        using SNProviderEventArgs::SNProviderEventArgs;

        SocialNetworkUsers Infos;
    };
    struct SNProviderUserInfoFetchedEventArgs : SNProviderEventArgs {
        using SNProviderEventArgs::SNProviderEventArgs;

        Ptr<ISocialNetworkUser> UserInfo;
        std::string UserId;
    };
    struct SNData {
        int SnType = 0;
        std::string SnId;
    };
    struct SNProviderMultipleUserInfoFetchedEventArgs : SNProviderEventArgs {
        using SNProviderEventArgs::SNProviderEventArgs;

        SocialNetworkUsers UserInfos;
        std::vector<SNData> UserIds;
    };
    struct SNInviteEventArgs : SNProviderEventArgs {
        using SNProviderEventArgs::SNProviderEventArgs;

        SocialNetworkUsers Friends;
    };

    inline static const EventType SnManagerInitializationDone = EventManager::CreateEventType("SN Manager initialization done");
    inline static const EventType LoginToSnDone = EventManager::CreateEventType("Login to SN done");
    inline static const EventType FriendsLoaded = EventManager::CreateEventType("Friends loaded");
    inline static const EventType NonPlayingFriendsLoaded = EventManager::CreateEventType("Non Playing friends loaded");
    inline static const EventType UserInfoLoaded = EventManager::CreateEventType("User info loaded");
    inline static const EventType InviteSent = EventManager::CreateEventType("Invite sent");
    inline static const EventType NotificationSent = EventManager::CreateEventType("Notification sent");
    inline static const EventType PostingFinished = EventManager::CreateEventType("Posting finshed");
    inline static const EventType UserNameAndPassNeeded = EventManager::CreateEventType("User name and pass needed");

    int NumberOfManagers() const { return int(managers.size()); }
    // Takes the place of the one before.
    void AddSocialNetworkManager(int snType, Ptr<AbstractSocialNetworkManager> manager);
    void InitSocialNetworkManager();
    // May be none.
    Ptr<AbstractSocialNetworkManager> GetSocialNetworkManager(int snType) const;

    // Without a manager they throw, after the event has told of the failure.
    void LoginToSocialNetwork(int snType);
    void LoadUserInfo(int snType);
    void GetPlayingFriends(int snType);
    void SendNotification(int snType, const SocialNetworkUsers& friends, const std::string& title,
                          const std::string& message, const std::string& objectId);

    void GetUser(int snType, const std::string& snId, AbstractSocialNetworkManager::UserReceived callback,
                 SocialNetworkFields fields, int pictureWidth,
                 const AbstractSocialNetworkManager::Parameters& parameters);
    void GetProfileImageUrl(int snType, const std::string& snId, AbstractSocialNetworkManager::TextReceived callback,
                            int pictureWidth);
    int MaxNumbersOfInvitesPerRequest(int snType) const;

    void Logout(int snType);
    void LogoutFromAllNetworks(std::span<const int> exceptionList = {});
    void Clear() override;

private:
    AbstractSocialNetworkManager& RequireManager(int snType) const;
    template <class Args>
    AbstractSocialNetworkManager& RequireManager(EventType event, Args failure) {
        if (!GetSocialNetworkManager(failure.SNType))
            Dispatch(event, failure);
        return RequireManager(failure.SNType);
    }

    std::vector<std::pair<int, Ptr<AbstractSocialNetworkManager>>> managers; // in the order of their registration
};
