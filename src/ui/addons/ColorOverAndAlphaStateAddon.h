#pragma once

#include "ui/addons/AlphaStateAddon.h"
#include "ui/addons/ColorsByState.h"

// Paints a colour over a component's widget by state, as much of it as the colour's alpha says, and makes the component
// more or less transparent.
class AbstractColorOverAndAlphaStateAddon : public ColorsByState<AbstractAlphaStateAddon> {
public:
    AbstractColorOverAndAlphaStateAddon();

protected:
    void UpdateState(UIState state) override;

private:
    void ChangeToColorAndAlpha(const Color& color, float alpha);

    REFLECTED(AbstractColorOverAndAlphaStateAddon);
};

// Its own component.
class ColorOverAndAlphaStateAddon final : public AbstractColorOverAndAlphaStateAddon {
public:
    Ref<NComponent> Target() const override { return MyComponent(); }
    void SetTarget(const Ref<NComponent>& value) override;

    REFLECTED(ColorOverAndAlphaStateAddon);
};

// Another one, by the state of its own.
class CustomWidgetColorOverAndAlphaStateAddon final : public AbstractColorOverAndAlphaStateAddon {
public:
    Ref<NComponent> Target() const override { return target; }
    void SetTarget(const Ref<NComponent>& value) override { ChangeTarget(target, value); }

private:
    Ref<NComponent> target;

    REFLECTED(CustomWidgetColorOverAndAlphaStateAddon);
};
