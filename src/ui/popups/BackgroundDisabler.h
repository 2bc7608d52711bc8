#pragma once

#include "ui/components/Addon.h"
#include "ui/components/NComponent.h"

// The ground beneath the top popup. A tap on it is the popup's default action.
class BackgroundDisabler final : public Addon<NComponent> {
public:
    // Not at once: when a spinner is gone after a moment, nothing should have flashed.
    void FadeIn();
    // Before its popup leaves: what lies below is bright after so long, and then dark again for whatever follows.
    void LightUp(float seconds);

protected:
    void HandleStart() override;

private:
    void Fade(Kavrin::Util::Easing::EaseFunction darkness, float seconds);

    std::optional<float> fullAlpha;
    Ptr<Kavrin::Util::EngineLib::NAnimation> fading;

    void OnClick(Kavrin::Util::EventManagement::EventManager::EventArgs& args);

    REFLECTED(BackgroundDisabler);
};
