#pragma once

#include "engine/singletons/GenericSingleton.h"
#include "events/tutorial/HighlightController.h"

// Puts a light on groups, which can be touched even below a click blocker until Clear.
class TutorialHighlightController final : public Kavrin::Util::Singleton::GenericSingleton<TutorialHighlightController> {
public:
    // What fills the hole.
    enum class CenterSpriteType { None = 0, Circle = 1, FillAll = 2, RoundedRectangle = 3, Rectangle = 4 };

    std::vector<Ref<NGroup>> AllHighLightedComponents;

    // With FillAll the group lies above the dark, in a panel of that depth.
    Ref<HighlightController> HighlightComponent(const Ref<NGroup>& component, int panelDepth, float alpha,
                                                CenterSpriteType centerSpriteType);
    Ref<HighlightController> Highlight(const Bounds2D& bounds, float alpha, CenterSpriteType centerSpriteType);
    // Leaves the lights themselves alone.
    void Clear();
};
