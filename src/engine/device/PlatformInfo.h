#pragma once

#include "platform/base/Reflect.h"

#include <string>

enum class PlatformType {
    iOS = 0,
    Android = 1,
    WebGL = 2,
    DesktopWindows = 3,
    DesktopMac = 4,
};
REFLECT_ENUM(PlatformType, iOS, Android, WebGL, DesktopWindows, DesktopMac);

namespace Kavrin::Util::EngineLib {

// What this build is made for: servers take it for the one for Android phones, wherever it runs.
struct PlatformInfo {
    static constexpr bool IsProduction = true;
    static constexpr bool IsDevelopmentProduction = false;
    static constexpr bool IsiOSPlatform = false;
    static constexpr bool IsAndroidPlatform = true;
    static constexpr bool IsWebGL = false;
    static constexpr bool IsEditor = false;
    static constexpr bool IsComputer = false;
    static constexpr bool IsDesktop = false;
    static constexpr bool IsMobilePlatform = IsAndroidPlatform || IsiOSPlatform;
    static constexpr PlatformType ActivePlatformType = PlatformType::Android;
    static constexpr const char* PlatformName = "Android";
};

} // namespace Kavrin::Util::EngineLib
