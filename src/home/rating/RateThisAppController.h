#pragma once

#include "core/delegates/NDelegate.h"
#include "online/models/GameModel.h"

#include <memory>

// Hears when the game server wants to know how the player likes the game.
class RateThisAppModel {
public:
    struct RateThisAppBroadcast {
        bool shouldShowConfirmationPopup = false;

        REFLECT(RateThisAppBroadcast, shouldShowConfirmationPopup);
    };

    // With what it says.
    Kavrin::Util::BaseLib::NDelegate<bool> BroadcastReceived;

    void Initialize();
    void Clear();
    void OnBroadcastReceived(const std::string& json);

    const Lifetime& GetLifetime() const { return lifetime; }

private:
    Lifetime lifetime;
};

// Asks the player to rate the game in the store, once he is in the menu with nothing else to see.
class RateThisAppController final : public GameModel<RateThisAppController> {
public:
    void Initialize(const LoginResponse& response) override;
    void Clear() override;

    void OpenPopup(bool shouldShowConfirmationPopup);
    void HandleRateNowClicked();

    void SetupAppRater() { initialized = true; }
    // For developers.
    static void ShowTest() { Instance().OpenPopup(true); }

private:
    std::unique_ptr<RateThisAppModel> model;
    bool initialized = false;

    REFLECTED(RateThisAppController);
};
