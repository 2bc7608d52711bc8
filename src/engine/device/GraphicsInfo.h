#pragma once

#include "platform/render/Screen.h"

namespace Kavrin::Util::EngineLib {

// What servers are told of the graphics chip.
struct GraphicsInfo {
    static constexpr const char* ApiName = "OpenGLES3";
    static constexpr int Memory = 0;       // megabytes; drivers don't tell
    static constexpr int ShaderLevel = 35; // of OpenGL ES 3.0
    static const std::string& Name() { return Screen::ChipName(); }
};

} // namespace Kavrin::Util::EngineLib
