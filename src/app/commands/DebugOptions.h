#pragma once

#include "engine/components/BehaviourProxy.h"

class NComponent;

// Lets developers play on as somebody else.
class DebugOptions final : public Kavrin::Util::EngineLib::BehaviourProxyEventDispatcher {
public:
    static void ClearUserId();
    static void SetUserId(const std::string& userId);
    // From the start: only then the other one is logged in.
    static void Relogin();

private:
    Ref<NComponent> btnOpenDebugPopup;

    REFLECTED(DebugOptions);
};
