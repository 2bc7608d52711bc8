#pragma once

#include "ui/components/Dimension.h"

// Content that a finger moves about.
class NDraggableContentHolder {
public:
    // What moves on by itself loses so much speed in a second.
    inline static const Dimension DampingSpeedCoefficient{1000, 100};
};
