#pragma once

#include "platform/math/Matrix4x4.h"
#include "platform/math/Quaternion.h"
#include "platform/math/Vector3.h"
#include "platform/scene/Component.h"

#include <string_view>
#include <vector>

// Where a scene object stands, and its place in the tree. Every scene object has one. Left-handed, y up, metres.
class Transform final : public Component {
public:
    const Vector3& LocalPosition() const { return localPosition; }
    const Quaternion& LocalRotation() const { return localRotation; }
    const Vector3& LocalScale() const { return localScale; }
    void SetLocalPosition(const Vector3& value);
    void SetLocalRotation(const Quaternion& value);
    void SetLocalScale(const Vector3& value);
    Vector3 LocalEulerAngles() const;
    void SetLocalEulerAngles(const Vector3& degrees);

    Vector3 Position() const;
    Quaternion Rotation() const;
    Vector3 WorldScale() const;
    Vector3 EulerAngles() const;
    void SetPosition(const Vector3& value);
    void SetRotation(const Quaternion& value);
    void SetEulerAngles(const Vector3& degrees);

    Vector3 Right() const;
    Vector3 Up() const;
    Vector3 Forward() const;

    // Kept until something changes here or above.
    const Matrix4x4& LocalToWorld() const;
    Matrix4x4 WorldToLocal() const;
    Vector3 TransformPoint(const Vector3& local) const;
    Vector3 TransformDirection(const Vector3& local) const; // turned only
    Vector3 TransformVector(const Vector3& local) const;    // turned and scaled
    Vector3 InverseTransformPoint(const Vector3& world) const;
    Vector3 InverseTransformDirection(const Vector3& world) const;
    Vector3 InverseTransformVector(const Vector3& world) const;

    void Translate(const Vector3& worldOffset);
    // About an axis of its own.
    void Rotate(const Vector3& axis, float degrees);
    void RotateAround(const Vector3& point, const Vector3& axis, float degrees);
    void LookAt(const Vector3& target, const Vector3& up = {0, 1, 0});

    // Keeps the place in the world unless asked otherwise. Nullptr makes it a root of its scene.
    void SetParent(Transform* value, bool keepWorldPlacement = true);
    Transform* Parent() const { return parent; }
    Transform& Root() const;
    int ChildCount() const { return int(children.size()); }
    Transform& Child(int index) const { return *children.at(std::size_t(index)); }
    const std::vector<Transform*>& Children() const { return children; }
    // By name, or by a path of names below this one: "Panel/Title". None when missing.
    Ref<Transform> Find(std::string_view path) const;
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    bool IsChildOf(const Transform& ancestor) const;

    // Another one after each change of the place in the world, for those who keep something of it.
    unsigned Version() const;

    static void DescribeOwnType(TypeBuilder<Transform>& type);

private:
    friend class Destruction;
    friend class SceneManager;
    friend class TreeCopy;

    void MarkChanged();
    // Out of its parent or its scene.
    void Detach();

    Vector3 localPosition{0, 0, 0};
    Quaternion localRotation{0, 0, 0, 1};
    Vector3 localScale{1, 1, 1};
    Transform* parent = nullptr;
    std::vector<Transform*> children;
    // Where this one isn't current, none below is.
    mutable Matrix4x4 localToWorld;
    mutable bool isCurrent = false;
    mutable unsigned version = 0;
};
