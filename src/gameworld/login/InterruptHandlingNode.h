#pragma once

#include "gameworld/login/LoginFlowNode.h"
#include "net/session/Session.h"

class CheckForLastIdNode;
class GWLoginNode;
enum class PopupButtonType;

// Tells the player why the login can't go on, and goes on as he chooses.
class InterruptHandlingNode final : public LoginFlowNode {
public:
    using Session = Kavrin::Communication::Session;

    // Whoever comes back to the game finds broken connections. For so long he isn't bothered with them.
    static constexpr double ThresholdForAutomaticBeginLoginAfterEnteringForeground = 1; // seconds

    static constexpr const char* VersionTitleKey = "FrmVersion_dialog_title_available";
    static constexpr const char* VersionUpdateAvailableKey = "FrmVersion_dialog_text_available";
    static constexpr const char* VersionUpdateRequiredKey = "FrmVersion_dialog_text_required_ios";
    static constexpr const char* SocialNetworkErrorTitleKey = "Social_network_error_title";
    static constexpr const char* SocialNetworkErrorKey = "Social_network_connect_error";
    static constexpr const char* ErrorConnectingTitleKey = "LoaderPopup_no_connection_title";
    static constexpr const char* ErrorConnectingMessageKey = "LoaderPopup_no_connection_message";
    static constexpr const char* GameworldOfflineMessageKey = "Gameworld_offline_new";
    static constexpr const char* GameworldDailyMessageKey = "Gameworld_offline_daily";
    static constexpr const char* UserBannedMessageKey = "Alert_banned_user_mobile";
    static constexpr const char* NoInternetTitleKey = "No_internet_title";
    static constexpr const char* NoIntermetMessageKey = "No_internet_message";
    static constexpr const char* RegistrationClosedTitleKey = "Registration_closed_title";
    static constexpr const char* RegistrationClosedMessageKey = "Registration_closed_message";
    static constexpr const char* AlreadyLoggedInTitleKey = "LoaderPopup_already_logged_in_title";
    static constexpr const char* AlreadyLoggedInMessageKey = "LoaderPopup_already_logged_in_message";

    InterruptHandlingNode(LoginManager& manager, GWLoginNode& gwLoginNode, CheckForLastIdNode& lastIdNode)
        : LoginFlowNode(manager), gwLoginNode(gwLoginNode), lastIdNode(lastIdNode) {}

    virtual void HandleInterrupt(LoginInterruptCode code);
    // What a session's event means for the login: None for nothing.
    LoginInterruptCode CheckSessionError(Session::SessionEventCode eventCode, bool isDereroza) const;

private:
    void ShowFatalInterruptPopup(const char* titleKey, const char* messageKey,
                                 const std::vector<std::string>& parameters = {});
    void ShowUserBannedPopup();
    void ShowForceLoginPopup();
    void ShowUpdatePopup(bool isRequired);
    void OpenStore();
    void GoOnWithoutNativeNetwork();
    std::string NameOfNetwork() const;

    GWLoginNode& gwLoginNode;
    CheckForLastIdNode& lastIdNode;
};
