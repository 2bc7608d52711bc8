#pragma once

#include "platform/scene/Routine.h"
#include "ui/components/NGroup.h"

class UISprite;
class UITexture;

// Draws the eye to a group: in place of its background it shows a copy across which a light glides, again and again. The
// group gets its background back when this goes.
class HighlightRenderer final : public NGroup {
public:
    const Ref<UISprite>& ReplacedBackground() const { return replacedBackground; }

    void Initialize(const Ref<UISprite>& background);
    Routine AnimateGlow();

protected:
    void HandleDestroy() override;

private:
    Ref<UITexture> glowTexture;
    Ref<UISprite> backgroundCopy;
    Ref<UITexture> fill;
    Ref<UISprite> replacedBackground;

    REFLECTED(HighlightRenderer);
};
