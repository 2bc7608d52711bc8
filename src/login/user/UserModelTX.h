#pragma once

#include "online/models/GameModel.h"
#include "records/login/UserRecords.h"

#include <string>

// The player's own account and profile.
class UserModelTX final : public GameModel<UserModelTX> {
public:
    using UserInfoExtended = Kavrin::Torvane::UserInfoExtended;
    using UserReceived = Callback<void(const UserInfoExtended& user, const Kavrin::Torvane::UserStats& stats)>;

    // None before the login.
    const Ptr<UserInfoExtended>& Me() const { return me; }
    std::int64_t UserId() const { return me->userInfo.userIdentity.userId; }
    const std::string& WorldId() const { return worldId; }
    const std::string& TrackingId() const { return trackingId; }
    bool RegisteredInThisSession() const { return registeredInThisSession; }

    // The server has answered to a new name; it may have kept the old one.
    Kavrin::Util::BaseLib::NDelegate<> UsernameUpdated;

    void Initialize(const LoginResponse& response) override;
    void Clear() override;

    // One of the two is called.
    void GetUser(std::int64_t userId, UserReceived onDone, Callback<void()> onRefused = nullptr);
    // Shown at once.
    void ChangeUsername(const std::string& name);
    void RefreshTotalTrophies(int count) { me->trophiesTotal = count; }
    void UpdateSnIdentities(const std::vector<Kavrin::Torvane::SnIdentity>& identities);

private:
    Ptr<UserInfoExtended> me;
    std::string worldId;
    std::string trackingId;
    bool registeredInThisSession = false;
};
