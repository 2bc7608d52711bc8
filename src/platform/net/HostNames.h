#pragma once

#include <string>
#include <vector>

// All addresses of a host, "192.0.2.1" or "2001:db8::1", in the order in which they should be tried. Asks the network and
// waits for it. Throws IOException when the name isn't known.
std::vector<std::string> LookUpHost(const std::string& name);
