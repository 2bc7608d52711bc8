#pragma once

#include "ui/components/Addon.h"
#include "ui/components/NComponent.h"

class Animator;

// Tells the animator on its object or below it how transparent the component is, as its parameter "Alpha".
class AnimatorAlphaAddon final : public Addon<NComponent> {
protected:
    void HandleStart() override;
    void HandleDestroy() override;

private:
    void OnAlphaChanged();

    Ref<Animator> animator;

    REFLECTED(AnimatorAlphaAddon);
};
