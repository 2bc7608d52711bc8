/*
 * Takes the insets that the device keeps free at the screen's edges and adds them to its component
 * as a layout offset, content padding or extra size. Waking hands the safe area to
 * DisplayChangeMonitor and, where the device has one, runs the four sides through Adjust, which
 * reads each inset back from that monitor and multiplies it by the side's factor. The changes add
 * to what is there, so a second UpdateLayout on the same component widens the same gaps again.
 */
#include "ui/screen/SafeAreaAdjusterAddon.h"

#include "engine/device/SafeArea.h"
#include "ui/components/NGroup.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/lists/NScrollableList.h"
#include "ui/screen/DisplayChangeMonitor.h"

const NLogger SafeAreaAdjusterAddon::Logger("SafeAreaAdjustAddon");

DESCRIBE(SafeAreaAdjusterAddon) {
    type.Base<Addon>()
        PRIVATE_FIELDS(SafeAreaAdjusterAddon, leftAdjustmentType, leftOffsetMultiplier, rightAdjustmentType,
                       rightOffsetMultiplier, topAdjustmentType, topOffsetMultiplier, bottomAdjustmentType,
                       bottomOffsetMultiplier);
}

void SafeAreaAdjusterAddon::HandleWake() {
    // Has to come first: DeviceHasSafeArea and the getters in CalculateValue ask the monitor,
    // which is told the area here.
    DisplayChangeMonitor::SetScreenSafeArea(Kavrin::Util::EngineLib::SafeArea::Area());
    if (DisplayChangeMonitor::DeviceHasSafeArea())
        UpdateLayout();
}

void SafeAreaAdjusterAddon::UpdateLayout() {
    NComponent& component = *MyComponent();
    Adjust(leftAdjustmentType, component, AdjustmentSide::Left);
    Adjust(rightAdjustmentType, component, AdjustmentSide::Right);
    Adjust(topAdjustmentType, component, AdjustmentSide::Top);
    Adjust(bottomAdjustmentType, component, AdjustmentSide::Bottom);
}

float SafeAreaAdjusterAddon::CalculateValue(AdjustmentSide side) const {
    switch (side) {
    // An inset of 44 with a multiplier of 0.5 gives 22; with a multiplier of 0 nothing is added.
    case AdjustmentSide::Left: return DisplayChangeMonitor::SafeAreaLeft() * leftOffsetMultiplier;
    case AdjustmentSide::Bottom: return DisplayChangeMonitor::SafeAreaBottom() * bottomOffsetMultiplier;
    case AdjustmentSide::Right: return DisplayChangeMonitor::SafeAreaRight() * rightOffsetMultiplier;
    case AdjustmentSide::Top: return DisplayChangeMonitor::SafeAreaTop() * topOffsetMultiplier;
    }
    return 0;
}

void SafeAreaAdjusterAddon::Adjust(AdjustmentType type, NComponent& component, AdjustmentSide side) {
    const float value = CalculateValue(side);
    switch (type) {
    case AdjustmentType::None: break;
    case AdjustmentType::LayoutOffset: SetLayoutOffset(component, side, value); break;
    case AdjustmentType::ContentPadding:
        // Only groups have content padding. Any other component is reported and gets no padding.
        if (auto* group = dynamic_cast<NGroup*>(&component))
            SetContentPadding(*group, side, value);
        else
            Logger.FatalError("Trying to set content padding to NComponent.", &component);
        break;
    case AdjustmentType::Expand: Expand(component, side, value); break;
    }
}

void SafeAreaAdjusterAddon::SetLayoutOffset(NComponent& component, AdjustmentSide side, float value) {
    const Ref<NLayoutSettings> settings = component.LayoutSettings();
    if (!settings)
        return;
    // A reference, so that the sum below lands in the settings themselves. Top is what remains
    // after the other three sides.
    NLayoutSize& offset = side == AdjustmentSide::Left     ? settings->LeftOffset
                          : side == AdjustmentSide::Bottom ? settings->BottomOffset
                          : side == AdjustmentSide::Right  ? settings->RightOffset
                                                           : settings->TopOffset;
    offset.SetAbsolute(offset.Value() + value);
}

void SafeAreaAdjusterAddon::SetContentPadding(NGroup& group, AdjustmentSide side, float value) {
    // What a list shows at its ends comes clear of the edge, too.
    if (auto* list = dynamic_cast<NScrollableList*>(&group)) {
        // Only the two ends along the list's direction get an offset: top and bottom of a vertical
        // list, left and right of a level one. It is set, not added, while the padding below is
        // added for lists as well.
        if (side == (list->IsVertical() ? AdjustmentSide::Top : AdjustmentSide::Left))
            list->SetLeadingContentOffset(value);
        else if (side == (list->IsVertical() ? AdjustmentSide::Bottom : AdjustmentSide::Right))
            list->SetTailingContentOffset(value);
    }
    switch (side) {
    case AdjustmentSide::Left: group.SetContentPaddingLeft(group.ContentPaddingLeft() + value); break;
    case AdjustmentSide::Bottom: group.SetContentPaddingBottom(group.ContentPaddingBottom() + value); break;
    case AdjustmentSide::Right: group.SetContentPaddingRight(group.ContentPaddingRight() + value); break;
    case AdjustmentSide::Top: group.SetContentPaddingTop(group.ContentPaddingTop() + value); break;
    }
}

void SafeAreaAdjusterAddon::Expand(NComponent& component, AdjustmentSide side, float value) {
    // Left and right both add to the width: insets of 44 and 34 make the component 78 wider. Its
    // position isn't touched here.
    if (side == AdjustmentSide::Left || side == AdjustmentSide::Right)
        component.SetWidth(component.Width() + value);
    else
        component.SetHeight(component.Height() + value);
}
