/*
 * Declares settings whose constructor already fills in the Gameworld server's entry.
 */
#pragma once

#include "net/settings/ServerCommunicationSettings.h"

class ServerCommunicationSettingsZU final : public ServerCommunicationSettings {
public:
    ServerCommunicationSettingsZU();

    REFLECTED(ServerCommunicationSettingsZU);
};
