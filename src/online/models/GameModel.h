#pragma once

#include "core/delegates/NDelegate.h"
#include "engine/singletons/BaseModel.h"

struct LoginResponse;
namespace Kavrin::Communication {
struct PrototypeState;
}

// What UserStateModel does with every model.
class IGameModel {
public:
    virtual ~IGameModel() = default;

    virtual void Clear() = 0;
    virtual void Initialize(const LoginResponse& response) = 0;
    virtual void OnTick() = 0;
    virtual void Subscribe() = 0;
    virtual void Unsubscribe() = 0;
    virtual void OnSavePrototypeState(Kavrin::Communication::PrototypeState& state) = 0;

protected:
    static bool IsPlayerLoggedIn();
    static void SaveAllPrototypeStates();
};

// Base of what the game server keeps for the player: filled by the login's answer, then by other answers and by pushes.
//
//     class SquadModel final : public GameModel<SquadModel> {
//     public:
//         void Initialize(const LoginResponse& response) override;
//
// UserStateModel lists all of them.
template <class T>
class GameModel : public Kavrin::BaseMVC::BaseModel<T>, public IGameModel {
public:
    // For those who show the model.
    static Kavrin::Util::BaseLib::NDelegate<>& ModelUpdated() {
        static auto& updated = *new Kavrin::Util::BaseLib::NDelegate<>;
        return updated;
    }

    // Before each login. Subscriptions on the model end here.
    void Clear() override { Kavrin::BaseMVC::BaseModel<T>::Clear(); }
    // Takes the model's part of the answer, and as a rule subscribes to its pushes.
    void Initialize(const LoginResponse&) override {}
    void OnSavePrototypeState(Kavrin::Communication::PrototypeState&) override {}
    void Subscribe() override {}
    void Unsubscribe() override {}
    // Once a second while the player is logged in.
    void OnTick() override {}

    void DispatchModelUpdated() { ModelUpdated().Dispatch(); }
    void SavePrototypeState() {
        SaveAllPrototypeStates();
        DispatchModelUpdated();
    }
    bool IsLoggedIn() const { return IsPlayerLoggedIn(); }

    // The model is an event source, too. One that overrides Subscribe() repeats these two lines.
    using Kavrin::BaseMVC::BaseModel<T>::Subscribe;
    using Kavrin::BaseMVC::BaseModel<T>::Unsubscribe;
};
