#pragma once

#include "platform/base/Format.h"

struct SpriteNameConsts {
    static constexpr const char* DivisionStandardTemplate = "divisions_icon_{0}";

    // Its badge.
    static std::string OfDivision(int division) { return FormatInvariant(DivisionStandardTemplate, division); }
};
