#include "analytics/device/DeviceInfoUtil.h"

#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "core/text/StringExtensions.h"
#include "engine/device/DeviceInfo.h"
#include "engine/device/GraphicsInfo.h"
#include "engine/device/PlatformInfo.h"
#include "engine/notifications/NativeNotificationManager.h"
#include "platform/device/DeviceFacts.h"
#include "settings/application/AppInfo.h"

using Kavrin::Util::EngineLib::GraphicsInfo;
using Kavrin::Util::EngineLib::PlatformInfo;

static std::optional<std::string> FindPushToken() {
    const Ref<NativeNotificationManager> manager = NativeNotificationManager::PeekInstance();
    if (!manager)
        return std::nullopt;
    const std::string token = manager->DeviceToken();
    if (Kavrin::Util::BaseLib::StringExtensions::IsNullOrWhiteSpace(token)) {
        AnalyticsUtilTracker::NotificationRegistrationFailed();
        return std::nullopt;
    }
    AnalyticsUtilTracker::NotificationRegistrationReceived();
    return token;
}

Kavrin::Torvane::DeviceInfo DeviceInfoUtil::GetDeviceInfo(bool includePushToken) {
    const auto& device = Kavrin::Util::EngineLib::DeviceInfo::Instance();
    const DeviceFacts& facts = DeviceFacts::Get();
    Kavrin::Torvane::DeviceInfo info{
        .deviceId = device.IsDeviceIdReady() ? device.DeviceId() : "", // it may take a while
        .deviceLanguage = device.DeviceLanguage(),
        .manufacturer = device.ManufacturerName(),
        .model = device.Model(),
        .cpuType = facts.processor,
        .osVersion = device.OSVersion(),
        .memorySize = facts.memory,
        .screenWidth = Screen::Width(),
        .screenHeight = Screen::Height(),
        .screenDpi = int(facts.screenDpi),
        .gpu = GraphicsInfo::Name(),
        .graphicsApi = GraphicsInfo::ApiName,
        .graphicsMemory = std::to_string(GraphicsInfo::Memory),
        .shaderLevel = std::to_string(GraphicsInfo::ShaderLevel),
        .cpuCount = std::to_string(facts.processorCount),
        .cpuFrequency = std::to_string(facts.processorFrequency),
        .buildVersion = PlatformInfo::PlatformName,
    };
    if (const Ref<AppInfo> build = AppInfo::I())
        info.buildVersion += "-" + build->BundleIdentifier() + "-" + build->BundleVersion() + "-" + build->BundleVersionCode();
    if (includePushToken)
        info.deviceToken = FindPushToken();
    return info;
}
