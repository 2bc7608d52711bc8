#pragma once

#include "platform/base/Reflect.h"

#include <optional>
#include <string>

namespace Kavrin::Torvane {

// What servers are told of the device.
struct DeviceInfo {
    std::string deviceId;
    std::optional<std::string> deviceToken; // of push messages
    std::string deviceLanguage;
    std::string manufacturer;
    std::string model;
    std::string cpuType;
    std::string osVersion;
    int memorySize = 0; // MB
    int screenWidth = 0;
    int screenHeight = 0;
    int screenDpi = 0;
    std::string gpu;
    std::string graphicsApi;
    std::string graphicsMemory;
    std::string shaderLevel;
    std::string cpuCount;
    std::string cpuFrequency;
    std::string buildVersion;

    REFLECT(DeviceInfo, deviceId, deviceToken, deviceLanguage, manufacturer, model, cpuType, osVersion, memorySize,
            screenWidth, screenHeight, screenDpi, gpu, graphicsApi, graphicsMemory, shaderLevel, cpuCount, cpuFrequency,
            buildVersion);
};

} // namespace Kavrin::Torvane
