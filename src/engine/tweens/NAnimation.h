#pragma once

#include "platform/scene/Routine.h"

namespace Kavrin::Util::EngineLib {

// A tween under way. Routines can wait for its end: co_yield animation.
class NAnimation : public WaitInstruction {
public:
    // In the next frame, wherever it is.
    virtual void Stop(bool skipCallback = false) = 0;
    // At the end of its current iteration.
    virtual void Finish() = 0;
    virtual bool IsPlaying() const = 0;
    // Whether the last step came to the end of an iteration.
    virtual bool IterationFinished() const = 0;

    bool KeepWaiting() final { return IsPlaying(); }
};

} // namespace Kavrin::Util::EngineLib
