#include "platform/physics/RigidBody.h"

#include "platform/scene/SceneObject.h"

Vector3 RigidBody::Velocity() const {
    const PhysicsBody* body = Body();
    return body ? body->Velocity() : Vector3::Zero;
}

void RigidBody::SetVelocity(const Vector3& value) {
    if (PhysicsBody* body = Body())
        body->SetVelocity(value);
}

Vector3 RigidBody::AngularVelocity() const {
    const PhysicsBody* body = Body();
    return body ? body->AngularVelocity() : Vector3::Zero;
}

void RigidBody::SetAngularVelocity(const Vector3& value) {
    if (PhysicsBody* body = Body())
        body->SetAngularVelocity(value);
}

void RigidBody::AddImpulse(const Vector3& value) {
    if (PhysicsBody* body = Body())
        body->AddImpulse(value);
}

void RigidBody::SetMass(float value) {
    mass = value;
    SettingsChanged();
}

void RigidBody::SetDrag(float value) {
    drag = value;
    SettingsChanged();
}

void RigidBody::SetAngularDrag(float value) {
    angularDrag = value;
    SettingsChanged();
}

void RigidBody::SetKinematic(bool value) {
    isKinematic = value;
    SettingsChanged();
}

void RigidBody::HandleEnable() { SettingsChanged(); }

void RigidBody::HandleDisable() { SettingsChanged(); }

PhysicsBody* RigidBody::Body() const {
    if (!collider)
        collider = GetComponent<Collider>();
    if (!collider || !collider->body)
        return nullptr;
    collider->FollowObject();
    return collider->body.get();
}

void RigidBody::SettingsChanged() {
    if (Body())
        collider->ShapeChanged();
}

DESCRIBE(RigidBody) {
    type.Base<Component>()
        PRIVATE_FIELDS(RigidBody, mass, drag, angularDrag, isKinematic);
}
