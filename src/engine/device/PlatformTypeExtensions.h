#pragma once

#include "engine/device/PlatformInfo.h"

// What the engine says that it runs on.
enum class RuntimePlatform {
    MacEditor,
    MacPlayer,
    WindowsPlayer,
    WindowsEditor,
    IPhonePlayer,
    Android,
    LinuxPlayer,
    WebGLPlayer
};
REFLECT_ENUM(RuntimePlatform, MacEditor, MacPlayer, WindowsPlayer, WindowsEditor, IPhonePlayer, Android, LinuxPlayer,
             WebGLPlayer);

// What has no counterpart is logged and taken for an iPhone.
namespace PlatformTypeExtensions {

RuntimePlatform ToEnginePlatform(PlatformType platformType);
PlatformType ToPlatformType(RuntimePlatform enginePlatform);

} // namespace PlatformTypeExtensions
