/*
 * Turns a child's offsets into position and size, one axis at a time. The callers pass in the room
 * and a default, which is handed back where no offset says otherwise. Place and Stretch hold the
 * rules for both axes, so a change there affects X and Y, or width and height, alike.
 */
#include "ui/layout/NLayoutSettings.h"

#include "engine/extensions/TransformExtensions.h"
#include "platform/base/Log.h"

namespace TransformExtensions = Kavrin::Util::EngineLib::TransformExtensions;

DESCRIBE(NLayoutSettings) {
    type.Base<BehaviourProxy>()
        FIELDS(NLayoutSettings, TopOffset, BottomOffset, LeftOffset, RightOffset, CenterHorizontalOffset,
               CenterVerticalOffset, AspectRatio)
        .PrivateField("shouldLayoutLikeBackground", &NLayoutSettings::shouldLayoutLikeBackground);
}

DESCRIBE(NRelativeSettings) {
    type.Base<NLayoutSettings>()
        FIELDS(NRelativeSettings, Width, Height);
}

// Layouts read the first ones.
void NLayoutSettings::HandleWake() {
    // A second settings component on the same object is reported but stays in place; its values
    // have no effect on layouts that read the first.
    if (const Ref<NLayoutSettings> first = GetComponent<NLayoutSettings>(); first != this)
        EngineLog::Error(TransformExtensions::GetRelativePath(&GetTransform(), nullptr) + ": its " +
                             RuntimeTypeOf(*this).SimpleName() + " don't count beside its " +
                             RuntimeTypeOf(*first).SimpleName(),
                         this);
}

// The two axes follow the same rules.
static float Place(const NLayoutSize& center, const NLayoutSize& start, const NLayoutSize& end, float space,
                   float defaultPosition, float size) {
    // The order is the precedence: center, then start, then end. A center offset moves away from
    // the middle: size 30 in 100 with an offset of 10 gives 45.
    if (center.IsInitialized())
        return (space - size) * 0.5f + NLayoutSize::CalculateValue(center, space);
    if (start.IsInitialized())
        return NLayoutSize::CalculateValue(start, space);
    // The size is needed to get from the far edge back to the start: 100 - 10 - 30 = 60.
    if (end.IsInitialized())
        return space - NLayoutSize::CalculateValue(end, space) - size;
    return defaultPosition;
}

static float Stretch(const NLayoutSize& start, const NLayoutSize& end, float space, float defaultSize) {
    // One edge alone just moves the child. Both together set its size: 100 with offsets of 10 and
    // 20 leaves 70, whatever the default was.
    if (!start.IsInitialized() || !end.IsInitialized())
        return defaultSize;
    return space - NLayoutSize::CalculateValue(start, space) - NLayoutSize::CalculateValue(end, space);
}

float NLayoutSettings::CalculateX(float availableSpace, float defaultPosition, float defaultSize) const {
    return Place(CenterHorizontalOffset, LeftOffset, RightOffset, availableSpace, defaultPosition, defaultSize);
}

float NLayoutSettings::CalculateY(float availableSpace, float defaultPosition, float defaultSize) const {
    return Place(CenterVerticalOffset, TopOffset, BottomOffset, availableSpace, defaultPosition, defaultSize);
}

float NLayoutSettings::CalculateWidth(float availableWidth, float defaultWidth) const {
    return Stretch(LeftOffset, RightOffset, availableWidth, defaultWidth);
}

float NLayoutSettings::CalculateHeight(float availableHeight, float defaultHeight) const {
    return Stretch(TopOffset, BottomOffset, availableHeight, defaultHeight);
}

// Each offset moves on to the next edge: right to top, bottom to right, left to bottom, top to
// left. Center offsets and the aspect ratio stay as they are.
void NLayoutSettings::RotateCounterClockwise() {
    // Kept aside because the next line overwrites it before the left edge can take it.
    const NLayoutSize top = TopOffset;
    TopOffset = RightOffset;
    RightOffset = BottomOffset;
    BottomOffset = LeftOffset;
    LeftOffset = top;
}

// The exact reverse of RotateCounterClockwise, so one call of each restores the four edges.
void NLayoutSettings::RotateClockwise() {
    const NLayoutSize top = TopOffset;
    TopOffset = LeftOffset;
    LeftOffset = BottomOffset;
    BottomOffset = RightOffset;
    RightOffset = top;
}
