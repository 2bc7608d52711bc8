#include "gameworld/login/LoginFlowNode.h"

#include "core/logger/NLog.h"
#include "engine/frame/MainThreadInvoker.h"

void LoginFlowNode::Dispatch(EventType type) {
    Kavrin::Util::EngineLib::MainThreadInvoker::InvokeOnNextUpdate(Bind(this, [this, type] {
        EventArgs args(this);
        EventDispatcher::Dispatch(type, args);
    }));
}

const NLogger& LoginFlowNode::Logger() {
    static const NLogger& logger = *new NLogger("Kavrin.Login");
    return logger;
}
