#pragma once

#include <string>
#include <vector>

// The lines of a listing that the build has written, empty ones left out. Throws when it is missing.
std::vector<std::string> ReadListing(const std::string& id);
