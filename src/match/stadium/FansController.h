#pragma once

#include "platform/base/Reflect.h"
#include "platform/scene/Component.h"

// The crowd. It is heard, but keeps its seats.
class FansController final : public Component {
    REFLECTED(FansController);

public:
    void TickStart() {}
    void TickUpdate() {}
    void OnScenarioStarted() {}
    void OnGoalScored() {}
};
