#include "gameworld/login/LoginMessagesBuilder.h"

#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "core/text/StringExtensions.h"
#include "engine/device/DeviceInfo.h"
#include "engine/device/StoreData.h"
#include "engine/notifications/NativeNotificationManager.h"
#include "platform/device/DeviceFacts.h"
#include "platform/render/Screen.h"
#include "settings/application/VersionSettings.h"

using namespace Kavrin::Communication;

PlatformInfo LoginMessagesBuilder::BuildPlatformInfo() {
    PlatformInfo info;
    info.type = PlatformType(StoreData::Instance().PlatformId);
    info.version = VersionSettings::Instance().ApplicationVersion();
    return info;
}

DeviceInfo LoginMessagesBuilder::BuildDeviceInfo() {
    const auto& device = Kavrin::Util::EngineLib::DeviceInfo::Instance();
    const DeviceFacts& facts = DeviceFacts::Get();
    DeviceInfo info;
    if (device.IsDeviceIdReady())
        info.deviceId = device.DeviceId();
    info.deviceLanguage = device.DeviceLanguage();
    info.manufacturer = device.ManufacturerName();
    info.model = device.Model();
    info.cpuType = facts.processor;
    info.osVersion = device.OSVersion();
    info.memorySize = facts.memory;
    info.screenWidth = Screen::Width();
    info.screenHeight = Screen::Height();
    info.screenDpi = int(facts.screenDpi);
    if (const auto notifications = NativeNotificationManager::PeekInstance()) {
        const std::string token = notifications->DeviceToken();
        IsDeviceTokenSentToServer = !Kavrin::Util::BaseLib::StringExtensions::IsNullOrWhiteSpace(token);
        if (IsDeviceTokenSentToServer) {
            info.deviceToken = token;
            AnalyticsUtilTracker::NotificationRegistrationReceived();
        } else {
            AnalyticsUtilTracker::NotificationRegistrationFailed();
        }
    }
    return info;
}

UpdateDeviceTokenRequest LoginMessagesBuilder::BuildUpdateDeviceTokenRequest() {
    UpdateDeviceTokenRequest request;
    request.platformInfo = BuildPlatformInfo();
    request.deviceInfo = BuildDeviceInfo();
    return request;
}
