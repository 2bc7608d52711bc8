#pragma once

#include "core/logger/NLog.h"
#include "ui/components/Addon.h"

class NComponent;
class NGroup;

// Keeps a component out of what the device covers of the screen's edges: moves it, pads its content or makes it larger.
// Once, when the component is made. Belongs above everything that scales, where a unit is a pixel.
class SafeAreaAdjusterAddon final : public Addon<NComponent> {
public:
    enum class AdjustmentType {
        None = 0,
        LayoutOffset = 1,
        ContentPadding = 2, // groups only
        Expand = 3
    };
    enum class AdjustmentSide { Left = 0, Bottom = 1, Right = 2, Top = 3 };

    // All four sides.
    void UpdateLayout();
    void Adjust(AdjustmentType type, NComponent& component, AdjustmentSide side);
    // In pixels.
    float CalculateValue(AdjustmentSide side) const;

    static void SetLayoutOffset(NComponent& component, AdjustmentSide side, float value);
    static void SetContentPadding(NGroup& group, AdjustmentSide side, float value);
    static void Expand(NComponent& component, AdjustmentSide side, float value);

protected:
    void HandleWake() override;

private:
    AdjustmentType leftAdjustmentType = AdjustmentType::LayoutOffset;
    float leftOffsetMultiplier = 1;
    AdjustmentType rightAdjustmentType = AdjustmentType::LayoutOffset;
    float rightOffsetMultiplier = 1;
    AdjustmentType topAdjustmentType = AdjustmentType::None;
    float topOffsetMultiplier = 1;
    AdjustmentType bottomAdjustmentType = AdjustmentType::LayoutOffset;
    float bottomOffsetMultiplier = 1;

    static const NLogger Logger;

    REFLECT_NESTED_ENUM(AdjustmentType, None, LayoutOffset, ContentPadding, Expand);
    REFLECT_NESTED_ENUM(AdjustmentSide, Left, Bottom, Right, Top);
    REFLECTED(SafeAreaAdjusterAddon);
};
