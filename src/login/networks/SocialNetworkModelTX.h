#pragma once

#include "login/accounts/LinkingManagerTX.h"
#include "login/networks/AccountManager.h"
#include "records/login/UserRecords.h"

namespace Kavrin::Torvane {

// The networks that belong to the player's account: links and unlinks them, and knows the friends and pictures there.
class SocialNetworkModelTX final : public BaseMVC::BaseModel<SocialNetworkModelTX> {
    using EventManager = Util::EventManagement::EventManager;

public:
    enum class ErrorType { ErrorDuringLoginToSN = 0, ErrorAccountInUse = 1, ErrorServerReturnError = 2 };

    struct LoginToSocialNetworkArgs : EventArgs {
        LoginToSocialNetworkArgs(SocialNetworkModelTX* target, SocialNetworkType snType, bool success)
            : EventArgs(target), SNType(snType), Success(success) {}

        SocialNetworkType SNType;
        bool Success;
    };
    struct LinkSocialNetworkEventArgs : EventArgs {
        LinkSocialNetworkEventArgs(SocialNetworkModelTX* target, SocialNetworkType snType, bool success, ErrorType error)
            : EventArgs(target, false, true), SNType(snType), Success(success), ErrorType(error) {}

        SocialNetworkType SNType;
        bool Success;
        SocialNetworkModelTX::ErrorType ErrorType; // only after a failure
    };

    inline static const EventType OnLinkingDone = EventManager::CreateEventType();
    inline static const EventType OnUnlinkingDone = EventManager::CreateEventType();
    inline static const EventType OnLoginDone = EventManager::CreateEventType();
    // With the arguments of AccountManager::FriendsLoaded.
    inline static const EventType OnFetchFriendsDone = EventManager::CreateEventType();

    // That of the device.
    static SocialNetworkType NativeSocialNetworkType();

    bool IsLinkingInProgress() const { return isLinkingInProgress; }
    bool IsUnlinkingInProgress() const { return isUnlinkingInProgress; }

    void Initialize();
    void Clear() override;
    // The identities that belong to the account now.
    void Populate(const std::vector<SnIdentity>& identities) { socialNetworkLoginInfoList = identities; }
    const std::vector<SnIdentity>& SocialNetworkLoginInfoList() const { return socialNetworkLoginInfoList; }
    // And is signed in there.
    bool IsUserLinkedWithSocialNetwork(SocialNetworkType type) const;

    // Ends in OnLoginDone.
    void LoginToSocialNetworkAndFetchFriends(SocialNetworkType type);
    // These end in OnLinkingDone and OnUnlinkingDone.
    void LinkAndFetchFriendsFromSocialNetwork(SocialNetworkType type);
    void UnlinkWithSocialNetwork(SocialNetworkType type);

    // Of all friends that are known.
    std::vector<SnIdentity> AllSocialNetworkIdentities() const;
    // From the first of the identities that has one; sorts them. Nobody is called when there is no network to ask.
    using ProfileImageFound =
        Callback<void(const std::vector<SnIdentity>& identities, const std::optional<std::string>& url)>;
    void GetProfileImageUrl(std::vector<SnIdentity>& identities, ProfileImageFound onComplete);

private:
    using ProviderArgs = AccountManager::SNProviderEventArgs;
    using ProviderHandler = std::function<void(const ProviderArgs& args)>;
    // For the next event of this kind that tells of this network.
    struct Waiting {
        EventType event;
        SocialNetworkType type;
        ProviderHandler handler;
    };

    void WaitFor(EventType event, SocialNetworkType type, ProviderHandler handler);
    void Tell(EventType event, const EventArgs& args);
    void OnLoggedInToNetwork(EventArgs& args) { Tell(AccountManager::LoginToSnDone, args); }
    void OnUserInfoLoaded(EventArgs& args) { Tell(AccountManager::UserInfoLoaded, args); }
    void OnFriendsLoaded(EventArgs& args);

    void LinkUser(SocialNetworkType type, const ProviderArgs& args);
    void OnLinkAnswer(const LinkingManagerTX::Answer& answer, SocialNetworkType type);
    void OnUnlinkAnswer(const LinkingManagerTX::Answer& answer, SocialNetworkType type);
    void FetchFriends(SocialNetworkType type);
    void TakeIdentities(const LinkingManagerTX::Answer& answer);
    void DispatchLinking(EventType event, SocialNetworkType type, LinkStatus status);

    std::vector<Waiting> waiting;
    std::map<SocialNetworkType, std::vector<Ptr<ISocialNetworkUser>>> userSnInfoBySNType; // one for each id
    std::vector<SnIdentity> socialNetworkLoginInfoList;
    bool failedLinkingGc = false;
    bool isLinkingInProgress = false;
    bool isUnlinkingInProgress = false;
};

} // namespace Kavrin::Torvane
