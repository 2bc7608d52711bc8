#include "match/stadium/Billboard.h"

#include "platform/render/Renderer.h"
#include "platform/scene/SceneObject.h"

DESCRIBE(Billboard) {
    type.Base<Component>()
        PRIVATE_FIELDS(Billboard, useLockAxis, lockAxis, allowRotation);
}

void Billboard::HandleStart() { useUpdate = !GetComponent<Renderer>(); }

void Billboard::HandleUpdate() {
    if (useUpdate)
        if (const Ref<Camera> camera = Camera::Main())
            TurnTo(*camera);
}

void Billboard::HandleWillBeDrawn() {
    if (!useUpdate)
        TurnTo(*Camera::Current());
}

void Billboard::TurnTo(const Camera& camera) {
    Transform& transform = GetTransform();
    const Vector3 toCamera = camera.GetTransform().Position() - transform.Position();
    if (allowRotation) {
        const Vector3 right = transform.Right();
        const Vector3 up = Cross(toCamera, right);
        transform.SetRotation(Quaternion::LookRotation(Cross(right, up), up));
    } else if (useLockAxis) {
        const Vector3 side = Cross(Normalized(toCamera), lockAxis);
        if (side != Vector3::Zero)
            transform.SetRotation(Quaternion::LookRotation(Cross(lockAxis, side), lockAxis));
    } else {
        transform.LookAt(camera.GetTransform().Position());
    }
}
