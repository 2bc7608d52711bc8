#pragma once

#include "platform/base/Reflect.h"
#include "platform/math/Vector3.h"

enum class SpecialTargetType {
    Crossbar = 1,
    LeftPost = 2,
    RightPost = 3,
    WallPlayerHead = 4,
    TutorialCurveTarget = 5,
    SkyRing = 6,
};
REFLECT_ENUM(SpecialTargetType, Crossbar, LeftPost, RightPost, WallPlayerHead, TutorialCurveTarget, SkyRing);

// Known as SpecialTargetController::Info.
struct SpecialTargetInfo {
    Vector3 Scale;
    SpecialTargetType Type{};
    int Points = 0;
};
