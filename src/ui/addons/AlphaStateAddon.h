#pragma once

#include "ui/components/AbstractAnimatedStateAddon.h"

// Makes a component more or less transparent by state: a button that can't be pressed is pale. Dragging changes nothing.
class AbstractAlphaStateAddon : public AbstractAnimatedStateAddon<NComponent> {
public:
    float NormalAlpha() const { return normalAlpha; }
    void SetNormalAlpha(float value) { ChangeValue(normalAlpha, value, UIState::Normal); }
    float OverAlpha() const { return overAlpha; }
    void SetOverAlpha(float value) { ChangeValue(overAlpha, value, UIState::Over); }
    float DownAlpha() const { return downAlpha; }
    void SetDownAlpha(float value) { ChangeValue(downAlpha, value, UIState::Down); }
    float DisabledAlpha() const { return disabledAlpha; }
    void SetDisabledAlpha(float value) { ChangeValue(disabledAlpha, value, UIState::Disabled); }

protected:
    void UpdateState(UIState state) override;

    float normalAlpha = 1;
    float overAlpha = 1;
    float downAlpha = 1;
    float disabledAlpha = 0.4f;

private:
    REFLECTED(AbstractAlphaStateAddon);
};

// Its own component.
class AlphaStateAddon final : public AbstractAlphaStateAddon {
public:
    Ref<NComponent> Target() const override { return MyComponent(); }
    void SetTarget(const Ref<NComponent>& value) override;

    REFLECTED(AlphaStateAddon);
};

// Another one, by the state of its own.
class CustomAlphaStateAddon final : public AbstractAlphaStateAddon {
public:
    Ref<NComponent> Target() const override { return component; }
    void SetTarget(const Ref<NComponent>& value) override { ChangeTarget(component, value); }

private:
    Ref<NComponent> component;

    REFLECTED(CustomAlphaStateAddon);
};
