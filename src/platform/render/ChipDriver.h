#pragma once

#include <string>

// What the graphics driver says of itself; empty without a window.
namespace ChipDriver {

std::string Vendor();
std::string Version();

} // namespace ChipDriver
