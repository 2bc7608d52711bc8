#pragma once

#include <string>

// The device's clipboard. Without a window it is the program's own.
namespace Clipboard {

std::string Text();
void SetText(const std::string& value);

} // namespace Clipboard
