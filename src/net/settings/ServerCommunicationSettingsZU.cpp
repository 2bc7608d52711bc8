/*
 * Gives the Gameworld server, 1001, settings of its own with time synchronization on; the rest
 * stays at its defaults.
 */
#include "net/settings/ServerCommunicationSettingsZU.h"

DESCRIBE(ServerCommunicationSettingsZU) {
    type.Base<ServerCommunicationSettings>();
}

ServerCommunicationSettingsZU::ServerCommunicationSettingsZU() {
    SessionSettings gameworld;
    gameworld.SynchronizeTime = true;
    SetItem(ServerType::Gameworld, MakePtr<SessionSettings>(std::move(gameworld)));
}
