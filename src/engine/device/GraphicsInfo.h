#pragma once

#include "platform/render/ChipDriver.h"
#include "platform/render/Screen.h"

namespace Kavrin::Util::EngineLib {

// What servers are told of the graphics chip.
struct GraphicsInfo {
    static constexpr const char* ApiName = "OpenGLES3";
    static constexpr int Memory = 0;       // megabytes; drivers don't tell
    static constexpr int ShaderLevel = 35; // of OpenGL ES 3.0
    static const std::string& Name() { return Screen::ChipName(); }
    static std::string Vendor() { return ChipDriver::Vendor(); }
    static std::string Version() { return ChipDriver::Version(); }
};

} // namespace Kavrin::Util::EngineLib
