#pragma once

#include "platform/math/Color.h"
#include "platform/math/Vector2.h"
#include "platform/math/Vector3.h"

#include <optional>
#include <string>
#include <vector>

// What the command line asks for.
struct Options {
    std::string what;
    std::string file = "show.png";
    std::optional<Vector2> size;
    std::vector<int> frames; // after which pictures are taken
    std::string touches;
    std::string state;
    std::optional<Vector3> eye;
    std::optional<Vector3> target;
    std::optional<Vector2> turn;
    std::optional<Color> background;
    bool isInWindow = false;
    // On every device, and in each of the languages, side by side.
    bool isOnAllDevices = false;
    std::vector<std::string> languages;
    std::string device;

    // Throws FormatException.
    static Options Read(int count, char** arguments);
    static const char* const Help;
};
