#pragma once

#include "ui/components/NComponentPositioningHelper.h"
#include "ui/components/NGroup.h"

// Darkens the screen around a rectangular hole. A mask in the hole may give it another shape.
class HighlightController final : public NGroup {
public:
    void HighlightComponent(const Bounds2D& bounds) { HighlightComponent(bounds.X, bounds.Y, bounds.Width, bounds.Height); }
    // In its own units.
    void HighlightComponent(float x, float y, float width, float height);
    // All of the screen, without a hole.
    void ShowNoHighlight();
    void FadeIn(float duration);
    void FadeOut(float duration);

    const Ref<NComponent>& CenterSprite() const { return centerSprite; }
    // None hides it.
    void SetCenterSprite(const std::optional<std::string>& spriteName);

private:
    std::vector<Ref<NComponent>> Pieces() const;

    Ref<NComponent> topSprite;
    Ref<NComponent> leftSprite;
    Ref<NComponent> rightSprite;
    Ref<NComponent> bottomSprite;
    Ref<NComponent> centerSprite; // may be missing

    REFLECTED(HighlightController);
};
