#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Kavrin::Util::BaseLib::PathHelper {

// The platform has no other separator.
inline bool IsDirectorySeparator(char character) { return character == '/'; }

// For one name within a path, and for a whole path.
std::string ReplaceInvalidFileNameChars(std::string_view inputString, char32_t charToReplaceInvalidChars);
std::string ReplaceInvalidPathChars(std::string_view inputString, char32_t charToReplaceInvalidChars);

// None when nothing is left.
std::optional<std::string> StripExtension(std::string_view path);

// None when the child doesn't lie in the folder. Upper and lower case are the same.
std::optional<std::string> GetPathRelativeTo(std::string_view absolutePathOfChild, std::string_view absolutePathOfParentFolder);
std::optional<std::string> GetPathRelativeToAppRoot(std::string_view path);

} // namespace Kavrin::Util::BaseLib::PathHelper
