#pragma once

#include <filesystem>
#include <string_view>

// Replaces a file whole: whoever reads it finds the old bytes or the new ones, whenever the process or the machine stops.
// Only its owner may read it. Throws IOException.
void WritePrivateFile(const std::filesystem::path& path, std::string_view bytes);
