#pragma once

#include "net/session/Session.h"
#include "ui/components/Addon.h"
#include "ui/popups/AlertPopup.h"

// Says that the game world has ended the session. Nothing covers it until the player has confirmed.
class SessionEndedPopup final : public AlertPopup {
public:
    static constexpr const char* DisconnectedFromServerTitleKey = "Disconnected_from_server_title";
    static constexpr const char* DisconnectedFromServerMessageKey = "Disconnected_from_server_message";

    static Ref<SessionEndedPopup> Show();

    void DisplayPopup(const std::string& soundName = {}) override;

private:
    void CloseOther(EventManager::EventArgs& args);

    REFLECTED(SessionEndedPopup);
};

// On a screen that needs the game world's session: watches whether it lasts.
class GWSessionStatusObserver final : public Addon<NGroup> {
protected:
    void HandleStart() override;
    void HandleDestroy() override;

private:
    using Session = Kavrin::Communication::Session;

    static void OnSessionEvent(Session::SessionEventCode eventCode, const std::optional<Kavrin::Communication::HostInfo>& context);
    static void OnEnteredForeground();
    static void End();

    REFLECTED(GWSessionStatusObserver);
};
