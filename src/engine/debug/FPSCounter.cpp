/*
 * Counts frames over a stretch of real time and publishes frames divided by seconds when it ends.
 */
#include "engine/debug/FPSCounter.h"

#include "platform/scene/Time.h"

DESCRIBE(FPSCounter) {
    type.Base<BehaviourExtender>().PrivateField("updateInterval", &FPSCounter::updateInterval);
}

void FPSCounter::HandleStart() {
    timeleft = updateInterval;
    lastSample = Time::SinceStart();
}

void FPSCounter::ResetMeasuring() {
    HandleStart();
    frames = 0;
    accumulated = 0;
}

void FPSCounter::HandleUpdate() {
    ++frames;
    const double now = Time::SinceStart();
    const float delta = float(now - std::exchange(lastSample, now));
    timeleft -= delta;
    accumulated += delta;
    if (timeleft > 0)
        return;
    if (accumulated > 0)
        fps = float(frames) / accumulated;
    // Adding carries the overshoot over: with an interval of 1 and 1.02 seconds gone, the next
    // measurement ends after 0.98.
    timeleft += updateInterval;
    accumulated = 0;
    frames = 0;
    FpsUpdated.Dispatch(this, {fps});
}
