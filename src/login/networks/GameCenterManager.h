#pragma once

#include "engine/timers/NTimer.h"
#include "login/networks/GameServiceManager.h"

// The game service of the other phones; the game doesn't register it on this one.
class GameCenterManager final : public GameServiceManager {
public:
    static constexpr const char* ThirdPartyIdPrefix = "GC";

    // The next sign-in was started by the player, who may take his time.
    bool LinkingFromGame = false;

    void LoadUserInfo(UserReceived callback, Done onError) override;
    // Whom the manager knows stays.
    void Clear() override;
    void ShowAchievementsUI() override;

protected:
    void SignIn(Done loginCallback, Done onError, bool forceLogin) override;
    bool CanReport() const override;

private:
    Ptr<Kavrin::Util::EngineLib::NTimer::ITimerInfo> timer;
};
