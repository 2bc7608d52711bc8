#pragma once

#include "engine/singletons/NSettings.h"
#include "net/settings/ServerType.h"
#include "net/settings/SessionSettings.h"

#include <map>

// The settings of the sessions, by server.
class ServerCommunicationSettings : public Kavrin::Util::Settings::NSettings<ServerCommunicationSettings> {
public:
    ServerCommunicationSettings();
    virtual ~ServerCommunicationSettings() = default;

    // The default ones for a server without its own.
    const Ptr<SessionSettings>& Item(int serverType) const;
    void SetItem(int serverType, Ptr<SessionSettings> value) { sessions[serverType] = std::move(value); }
    // Servers that aren't named keep theirs.
    void SetSessionSettings(const std::map<int, SessionSettings>& value);

protected:
    Ptr<SessionSettings> DefaultSessionSettings;

private:
    std::map<int, Ptr<SessionSettings>> sessions;

    REFLECTED(ServerCommunicationSettings);
};
