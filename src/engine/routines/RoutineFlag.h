#pragma once

#include "platform/scene/Routine.h"

// A wait that ends for good with the first signal.
class RoutineFlag final : public WaitInstruction {
public:
    void Signal() { isSet = true; }
    bool FlagSet() const { return isSet; }

    bool KeepWaiting() override { return !isSet; }

private:
    bool isSet = false;
};
