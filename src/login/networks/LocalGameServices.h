#pragma once

#include "platform/device/services/GameServices.h"

// The game account of a machine that has none from its maker. Its secret lies beside the folder of the game's data: who has
// connected it gets his team back when that folder is lost. Nobody has one before he plays, so a first start goes without.
class LocalGameServices final : public GameServices {
public:
    // In place of none, while the deployment names a server on this machine.
    static void Install();

    bool IsSignedIn() const override { return !id.empty(); }
    void SignIn(Answer answer) override;
    void SignOut() override { id.clear(); }
    Player GetPlayer() const override { return {.id = id, .displayName = {}, .imageUrl = {}}; }

private:
    std::string id; // empty while nobody is signed in
};
