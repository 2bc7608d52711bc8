#include "platform/render/ShaderFiles.h"

#include "platform/base/Exception.h"

#include <fstream>
#include <sstream>

namespace {

std::optional<std::string> ReadFile(const std::string& path) {
    std::ifstream file("assets/shaders/" + path);
    if (!file)
        return std::nullopt;
    std::stringstream text;
    text << file.rdbuf();
    return text.str();
}

} // namespace

std::optional<std::string> ShaderFiles::Read(const std::string& name) { return ReadFile(name + ".shader"); }

std::string ShaderFiles::ReadInclude(const std::string& file) {
    if (std::optional<std::string> text = ReadFile(file))
        return *text;
    throw FormatException("There is no " + file);
}
