#pragma once

#include <string_view>

// What scripts/fuzz feeds with random bytes. A target ends the process when it finds a fault. FuzzTest gives it the
// inputs that were kept, in NAME.txt.

// The first two bytes choose a type, the rest is a payload.
void FuzzPayload(std::string_view input);

// The first byte says in how large pieces the rest arrives.
void FuzzFrames(std::string_view input);

// One text of the channel to the game server.
void FuzzPackets(std::string_view input);
