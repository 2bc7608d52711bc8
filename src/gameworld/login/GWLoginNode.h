#pragma once

#include "gameworld/accounts/GWLoginModel.h"
#include "gameworld/login/LoginFlowNode.h"
#include "net/session/Session.h"

class OSLoginNode;
class UtmParamsNode;

namespace Kavrin::Communication {
struct GWLoginResponse;
}

// What a game has to say to its game world at the login, and hears from it.
class GWCustomBusinessLogic {
public:
    virtual ~GWCustomBusinessLogic() = default;

    virtual std::optional<std::string> CreateRequestPayload() { return std::nullopt; }
    virtual void HandleResponsePayload(int /*status*/, const std::optional<std::string>& /*payload*/,
                                       std::int64_t /*loginId*/) {}
};

// Logs in to the game world that the login server has named.
class GWLoginNode final : public LoginFlowNode {
public:
    using ISerializationStrategy = Kavrin::Communication::ISerializationStrategy;
    using ProtoObject = Kavrin::Communication::ProtoObject;
    using Session = Kavrin::Communication::Session;

    // The custom logic may be none.
    GWLoginNode(LoginManager& manager, OSLoginNode& osLoginNode, UtmParamsNode& utmParamsNode,
                Ptr<GWCustomBusinessLogic> customLogic, Ptr<ISerializationStrategy> serializationStrategy)
        : LoginFlowNode(manager), osLoginNode(osLoginNode), utmParamsNode(utmParamsNode),
          customLogic(std::move(customLogic)), serializationStrategy(std::move(serializationStrategy)) {}

    // Of the last answer.
    std::optional<::GWLoginModel> GWLoginModel;

    // GWLoginDone follows.
    void LoginToGameworld();
    // Ends the player's session on another device.
    void ForceLoginToGameworld();

    void Clear() override;
    void Release() override;

private:
    void OnSessionEvent(Session::SessionEventCode code, const std::optional<Kavrin::Communication::HostInfo>& context);
    void SendRequest();
    void HandleGameworldResponse(int handlerCode, const ProtoObject& message);
    void FillModel(const Kavrin::Communication::GWLoginResponse& response);
    void UpdateLastIdAndValidationDataInCache(const Kavrin::Communication::SocialNetworkLoginInfo& identity) const;
    void Fail(LoginInterruptCode code);
    static void TrackError(LoginInterruptCode code);

    OSLoginNode& osLoginNode;
    UtmParamsNode& utmParamsNode;
    const Ptr<GWCustomBusinessLogic> customLogic;
    const Ptr<ISerializationStrategy> serializationStrategy;
    bool forceLogin = false;
};
