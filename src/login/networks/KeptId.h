#pragma once

#include <filesystem>
#include <string>

// An id that nobody can guess, in a file that only the player may read. Empty when there is none.
std::string ReadKeptId(const std::filesystem::path& path);
// Makes one. Empty when it can't be kept; the log says why.
std::string KeepNewId(const std::filesystem::path& path);
