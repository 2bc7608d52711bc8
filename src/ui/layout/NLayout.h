#pragma once

#include "engine/components/BehaviourProxy.h"
#include "platform/math/Rect.h"

class NComponent;
class NGroup;
class NLayoutSettings;
class NTransform;

// Gives the children of its group their places and sizes. Nothing follows a change by itself: whoever changes something
// that matters calls ForceResize of the group.
class NLayout : public Kavrin::Util::EngineLib::BehaviourProxy {
public:
    enum class LayoutTypes {
        NoLayout = 0,
        Absolute = 1,
        Horizontal = 2,
        Vertical = 3,
        FillAll = 4,
        Grid = 5,
        AspectRatio = 6,
        IsometricGrid = 7
    };
    enum class HorizontalAlignType { Left = 0, Center = 1, Right = 2 };
    enum class VerticalAlignType { Top = 0, Center = 1, Bottom = 2 };

    virtual LayoutTypes LayoutType() const = 0;
    // None when the object has no group.
    const Ref<NGroup>& Group() const;
    NTransform& GetNTransform() const;

    // The children live in a space of the group's size divided by the scale, which its object scales back. Only what is
    // above 0 counts.
    float LayoutScale() const { return layoutScale; }
    void SetLayoutScale(float value);
    float Width() const;
    float Height() const;
    float ContentWidth() const;
    float ContentHeight() const;

    // Lays out the whole group.
    virtual void Resize();
    virtual void SizeChanged(float contentLeft, float contentTop, float contentWidth, float contentHeight) = 0;
    void ResizeAllComponentThatShouldBehaveLikeBackground();

    // Whether a layout places it among the others.
    static bool ShouldLayoutComponent(const NComponent* component);
    static bool ShouldLayoutLikeBackground(const NComponent& component);

    // Where a child without offsets goes.
    using DefaultBoundsCalculator = Rect (*)(float availableWidth, float availableHeight, const NComponent& component);
    static Rect FillAvailableSpace(float availableWidth, float availableHeight, const NComponent& component);
    static Rect CenterWhileKeepingSize(float availableWidth, float availableHeight, const NComponent& component);
    static Rect ApplyOffsets(float availableWidth, float availableHeight, const NComponent& component,
                             DefaultBoundsCalculator defaultBounds);
    // The same for known bounds and settings, which may be none.
    static Rect ApplyOffsets(float availableWidth, float availableHeight, const Rect& bounds,
                             const NLayoutSettings* settings);

protected:
    void HandleWake() override;

private:
    mutable Ref<NGroup> group;
    float layoutScale = 1;

    REFLECT_NESTED_ENUM(LayoutTypes, NoLayout, Absolute, Horizontal, Vertical, FillAll, Grid, AspectRatio, IsometricGrid);
    REFLECT_NESTED_ENUM(HorizontalAlignType, Left, Center, Right);
    REFLECT_NESTED_ENUM(VerticalAlignType, Top, Center, Bottom);
    REFLECTED(NLayout);
};

namespace LayoutExtensions {

constexpr bool IsChildSizeDefinedByLayout(NLayout::LayoutTypes type) {
    return type >= NLayout::LayoutTypes::FillAll && type <= NLayout::LayoutTypes::IsometricGrid;
}

} // namespace LayoutExtensions
