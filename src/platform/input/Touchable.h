#pragma once

#include "platform/math/Vector3.h"

// For components that know where a finger hits them best. Others are touched at their object's origin.
class Touchable {
public:
    virtual ~Touchable() = default;
    // In the world.
    virtual Vector3 PlaceToTouch() const = 0;
};
