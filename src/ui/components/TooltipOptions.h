#pragma once

#include "ui/render/core/Pivot.h"

// The side of a hint's box that carries its arrow.
enum class ArrowDirection { Unspecified = 0, Left = 1, Right = 2, Up = 3, Down = 4 };
REFLECT_ENUM(ArrowDirection, Unspecified, Left, Right, Up, Down);

// How a component's tooltip is shown.
struct TooltipOptions {
    bool FadeIn = true;
    bool FadeOut = true;
    ::ArrowDirection ArrowDirection = ::ArrowDirection::Unspecified;
    Pivot LabelPivot = Pivot::Left;
    float TextMaxWidth = 300;

    REFLECT(TooltipOptions, FadeIn, FadeOut, ArrowDirection, LabelPivot, TextMaxWidth);
};
