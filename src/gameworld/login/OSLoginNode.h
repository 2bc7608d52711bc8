#pragma once

#include "gameworld/login/LoginFlowNode.h"
#include "net/catalogue/GameworldInfo.h"
#include "net/catalogue/SocialNetworkLoginInfo.h"
#include "net/session/Session.h"

class CheckForLastIdNode;

// Asks the login server who the player is, and where his game world is.
class OSLoginNode final : public LoginFlowNode {
public:
    using GameworldInfo = Kavrin::Communication::GameworldInfo;
    using ISerializationStrategy = Kavrin::Communication::ISerializationStrategy;
    using ProtoObject = Kavrin::Communication::ProtoObject;
    using Session = Kavrin::Communication::Session;
    using SocialNetworkLoginInfo = Kavrin::Communication::SocialNetworkLoginInfo;

    OSLoginNode(LoginManager& manager, CheckForLastIdNode& lastIdNode,
                Ptr<ISerializationStrategy> serializationStrategy)
        : LoginFlowNode(manager), lastIdNode(lastIdNode), serializationStrategy(std::move(serializationStrategy)) {}

    // Sent to the login server, and what it gave back for the game world.
    std::optional<SocialNetworkLoginInfo> LoginInfo;
    std::optional<SocialNetworkLoginInfo> GameworldLoginInfo;
    bool IsRegistration = false;

    // OSLogin follows; LastIdDontExist of the last-id node when the server doesn't know the saved id.
    void LoginToOS();

    bool HasMoreAvailableGameworlds() const { return currentAttemptGameworldIndex < availableGameworlds.size(); }
    // For a new player the next one with each call.
    std::optional<GameworldInfo> FindGameworld();

    void Clear() override;
    void Release() override;

private:
    void OnSessionEvent(Session::SessionEventCode code, const std::optional<Kavrin::Communication::HostInfo>& context);
    void SendRequest();
    SocialNetworkLoginInfo CreateLoginInfo() const;
    void HandleDererozaResponse(int handlerCode, const ProtoObject& message);
    void TakeGuestIdentity();
    void Fail(LoginInterruptCode code);
    static void TrackError();

    CheckForLastIdNode& lastIdNode;
    const Ptr<ISerializationStrategy> serializationStrategy;
    std::vector<GameworldInfo> availableGameworlds;
    std::size_t currentAttemptGameworldIndex = 0;
};
