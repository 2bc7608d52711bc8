#include "analytics/tracking/CommonEventParams.h"

#include "core/time/TimeUtils.h"
#include "engine/device/StoreData.h"
#include "engine/scenes/Navigation.h"
#include "platform/device/DeviceFacts.h"

namespace Kavrin::Analytics {

void CommonEventParams::AddMandatoryParams(std::vector<EventParam>& parameters) {
    const std::size_t before = parameters.size();
    AddMandatoryParamsImpl(parameters);
    for (std::size_t i = before; i < parameters.size(); ++i)
        mandatoryParamsKeys.insert(parameters[i].Key());
}

void CommonEventParams::AddMandatoryParamsImpl(std::vector<EventParam>& parameters) {
    if (const auto& scene = Util::EngineLib::Navigation::Instance().currentScene)
        parameters.emplace_back("scene_id", scene->SceneID());
}

const std::vector<EventParam>& CommonEventParams::AppStartParams() {
    if (!appStartParams) {
        appStartParams = CreateAppStartParams();
        for (const EventParam& parameter : *appStartParams)
            appStartParamsKeys.insert(parameter.Key());
    }
    return *appStartParams;
}

std::vector<EventParam> CommonEventParams::CreateAppStartParams() {
    return {{"device_id", DeviceId()}, AnalyticsUniqueId(), {"platform_id", StoreData::Instance().PlatformId}};
}

bool CommonEventParams::IsAppStartParameter(const std::string& key) {
    AppStartParams();
    return appStartParamsKeys.contains(key);
}

const EventParam& CommonEventParams::AnalyticsUniqueId() {
    if (!analyticsUniqueIdEventParam) {
        const std::int64_t now = Util::BaseLib::TimeUtils::ToEpochTimestamp(DateTime::UtcNow());
        analyticsUniqueIdEventParam.emplace("unique_auto_id", std::to_string(now) + "-" + DeviceId());
        appStartParamsKeys.insert(analyticsUniqueIdEventParam->Key());
    }
    return *analyticsUniqueIdEventParam;
}

std::string CommonEventParams::DeviceId() const {
    return DeviceFacts::Get().deviceId;
}

} // namespace Kavrin::Analytics
