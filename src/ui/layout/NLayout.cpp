/*
 * Carries the steps that the layouts share. Resize takes the group's size, divides it by the
 * scale, subtracts the padding and hands the rest to SizeChanged of the concrete layout; children
 * that act as background follow in a pass of their own. The static helpers turn a default box and
 * a child's offsets into its bounds, relative to the room they are given.
 */
#include "ui/layout/NLayout.h"

#include "platform/base/Log.h"
#include "ui/components/NGroup.h"
#include "ui/layout/NLayoutSettings.h"

DESCRIBE(NLayout) {
    type.Base<BehaviourProxy>().PrivateField("layoutScale", &NLayout::layoutScale);
}

// Looked up on first use and then kept. While there is none, each call looks again.
const Ref<NGroup>& NLayout::Group() const {
    if (!group)
        group = GetComponent<NGroup>();
    return group;
}

// Needs a group; callers that may lack one check Group() first, as Resize does.
NTransform& NLayout::GetNTransform() const {
    return Group()->GetNTransform();
}

// A file brings the scale, but not what it does to the object.
void NLayout::HandleWake() {
    BehaviourProxy::HandleWake();
    if (layoutScale != 1)
        GetTransform().SetLocalScale(Vector3::One * layoutScale);
}

void NLayout::SetLayoutScale(float value) {
    // Written as a negation so that NaN is turned away too, along with 0 and negative values.
    if (value == layoutScale || !(value > 0))
        return;
    if (LayoutType() == LayoutTypes::NoLayout)
        return EngineLog::Error("A group without a layout has no scale: all of them share this one", this);
    layoutScale = value;
    // With a group, reacting to the new scale is left to it; without one, the object is scaled
    // right here.
    if (Group())
        Group()->OnLayoutScaleChanged();
    else
        GetTransform().SetLocalScale(Vector3::One * value);
}

// A group 400 wide at scale 2 offers its children 200, which the scaled object shows as 400 again.
float NLayout::Width() const { return Group()->Width() / layoutScale; }
float NLayout::Height() const { return Group()->Height() / layoutScale; }

float NLayout::ContentWidth() const {
    return Width() - Group()->ContentPaddingLeft() - Group()->ContentPaddingRight();
}

float NLayout::ContentHeight() const {
    return Height() - Group()->ContentPaddingTop() - Group()->ContentPaddingBottom();
}

void NLayout::Resize() {
    if (!Group())
        return;
    SizeChanged(Group()->ContentPaddingLeft(), Group()->ContentPaddingTop(), ContentWidth(), ContentHeight());
    ResizeAllComponentThatShouldBehaveLikeBackground();
}

// Uses the whole size from the corner, without padding, unlike SizeChanged.
void NLayout::ResizeAllComponentThatShouldBehaveLikeBackground() {
    for (NComponent* child : GetNTransform()) {
        // The null check has to come first, since the next call takes a reference.
        if (!child || !ShouldLayoutLikeBackground(*child))
            continue;
        const Rect bounds = ApplyOffsets(Width(), Height(), *child, &FillAvailableSpace);
        child->MoveTo(bounds.x, bounds.y);
        child->Resize(bounds.width, bounds.height);
    }
}

bool NLayout::ShouldLayoutComponent(const NComponent* component) {
    // Background children are left out here because the other pass places them; otherwise both
    // would move the same child.
    return component && component->IncludeInLayout() && !ShouldLayoutLikeBackground(*component);
}

bool NLayout::ShouldLayoutLikeBackground(const NComponent& component) {
    const NLayoutSettings* settings = component.LayoutSettings().Get();
    return settings && settings->ShouldLayoutLikeBackground();
}

// Ignores the child, but needs the parameter to fit DefaultBoundsCalculator.
Rect NLayout::FillAvailableSpace(float availableWidth, float availableHeight, const NComponent&) {
    return {0, 0, availableWidth, availableHeight};
}

Rect NLayout::CenterWhileKeepingSize(float availableWidth, float availableHeight, const NComponent& component) {
    const float width = component.Width();
    const float height = component.Height();
    // A child larger than the room sticks out evenly: 120 in 100 starts at -10.
    return {(availableWidth - width) * 0.5f, (availableHeight - height) * 0.5f, width, height};
}

Rect NLayout::ApplyOffsets(float availableWidth, float availableHeight, const NComponent& component,
                           DefaultBoundsCalculator defaultBounds) {
    return ApplyOffsets(availableWidth, availableHeight, defaultBounds(availableWidth, availableHeight, component),
                        component.LayoutSettings().Get());
}

Rect NLayout::ApplyOffsets(float availableWidth, float availableHeight, const Rect& bounds,
                           const NLayoutSettings* settings) {
    if (!settings || !settings->AnyOffsetSet())
        return bounds;
    // The position is given the default size, not the stretched one. With both edges set and no
    // center offset that makes no difference, as the start alone then decides it.
    return {settings->CalculateX(availableWidth, bounds.x, bounds.width),
            settings->CalculateY(availableHeight, bounds.y, bounds.height),
            settings->CalculateWidth(availableWidth, bounds.width),
            settings->CalculateHeight(availableHeight, bounds.height)};
}
