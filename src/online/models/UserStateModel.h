#pragma once

#include "online/models/GameModel.h"

#include <vector>

// All game models, in the order in which they are filled and cleared.
class UserStateModel final : public Kavrin::BaseMVC::BaseModel<UserStateModel> {
public:
    // All of them; the login brings them.
    void SetModels(std::vector<IGameModel*> models) { allModels = std::move(models); }
    // From the login's answer until its end.
    bool IsLoggedIn() const { return isLoggedIn; }

    // A model that fails is reported, and the next one gets its turn.
    void Initialize(const LoginResponse& response);
    void Clear() override;
    void SavePrototypeState();

private:
    void OnTick();

    std::vector<IGameModel*> allModels;
    bool isLoggedIn = false;
};
