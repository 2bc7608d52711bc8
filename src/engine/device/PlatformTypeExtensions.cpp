/*
 * Translates between the build's platforms and the engine's through one table of pairs, which both
 * directions search from the front.
 */
#include "engine/device/PlatformTypeExtensions.h"

#include "platform/base/Format.h"
#include "platform/base/Log.h"

namespace {

// A value stands at most once on either side, so a translation there and back gives the same
// value: WebGL becomes WebGLPlayer and then WebGL again. The two editors and LinuxPlayer have no
// row, so ToPlatformType logs them and gives iOS.
constexpr std::pair<PlatformType, RuntimePlatform> Counterparts[] = {
    {PlatformType::iOS, RuntimePlatform::IPhonePlayer},
    {PlatformType::Android, RuntimePlatform::Android},
    {PlatformType::WebGL, RuntimePlatform::WebGLPlayer},
    {PlatformType::DesktopWindows, RuntimePlatform::WindowsPlayer},
    {PlatformType::DesktopMac, RuntimePlatform::MacPlayer},
};

template <class T>
void LogUnsupported(T platform) {
    EngineLog::Error("The platform " + ToInvariantText(platform) + " is not supported");
}

} // namespace

RuntimePlatform PlatformTypeExtensions::ToEnginePlatform(PlatformType platformType) {
    for (const auto& [type, runtime] : Counterparts)
        if (type == platformType)
            return runtime;
    LogUnsupported(platformType);
    // The two fallbacks are a pair in the table too, so they agree with each other.
    return RuntimePlatform::IPhonePlayer;
}

PlatformType PlatformTypeExtensions::ToPlatformType(RuntimePlatform enginePlatform) {
    for (const auto& [type, runtime] : Counterparts)
        if (runtime == enginePlatform)
            return type;
    LogUnsupported(enginePlatform);
    return PlatformType::iOS;
}
