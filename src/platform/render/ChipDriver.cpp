#include "platform/render/ChipDriver.h"

#include "platform/render/Screen.h"

#include <epoxy/gl.h>

static std::string Ask(GLenum what) {
    const GLubyte* const text = Screen::IsOpen() ? glGetString(what) : nullptr;
    return text ? reinterpret_cast<const char*>(text) : "";
}

std::string ChipDriver::Vendor() { return Ask(GL_VENDOR); }
std::string ChipDriver::Version() { return Ask(GL_VERSION); }
