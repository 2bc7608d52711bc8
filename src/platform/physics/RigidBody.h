#pragma once

#include "platform/base/Reflect.h"
#include "platform/physics/Collider.h"

// Makes the collider of its object fly, fall and bounce; or, kinematic, follow its object and push what is in the way.
//
// Where the game puts the object, there the body is: a jump, which touches nothing on the way and forgets the impulses
// given before. While physics move the object, its place is the one between two steps that belongs to the frame.
class RigidBody final : public Component {
public:
    Vector3 Velocity() const;
    void SetVelocity(const Vector3& value);
    // Radians per second, at most PhysicsBody::MaxAngularVelocity.
    Vector3 AngularVelocity() const;
    void SetAngularVelocity(const Vector3& value);
    // A change of momentum. It acts from the next step on; until then the velocity reads as before.
    void AddImpulse(const Vector3& value);

    float Mass() const { return mass; }
    void SetMass(float value);
    // The share of its speed that it loses in a second, for small ones.
    float Drag() const { return drag; }
    void SetDrag(float value);
    float AngularDrag() const { return angularDrag; }
    void SetAngularDrag(float value);
    bool IsKinematic() const { return isKinematic; }
    void SetKinematic(bool value);

protected:
    void HandleEnable() override;
    void HandleDisable() override;

private:
    // With the place that its object was given; nullptr without a collider, or while that is switched off.
    PhysicsBody* Body() const;
    void SettingsChanged();

    float mass = 1;
    float drag = 0;
    float angularDrag = 0;
    bool isKinematic = false;
    mutable Ref<Collider> collider;

    REFLECTED(RigidBody);
};
