#pragma once

#include "platform/math/Color.h"
#include "ui/components/Dimension.h"

// How a text looks that rises from its place and fades.
struct DingLabelParameters {
    Color32 Color{255, 255, 255, 255};
    int FontSize = 0;
    float AnimationDuration = 0; // seconds
    Dimension AnimationOffset;   // how far it rises

    REFLECT(DingLabelParameters, Color, FontSize, AnimationDuration, AnimationOffset);
};
