#pragma once

#include "net/session/Session.h"
#include "net/settings/ServerType.h"

struct ServerTypeZU : ServerType {
    static constexpr int BattleServerType = 2;
};

// The game's sessions of the binary protocol. It never connects them; what is sent there is dropped.
struct SessionZu {
    static Kavrin::Communication::Session& GameworldServer() { return Get(ServerType::Gameworld); }
    static Kavrin::Communication::Session& BattleServer() { return Get(ServerTypeZU::BattleServerType); }

private:
    static Kavrin::Communication::Session& Get(int serverType) {
        return *Kavrin::Communication::Session::Instance()[serverType];
    }
};
