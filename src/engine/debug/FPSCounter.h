#pragma once

#include "core/delegates/NDelegate.h"
#include "engine/components/BehaviourExtender.h"

// Measures how many frames a second has, by the clock on the wall.
class FPSCounter final : public Kavrin::Util::EngineLib::BehaviourExtender {
public:
    struct FpsEventArguments {
        float Fps;
    };
    using OnFpsUpdated = Callback<void(Ref<FPSCounter> sender, FpsEventArguments args)>;

    // After each measurement.
    Kavrin::Util::BaseLib::NDelegate<Ref<FPSCounter>, FpsEventArguments> FpsUpdated;

    // Seconds for each measurement.
    float UpdateInterval() const { return updateInterval; }
    void SetUpdateInterval(float value) { updateInterval = value; }
    float Fps() const { return fps; }

    // Begins a measurement.
    void ResetMeasuring();

protected:
    void HandleStart() override;
    void HandleUpdate() override;

private:
    float updateInterval = 1;
    float accumulated = 0;
    int frames = 0;
    float timeleft = 0;
    float fps = 15; // a guess, until something was measured
    double lastSample = 0;

    REFLECTED(FPSCounter);
};
