#include "app/commands/DebugOptions.h"

#include "app/login/LoginModelTX.h"
#include "engine/debug/Commands.h"
#include "login/user/LastLogin.h"
#include "platform/base/Parse.h"
#include "ui/components/NComponent.h"

DESCRIBE(DebugOptions) {
    type.Base<BehaviourProxyEventDispatcher>().PrivateField("btnOpenDebugPopup", &DebugOptions::btnOpenDebugPopup);
    type COMMANDS(DebugOptions, ClearUserId, SetUserId, Relogin);
}

void DebugOptions::ClearUserId() { LastLogin::Forget(); }
void DebugOptions::SetUserId(const std::string& userId) { LastLogin::SetUserId(Parse<std::int64_t>(userId)); }
void DebugOptions::Relogin() { LoginModelTX::Instance().Relogin(); }
