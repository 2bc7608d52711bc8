#include "online/models/GameModel.h"

#include "online/login/LoginModelTX.h"
#include "online/models/UserStateModel.h"

bool IGameModel::IsPlayerLoggedIn() {
    return LoginModelTX::Instance().IsLoggedIn();
}

void IGameModel::SaveAllPrototypeStates() {
    UserStateModel::Instance().SavePrototypeState();
}
