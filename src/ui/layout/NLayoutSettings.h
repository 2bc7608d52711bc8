#pragma once

#include "engine/components/BehaviourProxy.h"
#include "ui/layout/NLayoutSize.h"

// What a component tells the layout of its parent: how far it stays from the edges of its room. A new value counts from
// the next ForceResize of the parent.
class NLayoutSettings : public Kavrin::Util::EngineLib::BehaviourProxy {
public:
    NLayoutSize TopOffset;
    NLayoutSize BottomOffset;
    NLayoutSize LeftOffset;
    NLayoutSize RightOffset;
    // From the middle.
    NLayoutSize CenterHorizontalOffset;
    NLayoutSize CenterVerticalOffset;
    // Width by height, kept where the layout leaves one of the two free. 0 is none.
    float AspectRatio = 0;

    // It covers the whole group, behind the others.
    bool ShouldLayoutLikeBackground() const { return shouldLayoutLikeBackground; }
    void SetShouldLayoutLikeBackground(bool value) { shouldLayoutLikeBackground = value; }

    float CalculateX(float availableSpace, float defaultPosition, float defaultSize) const;
    float CalculateY(float availableSpace, float defaultPosition, float defaultSize) const;
    float CalculateWidth(float availableWidth, float defaultWidth) const;
    float CalculateHeight(float availableHeight, float defaultHeight) const;

    bool AnyOffsetSet() const { return AnyHorizontalOffsetSet() || AnyVerticalOffsetSet(); }
    bool LeftOrRightOffsetSet() const { return LeftOffset.IsInitialized() || RightOffset.IsInitialized(); }
    bool LeftAndRightOffsetSet() const { return LeftOffset.IsInitialized() && RightOffset.IsInitialized(); }
    bool TopOrBottomOffsetSet() const { return TopOffset.IsInitialized() || BottomOffset.IsInitialized(); }
    bool TopAndBottomOffsetSet() const { return TopOffset.IsInitialized() && BottomOffset.IsInitialized(); }
    bool AnyHorizontalOffsetSet() const { return LeftOrRightOffsetSet() || CenterHorizontalOffset.IsInitialized(); }
    bool AllHorizontalOffsetsSet() const { return LeftAndRightOffsetSet() && CenterHorizontalOffset.IsInitialized(); }
    bool AnyVerticalOffsetSet() const { return TopOrBottomOffsetSet() || CenterVerticalOffset.IsInitialized(); }
    bool AllVerticalOffsetsSet() const { return TopAndBottomOffsetSet() && CenterVerticalOffset.IsInitialized(); }

    // For controls that can stand or lie. The offsets from the middle stay.
    void RotateCounterClockwise();
    void RotateClockwise();

protected:
    void HandleWake() override;

private:
    bool shouldLayoutLikeBackground = false;

    REFLECTED(NLayoutSettings);
};

// For rows and columns: the layout gives the component its width or its height. Relative ones share what the others leave.
class NRelativeSettings : public NLayoutSettings {
public:
    NLayoutSize Width;
    NLayoutSize Height;

    bool UseWidthFromLayout() const { return Width.IsInitialized(); }
    bool UseHeightFromLayout() const { return Height.IsInitialized(); }

    REFLECTED(NRelativeSettings);
};
