/*
 * Keeps a physics body and its scene object in step. Enabling adds a body to the PhysicsWorld;
 * setters hand it fresh settings or a new pose, and without a body they only store the value for
 * the next enabling. FollowObject carries the object's movement to the body, and MoveObject
 * carries a free body's movement back. Both compare with version, pose and scale, the state last
 * agreed on, to notice what the game changed.
 */
#include "platform/physics/Collider.h"

#include "platform/physics/PhysicsWorld.h"
#include "platform/physics/RigidBody.h"
#include "platform/render/Mesh.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Transform.h"

#include <algorithm>
#include <cmath>

namespace {

Vector3 Absolute(const Vector3& v) { return {std::abs(v.x), std::abs(v.y), std::abs(v.z)}; }

} // namespace

void Collider::SetTrigger(bool value) {
    isTrigger = value;
    ShapeChanged();
}

void Collider::SetMaterial(const PhysicsMaterial& value) {
    material = value;
    ShapeChanged();
}

void Collider::SetCenter(const Vector3& value) {
    center = value;
    // The pose is remembered too, so that FollowObject doesn't take the shift for a movement of
    // the object. Even a driven body is put there at once.
    if (body)
        body->Place(pose = PoseOfObject());
}

void Collider::ShapeChanged() {
    if (body)
        body->Change(Settings());
}

void Collider::HandleEnable() {
    const Transform& transform = GetTransform();
    version = transform.Version();
    // Settings builds the shape from it, so it has to be read first.
    scale = transform.WorldScale();
    pose = PoseOfObject();
    body = PhysicsWorld::Add(*this, Settings(), pose);
}

void Collider::HandleDisable() {
    PhysicsWorld::Remove(*this);
    body.reset();
}

// Also remembers the motion, by which FollowObject and MoveObject choose what to do. A RigidBody
// that is switched off counts as none.
BodySettings Collider::Settings() {
    BodySettings settings{.shape = ShapeAtScale(scale),
                          .isTrigger = isTrigger,
                          .bounce = material.bounce,
                          .friction = material.friction};
    const Ref<RigidBody> rigidBody = GetComponent<RigidBody>();
    if (rigidBody && rigidBody->IsEnabledAndActive()) {
        settings.motion = rigidBody->IsKinematic() ? BodyMotion::Driven : BodyMotion::Free;
        settings.mass = rigidBody->Mass();
        settings.drag = rigidBody->Drag();
        settings.angularDrag = rigidBody->AngularDrag();
    }
    motion = settings.motion;
    return settings;
}

BodyPose Collider::PoseOfObject() const {
    const Transform& transform = GetTransform();
    return {transform.TransformPoint(center), transform.Rotation()};
}

// Needs a body, so it may only be called while the collider is switched on.
void Collider::FollowObject() {
    const Transform& transform = GetTransform();
    if (transform.Version() == version)
        return;
    version = transform.Version();
    if (const Vector3 now = transform.WorldScale(); !(now == scale)) {
        scale = now;
        ShapeChanged();
    }
    const BodyPose now = PoseOfObject();
    if (now.position == pose.position && now.rotation == pose.rotation)
        return;
    pose = now;
    if (motion == BodyMotion::Driven)
        body->MoveTo(pose);
    else
        body->Place(pose);
}

void Collider::MoveObject(float partOfStep) {
    // Comes first, so that a place the game has just set reaches the body instead of being
    // overwritten by it.
    FollowObject();
    if (motion != BodyMotion::Free)
        return;
    pose = body->PoseWithinStep(partOfStep);
    Transform& transform = GetTransform();
    transform.SetRotation(pose.rotation);
    // Undoes PoseOfObject. With a scale of 2, a center of (0, 1, 0) and an unturned body at (0, 5,
    // 0), the object goes to (0, 3, 0).
    transform.SetPosition(pose.position - pose.rotation * Scale(center, scale));
    // Without this the next FollowObject would look at this movement as the game's, and could
    // place the body back within the step.
    version = transform.Version();
}

DESCRIBE(Collider) {
    type.Base<Component>()
        PRIVATE_FIELDS(Collider, isTrigger, material, center);
}

void SphereCollider::SetRadius(float value) {
    radius = value;
    ShapeChanged();
}

PhysicsShape SphereCollider::ShapeAtScale(const Vector3& scale) const {
    const Vector3 size = Absolute(scale);
    // A sphere can't be stretched, so the largest scale counts: a radius of 0.5 at (1, -3, 2)
    // becomes 1.5.
    return SphereShape{radius * std::max({size.x, size.y, size.z})};
}

DESCRIBE(SphereCollider) { type.Base<Collider>().PrivateField("radius", &SphereCollider::radius); }

void BoxCollider::SetSize(const Vector3& value) {
    size = value;
    ShapeChanged();
}

PhysicsShape BoxCollider::ShapeAtScale(const Vector3& scale) const { return BoxShape{Scale(size, Absolute(scale))}; }

DESCRIBE(BoxCollider) { type.Base<Collider>().PrivateField("size", &BoxCollider::size); }

void CapsuleCollider::SetRadius(float value) {
    radius = value;
    ShapeChanged();
}

void CapsuleCollider::SetHeight(float value) {
    height = value;
    ShapeChanged();
}

void CapsuleCollider::SetAxis(CapsuleAxis value) {
    axis = value;
    ShapeChanged();
}

PhysicsShape CapsuleCollider::ShapeAtScale(const Vector3& scale) const {
    const Vector3 size = Absolute(scale);
    const int along = int(axis);
    // The two other axes, found by wrapping round: for Y, which is 1, they are 2 and 0. At a scale
    // of (1, 3, 2) the default capsule gets a radius of 1 and a height of 6.
    const float across = std::max(size[(along + 1) % 3], size[(along + 2) % 3]);
    return CapsuleShape{radius * across, height * size[along], along};
}

DESCRIBE(CapsuleCollider) {
    type.Base<Collider>()
        PRIVATE_FIELDS(CapsuleCollider, radius, height, axis);
}

void MeshCollider::SetMesh(Ref<Mesh> value) {
    mesh = std::move(value);
    ShapeChanged();
}

PhysicsShape MeshCollider::ShapeAtScale(const Vector3& scale) const {
    if (!mesh)
        return MeshShape{};
    MeshShape shape{mesh->Positions(), mesh->Indices()};
    // The sign is kept, unlike in the other shapes: a negative scale mirrors the corners.
    for (Vector3& corner : shape.corners)
        corner = Scale(corner, scale);
    return shape;
}

DESCRIBE(MeshCollider) { type.Base<Collider>().PrivateField("mesh", &MeshCollider::mesh); }
