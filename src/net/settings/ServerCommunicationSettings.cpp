/*
 * Keeps session settings by server number and hands out one shared default object for numbers
 * without an entry.
 */
#include "net/settings/ServerCommunicationSettings.h"

DESCRIBE(ServerCommunicationSettings) {
    type.Property<nullptr, &ServerCommunicationSettings::SetSessionSettings>("SessionSettings");
}

ServerCommunicationSettings::ServerCommunicationSettings()
    : DefaultSessionSettings(Kavrin::Util::Singleton::CreateInjected<SessionSettings>()) {}

const Ptr<SessionSettings>& ServerCommunicationSettings::Item(int serverType) const {
    const auto found = sessions.find(serverType);
    return found == sessions.end() ? DefaultSessionSettings : found->second;
}

// An entry replaces the server's settings as a whole: fields left unset get SessionSettings'
// defaults, not the previous values.
void ServerCommunicationSettings::SetSessionSettings(const std::map<int, SessionSettings>& value) {
    for (const auto& [serverType, settings] : value)
        SetItem(serverType, MakePtr<SessionSettings>(settings));
}
