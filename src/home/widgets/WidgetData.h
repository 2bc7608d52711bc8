#pragma once

#include "platform/base/DateTime.h"

#include <cstdint>
#include <optional>
#include <string>

// What a card of the home screen shows for some seconds.
struct WidgetData {
    std::string Id; // by which it is known again
    std::string ImagePath; // of the game's own pictures, or an address
    std::string Title;
    std::optional<DateTime> Deadline = {};
    std::int64_t SecondsToHide = 7;

    bool IsImagePathUrl() const { return ImagePath.starts_with("http"); }
};
