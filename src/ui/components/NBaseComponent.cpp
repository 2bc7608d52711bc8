#include "ui/components/NBaseComponent.h"

#include "core/math/MathUtil.h"
#include "platform/render/Screen.h"
#include "ui/components/NComponent.h"

DESCRIBE(NBaseComponent) {
    type.Base<BehaviourProxyEventDispatcher>()
        PRIVATE_FIELDS(NBaseComponent, width, height);
}

namespace MathUtil = Kavrin::Util::BaseLib::MathUtil;

void NBaseComponent::SetWidth(float value) {
    if (!ignoreApproximatelyChecks && MathUtil::Approximately(value, Width()))
        return;
    Resize(value, Height());
    WidthChanged();
}

void NBaseComponent::SetHeight(float value) {
    if (!ignoreApproximatelyChecks && MathUtil::Approximately(value, Height()))
        return;
    Resize(Width(), value);
    HeightChanged();
}

void NBaseComponent::Resize(float newWidth, float newHeight) {
    const bool hasSameWidth = MathUtil::Approximately(Width(), newWidth);
    const bool hasSameHeight = MathUtil::Approximately(Height(), newHeight);
    if (hasSameWidth && hasSameHeight && !ignoreApproximatelyChecks)
        return;
    if (!hasSameWidth)
        width.SetActualValue(newWidth);
    if (!hasSameHeight)
        height.SetActualValue(newHeight);
    SizeChanged();

    // An action may add others, or remove some: each is called as a copy.
    const auto tell = [](const auto& actions, auto... length) {
        for (std::size_t i = 0; i < actions.size(); ++i) {
            const auto action = actions[i];
            action(length...);
        }
    };
    if (!hasSameWidth)
        tell(resizeWidthActions, newWidth);
    if (!hasSameHeight)
        tell(resizeHeightActions, newHeight);
    if (!hasSameWidth || !hasSameHeight)
        tell(resizeActions);
}

void NBaseComponent::ResizeThatIgnoresApproximatelyChecks(float newWidth, float newHeight) {
    const IgnoringApproximatelyChecks ignoring;
    Resize(newWidth, newHeight);
}

namespace {

void RemoveFirst(std::vector<NBaseComponent::FloatAction>& actions, const NBaseComponent::FloatAction& action) {
    const auto found = std::find(actions.begin(), actions.end(), action);
    if (found != actions.end())
        actions.erase(found);
}

} // namespace

void NBaseComponent::RemoveResizeWidthAction(const FloatAction& action) {
    RemoveFirst(resizeWidthActions, action);
}

void NBaseComponent::RemoveResizeHeightAction(const FloatAction& action) {
    RemoveFirst(resizeHeightActions, action);
}

// The screen is 2 high in the world, with the origin in its centre.

Vector3 NBaseComponent::WorldToScreen(const Vector3& point) {
    const float scale = float(Screen::Height()) / 2;
    return {point.x * scale + float(Screen::Width()) / 2, (1 - point.y) * scale, point.z * scale};
}

Vector3 NBaseComponent::ScreenToWorld(const Vector3& point) {
    const float scale = 2 / float(Screen::Height());
    return {(point.x - float(Screen::Width()) / 2) * scale, 1 - point.y * scale, point.z * scale};
}

Rect NBaseComponent::ScreenRectangle() const {
    const Vector3 topLeft = WorldToScreen(GetTransform().Position());
    // Components know how much their layout has scaled their object.
    const Vector3 bottomRight = WorldToScreen(static_cast<const NComponent&>(*this).PivotPosition(1, 1));
    return Rect::FromEdges(topLeft.x, topLeft.y, bottomRight.x, bottomRight.y);
}

bool NBaseComponent::Overlaps(const NBaseComponent& other) const {
    return ScreenRectangle().Overlaps(other.ScreenRectangle());
}

Ptr<Kavrin::Util::EventManagement::EventDispatcher> NBaseComponent::CreateEventDispatcher() {
    return EventDispatcherInstatiator ? EventDispatcherInstatiator(*this) : EventSource::CreateEventDispatcher();
}
