#pragma once

#include <optional>
#include <string>

// The texts below assets/shaders. For the sources of this folder.
namespace ShaderFiles {

// None when there is no such shader.
std::optional<std::string> Read(const std::string& name);
// Throws FormatException when it is missing.
std::string ReadInclude(const std::string& file);

} // namespace ShaderFiles
