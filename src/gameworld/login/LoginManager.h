#pragma once

#include "core/events/SafeSubscriber.h"
#include "gameworld/accounts/GWLoginModel.h"
#include "gameworld/login/LoginFlowNode.h"
#include "login/networks/SocialNetworkUser.h"
#include "net/catalogue/SocialNetworkType.h"
#include "net/session/Session.h"
#include "settings/localization/LanguageInfo.h"

#include <memory>

class AlertPopup;
class CheckForLastIdNode;
class DynamicSettingsNode;
class GWCustomBusinessLogic;
class GWLoginNode;
class InterruptHandlingNode;
class LocalizationNode;
class OSLoginNode;
class SocialNetworkNode;
class UtmParamsNode;

// What the login needs of the game that it belongs to.
class ILoginController {
public:
    virtual ~ILoginController() = default;

    virtual Ptr<Kavrin::Communication::ISerializationStrategy> GetSerializationStrategy() = 0;
    // What the game asks its server for after the login; then it calls CustomServerRequestsFinished.
    virtual void DoCustomServerRequests(const GWLoginModel& model) = 0;
    virtual void CustomServerRequestsFinished() = 0;
    virtual void OnLoginDone() = 0;
    // The settings are there. Once for each start.
    virtual void InitializeOptionalModules() = 0;

    // On which the progress is told.
    virtual Kavrin::Util::EventManagement::IEventDispatcher& ProgressDispatcher() = 0;
};

// The framework's way into a game that speaks the binary protocol: settings, version, networks, login server, game
// world. Each step is a node; the manager joins them by their events. Free kicks are played through another channel:
// see LoginModelTX.
class LoginManager final : public Kavrin::Util::EventManagement::EventDispatcher {
public:
    using Session = Kavrin::Communication::Session;
    using SocialNetworkType = Kavrin::Communication::SocialNetworkType;

    // With waitForTimeSync the login isn't done before the server's time is known. The custom logic may be none.
    LoginManager(ILoginController& controller, bool waitForTimeSync,
                 Ptr<GWCustomBusinessLogic> customGWLogic = nullptr);
    ~LoginManager() override;

    bool SeamlessFailed = false; // the device's own network
    SocialNetworkType ExplicitLoginType = SocialNetworkType::UNDEFINED_SN_TYPE;
    bool OSLoginInProgress = false;
    bool GWLoginInProgress = false;
    bool HandlingInterruptInProgress = false; // until the next BeginLogin
    bool LoginDone = false;
    Ref<AlertPopup> DefaultPopup; // says what went wrong

    ::LocalizationNode& LocalizationNode() const { return *localizationNode; }
    Ptr<ISocialNetworkUser> LoggedInUser() const;
    // By the id of any user, for which developers have a secret.
    bool IsDeveloperLogin() const;

    // Also again, whatever is going on.
    void BeginLogin();
    void HandleInterrupt(LoginInterruptCode code);
    void FinishLogin();
    void Destroy();

    static void ClearLastLoginIdAndValidation();
    void DispatchProgress(LoginProgress progress);

private:
    using HostInfo = Kavrin::Communication::HostInfo;

    void ChooseLanguage();
    void OnDynamicSettingsFetched();
    void CreateLoginFlowGraph();
    void InitializeNetworks();
    void OnLocalizationLoaded();
    void LoginWithLastId();
    void LoginToOS();
    void LoginToSocialNetwork();
    void LoginToGameworld();
    void OnGWLoginDone();
    void StartFetchingPaymentSettings(const GWLoginModel& model);
    // Whether the server knows the player by another language than the one that he sees.
    bool TakeServerLanguage(const std::string& code);
    void DoCustomServerRequests(const GWLoginModel& model);
    void OnTimeSyncUpdated();
    void EndLogin();

    void SessionEventHandlerDereroza(Session::SessionEventCode code, const std::optional<HostInfo>& context);
    void SessionEventHandlerGameworld(Session::SessionEventCode code, const std::optional<HostInfo>& context);
    void UnsubscribeFromSessions();

    ILoginController& loginController;
    const bool waitForTimeSync;
    const Kavrin::Util::Localization::LanguageInfo* usedLanguage = nullptr;
    Kavrin::Util::EventManagement::SafeSubscriber subscriber;
    bool firstLocalizationLoadingFinished = false;
    std::optional<GWLoginModel> waitingForLocalization;
    bool disconnectingOS = false;
    bool disconnectingGW = false;

    std::unique_ptr<CheckForLastIdNode> lastIdNode;
    std::unique_ptr<OSLoginNode> osLoginNode;
    std::unique_ptr<UtmParamsNode> utmNode;
    std::unique_ptr<GWLoginNode> gwLoginNode;
    std::unique_ptr<DynamicSettingsNode> dynamicSettingsNode;
    std::unique_ptr<::LocalizationNode> localizationNode;
    std::unique_ptr<SocialNetworkNode> socialNetworkNode;
    std::unique_ptr<InterruptHandlingNode> interruptHandlingNode;
};
