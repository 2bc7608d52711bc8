#include "match/effects/KeepInView.h"

#include "platform/render/Camera.h"
#include "platform/render/Screen.h"
#include "platform/scene/SceneObject.h"

namespace {

constexpr float Margin = 0.03f; // of the screen's width

} // namespace

DESCRIBE(KeepInView) { type.Base<Component>(); }

void KeepInView::HandleWake() { home = GetTransform().Position(); }

void KeepInView::HandleLateUpdate() {
    const Ref<Camera> camera = Camera::Main();
    if (!camera)
        return;
    GetTransform().SetPosition(home);
    const float halfWidth = GetComponent<Renderer>()->GetBounds().extents.x;
    const auto onScreen = [&](float side) {
        return camera->WorldToScreenPoint(home + Vector3{side * halfWidth, 0, 0}).x / float(Screen::Width());
    };
    const float left = onScreen(-1);
    const float right = onScreen(1);
    if (right - left < 0.01f)
        return;
    // Where both sides are cut off it stays in the middle.
    const float missing = std::max(Margin - left, 0.0f) - std::max(right - (1 - Margin), 0.0f);
    GetTransform().SetPosition(home + Vector3{missing / (right - left) * 2 * halfWidth, 0, 0});
}
