#pragma once

#include "platform/base/Reflect.h"
#include "platform/math/Rect.h"

// A part of a texture, in shares of its size.
struct UITextureRect {
    float x = 0;
    float y = 0;
    float width = 1;
    float height = 1;

    operator Rect() const { return {x, y, width, height}; }

    REFLECT(UITextureRect, x, y, width, height);
};
