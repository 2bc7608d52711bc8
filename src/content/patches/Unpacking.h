#pragma once

#include <cstdint>
#include <vector>

// A whole gzip file from the network. Throws IOException when it is damaged, or larger than any file of the game.
std::vector<std::uint8_t> Unpack(const std::vector<std::uint8_t>& packed);
