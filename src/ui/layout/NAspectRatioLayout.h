#pragma once

#include "ui/layout/NLayoutSettings.h"
#include "ui/layout/NLayout.h"
#include "ui/render/core/Pivot.h"

// Fits children into their room, or covers it with them, at an aspect ratio of their own.
class NAspectRatioLayout final : public NLayout {
public:
    LayoutTypes LayoutType() const override { return LayoutTypes::AspectRatio; }
    void SizeChanged(float contentLeft, float contentTop, float contentWidth, float contentHeight) override;

    REFLECTED(NAspectRatioLayout);
};

class NAspectRatioLayoutSettings final : public NLayoutSettings {
public:
    enum class AspectRatioType {
        Fit = 0,
        Fill = 1,
        FullScreenPopupOnly = 2 // reaches over the margins that popups keep to the edges of the screen
    };
    static constexpr float MinAspectRatio = 0.001f;
    static constexpr float MaxAspectRatio = 1000;

    AspectRatioType RatioType() const { return aspectRatioType; }
    void SetRatioType(AspectRatioType value) { aspectRatioType = value; }
    // Width by height. The one of all settings doesn't count here.
    float AspectRatioValue() const { return Clamp(aspectRatio, MinAspectRatio, MaxAspectRatio); }
    void SetAspectRatioValue(float value) { aspectRatio = Clamp(value, MinAspectRatio, MaxAspectRatio); }
    // 0 is no limit.
    float MaxWidth() const { return maxWidth.ActualValue(); }
    void SetMaxWidth(float value) { maxWidth = Dimension(std::max(value, 0.0f)); }
    float MaxHeight() const { return maxHeight.ActualValue(); }
    void SetMaxHeight(float value) { maxHeight = Dimension(std::max(value, 0.0f)); }
    float MinWidth() const { return minWidth.ActualValue(); }
    void SetMinWidth(float value) { minWidth = Dimension(std::max(value, 0.0f)); }
    float MinHeight() const { return minHeight.ActualValue(); }
    void SetMinHeight(float value) { minHeight = Dimension(std::max(value, 0.0f)); }
    // The side or corner that it keeps to.
    ::Pivot GetPivot() const { return pivot; }
    void SetPivot(::Pivot value) { pivot = value; }

    // Within its room.
    Rect ApplyAspectRatio(float availableWidth, float availableHeight) const;
    Vector2 FitIntoMaxValues(float width, float height) const;

private:
    AspectRatioType aspectRatioType = AspectRatioType::Fit;
    float aspectRatio = 1;
    Dimension maxWidth;
    Dimension maxHeight;
    Dimension minWidth;
    Dimension minHeight;
    ::Pivot pivot = ::Pivot::Center;

    REFLECT_NESTED_ENUM(AspectRatioType, Fit, Fill, FullScreenPopupOnly);
    REFLECTED(NAspectRatioLayoutSettings);
};
