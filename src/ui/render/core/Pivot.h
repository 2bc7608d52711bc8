#pragma once

#include "platform/base/Reflect.h"

// Where a rectangle is held. Row by row from the top.
enum class Pivot { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };
REFLECT_ENUM(Pivot, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight);
