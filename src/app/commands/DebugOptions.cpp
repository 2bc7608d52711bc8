#include "app/commands/DebugOptions.h"

#include "app/login/LoginModelTX.h"
#include "engine/debug/Commands.h"
#include "engine/preferences/Storage.h"
#include "ui/components/NComponent.h"

using Kavrin::Util::EngineLib::Storage;

static constexpr const char* UserIdKey = "userId"; // of the last login

DESCRIBE(DebugOptions) {
    type.Base<BehaviourProxyEventDispatcher>().PrivateField("btnOpenDebugPopup", &DebugOptions::btnOpenDebugPopup);
    type COMMANDS(DebugOptions, ClearUserId, SetUserId, Relogin);
}

void DebugOptions::ClearUserId() { Storage::Instance().ClearKey(UserIdKey); }
void DebugOptions::SetUserId(const std::string& userId) { Storage::Instance().StoreStringForKey(UserIdKey, userId); }
void DebugOptions::Relogin() { LoginModelTX::Instance().Relogin(); }
