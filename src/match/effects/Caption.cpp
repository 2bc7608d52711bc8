#include "match/effects/Caption.h"

#include "platform/math/AnimationCurve.h"
#include "platform/render/Camera.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"

DESCRIBE(Caption) {
    type.Base<Component>()
        PRIVATE_FIELDS(Caption, width, margin, top);
}

void Caption::HandleWake() { home = GetTransform().Position(); }

void Caption::HandleEnable() {
    shownFor = 0;
    HandleLateUpdate();
}

void Caption::HandleLateUpdate() {
    static const AnimationCurve Spring({{0, 0.6f, 0, 6}, {0.13f, 1.15f}, {0.25f, 1}});
    const Ref<Camera> camera = Camera::Main();
    if (!camera)
        return;
    const Vector3 seen = camera->WorldToViewportPoint(home);
    if (seen.z <= camera->NearClipPlane())
        return;
    const float pictureWidth =
        Distance(camera->ViewportToWorldPoint({0, 0, seen.z}), camera->ViewportToWorldPoint({1, 0, seen.z}));

    Transform& transform = GetTransform();
    transform.SetRotation(Quaternion::Identity);
    transform.SetLocalScale(Vector3::One);
    const Vector3 extents = GetComponent<Renderer>()->GetBounds().extents;
    transform.SetLocalScale(Vector3::One * (width * pictureWidth / (2 * extents.x) * Spring.Evaluate(shownFor)));
    transform.SetRotation(camera->GetTransform().Rotation());
    const float side = margin + width / 2;
    transform.SetPosition(camera->ViewportToWorldPoint({Clamp(seen.x, side, 1 - side), std::min(seen.y, top), seen.z}));
    shownFor += Time::Delta();
}
