#pragma once

#include "engine/debug/FPSCounter.h"

class NLabel;

// Shows how many frames a second has, with the level of the graphics' quality.
class FPSGuiManager final : public Kavrin::Util::EngineLib::BehaviourExtender {
protected:
    void HandleStart() override;

private:
    void OnFpsUpdated(Ref<FPSCounter> sender, FPSCounter::FpsEventArguments args);

    Ref<NLabel> fpsLabel;
    bool displayQualityLevel = true;
    Ref<FPSCounter> fpsCounter;

    REFLECTED(FPSGuiManager);
};
