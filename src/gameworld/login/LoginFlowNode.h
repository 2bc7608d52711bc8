#pragma once

#include "core/events/EventDispatcher.h"
#include "gameworld/login/LoginEvents.h"

class LoginManager;
class NLogger;

// One step of the login. It lives as long as its manager.
class LoginFlowNode : public Kavrin::Util::EventManagement::EventDispatcher {
public:
    explicit LoginFlowNode(LoginManager& manager) : loginManager(manager) {}

    // Handlers get it one update later, so that no step runs within another one.
    void Dispatch(EventType type) override;
    using EventDispatcher::Dispatch;

    // Forgets the last login.
    virtual void Clear() {}
    // The manager ends.
    virtual void Release() {}

protected:
    static const NLogger& Logger();

    LoginManager& loginManager;
};
