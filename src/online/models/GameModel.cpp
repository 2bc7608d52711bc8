#include "online/models/GameModel.h"

#include "online/models/UserStateModel.h"

bool IGameModel::IsPlayerLoggedIn() {
    return UserStateModel::Instance().IsLoggedIn();
}

void IGameModel::SaveAllPrototypeStates() {
    UserStateModel::Instance().SavePrototypeState();
}
