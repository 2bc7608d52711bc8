#include "login/campaign/UtmParams.h"

#include "core/logger/NLog.h"
#include "engine/device/AndroidHelperLibrary.h"
#include "engine/device/NAndroidJavaClass.h"
#include "engine/notifications/DeepLinkManager.h"
#include "platform/base/Json.h"

using Kavrin::Util::EngineLib::NAndroidJavaObject;

static NAndroidJavaObject GetController() {
    return NAndroidJavaObject::GetSingletonInstanceSafe(Kavrin::Android::UtmControllerName, "getInstance");
}

void UtmParams::PrepareUtmParams() {
    const std::string json =
        GetController().CallSafe<std::string>("getParametersInfo", {NAndroidJavaObject::GetEngineActivitySafe()});
    if (json.empty())
        return;
    try {
        sourceInfo = ReadJson<TrackingInfo>(json);
    } catch (const std::exception& exception) {
        sourceInfo = std::nullopt;
        NLog::FatalError("Cannot parse utm tags (JSON = " + json + ")", exception);
    }
}

void UtmParams::ClearUtmInfo() {
    GetController().CallSafe("cleanUtmParameters", {NAndroidJavaObject::GetEngineActivitySafe()});
    sourceInfo = std::nullopt;
    DeepLinkManager::Instance().CleanUtmValues();
}
