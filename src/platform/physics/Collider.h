#pragma once

#include "platform/base/Reflect.h"
#include "platform/physics/PhysicsSimulation.h"
#include "platform/scene/Component.h"

// Where two bodies touch, their bounces are multiplied, and their frictions.
struct PhysicsMaterial {
    float bounce = 0;
    float friction = 0.6f;

    REFLECT(PhysicsMaterial, bounce, friction);
};

// What can be touched of a scene object. On its own it stands where the object is put; a RigidBody beside it makes it
// fly or push. It can be switched, resized and moved while the game runs, and grows with its object's scale.
class Collider : public Component {
public:
    // Triggers tell who enters, and stop nobody.
    bool IsTrigger() const { return isTrigger; }
    void SetTrigger(bool value);
    const PhysicsMaterial& Material() const { return material; }
    void SetMaterial(const PhysicsMaterial& value);
    // From the object's own place.
    const Vector3& Center() const { return center; }
    void SetCenter(const Vector3& value);

protected:
    virtual PhysicsShape ShapeAtScale(const Vector3& scale) const = 0;
    // After anything that the shape is made of has changed.
    void ShapeChanged();

    void HandleEnable() override;
    void HandleDisable() override;

private:
    friend class PhysicsWorld;
    friend class RigidBody;

    BodySettings Settings();
    BodyPose PoseOfObject() const;
    // The body goes where its object was put since the last call: at once, or during the next step when it is driven.
    void FollowObject();
    // Puts the object where its free body is, between the beginning of the last step, 0, and its end, 1.
    void MoveObject(float partOfStep);

    bool isTrigger = false;
    PhysicsMaterial material;
    Vector3 center;

    std::unique_ptr<PhysicsBody> body; // while it is switched on
    BodyMotion motion = BodyMotion::Fixed;
    // The object's place as the body knows it.
    unsigned version = 0;
    BodyPose pose;
    Vector3 scale{1, 1, 1};

    REFLECTED(Collider);
};

class SphereCollider final : public Collider {
public:
    float Radius() const { return radius; }
    void SetRadius(float value);

protected:
    PhysicsShape ShapeAtScale(const Vector3& scale) const override;

private:
    float radius = 0.5f;

    REFLECTED(SphereCollider);
};

class BoxCollider final : public Collider {
public:
    const Vector3& Size() const { return size; }
    void SetSize(const Vector3& value);

protected:
    PhysicsShape ShapeAtScale(const Vector3& scale) const override;

private:
    Vector3 size{1, 1, 1};

    REFLECTED(BoxCollider);
};

enum class CapsuleAxis { X, Y, Z };
REFLECT_ENUM(CapsuleAxis, X, Y, Z);

// A tube with round ends. The height counts them in.
class CapsuleCollider final : public Collider {
public:
    float Radius() const { return radius; }
    void SetRadius(float value);
    float Height() const { return height; }
    void SetHeight(float value);
    CapsuleAxis Axis() const { return axis; }
    void SetAxis(CapsuleAxis value);

protected:
    PhysicsShape ShapeAtScale(const Vector3& scale) const override;

private:
    float radius = 0.5f;
    float height = 2;
    CapsuleAxis axis = CapsuleAxis::Y;

    REFLECTED(CapsuleCollider);
};

class Mesh;

// The triangles of a mesh; round a free body, the hull of its corners.
class MeshCollider final : public Collider {
public:
    const Ref<Mesh>& GetMesh() const { return mesh; }
    void SetMesh(Ref<Mesh> value);

protected:
    PhysicsShape ShapeAtScale(const Vector3& scale) const override;

private:
    Ref<Mesh> mesh;

    REFLECTED(MeshCollider);
};
