#pragma once

#include "platform/scene/Routine.h"

#include <vector>

class Component;

// A routine at work, with those that it waits for on top of it.
class RunningRoutine {
public:
    explicit RunningRoutine(Component& owner) : owner(&owner) {}

    bool IsRunning() const { return !hasEnded; }
    void Stop();

private:
    friend class RoutineRunner;

    void End();
    bool IsDue(bool isEndOfFrame) const;
    void Continue();
    void StepUntilWait();
    // False when there is nothing to wait for.
    bool Wait(const RoutineValue& value);

    Component* owner; // it stops its routines before it goes
    std::vector<Ptr<RoutineObject>> stack;
    Ptr<RunningRoutine> awaited;
    int frame = 0; // in which it began to wait
    double gameTime = 0;
    double realTime = 0;
    bool waitsForEndOfFrame = false;
    bool isStepping = false;
    bool hasEnded = false;
};

// Steps the routines of all components, in the order in which they were started.
class RoutineRunner {
public:
    static RoutineHandle Start(Component& owner, Routine routine);
    static void StopAll(Component& owner);

    static void ContinueDue();
    static void ContinueAtEndOfFrame();
};
