#pragma once

#include "settings/server/ServerCommunicationSettings.h"

class ServerCommunicationSettingsZU final : public ServerCommunicationSettings {
public:
    ServerCommunicationSettingsZU();

    REFLECTED(ServerCommunicationSettingsZU);
};
