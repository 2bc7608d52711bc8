#include "platform/scene/Transform.h"

#include "platform/base/Reflect.h"
#include "platform/scene/SceneManager.h"
#include "platform/scene/SceneObject.h"

#include <algorithm>

DESCRIBE(Transform) {
    type.Base<Component>()
        .Property<&Transform::LocalPosition, &Transform::SetLocalPosition>("LocalPosition")
        .Property<&Transform::LocalRotation, &Transform::SetLocalRotation>("LocalRotation")
        .Property<&Transform::LocalScale, &Transform::SetLocalScale>("LocalScale");
}

namespace {

const TypeRegistration registration = RegistrationOf<Transform>();

// How much a part of the world is scaled, seen from inside another.
float Ratio(float scale, float parentScale) {
    return parentScale == 0 ? 0 : scale / parentScale;
}

} // namespace

void Transform::SetLocalPosition(const Vector3& value) {
    localPosition = value;
    MarkChanged();
}

void Transform::SetLocalRotation(const Quaternion& value) {
    localRotation = value;
    MarkChanged();
}

void Transform::SetLocalScale(const Vector3& value) {
    localScale = value;
    MarkChanged();
}

void Transform::SetLocalEulerAngles(const Vector3& degrees) {
    SetLocalRotation(Quaternion::Euler(degrees));
}

Vector3 Transform::LocalEulerAngles() const {
    return localRotation.EulerAngles();
}

Vector3 Transform::Position() const {
    return LocalToWorld().Position();
}

Quaternion Transform::Rotation() const {
    return parent ? parent->Rotation() * localRotation : localRotation;
}

// What the matrix does along the object's own axes; exact unless a turned object has a parent of uneven scale.
Vector3 Transform::WorldScale() const {
    if (!parent)
        return localScale;
    const Quaternion back = Inverse(Rotation());
    const Matrix4x4& matrix = LocalToWorld();
    return {(back * matrix.TransformDirection(Vector3::Right)).x, (back * matrix.TransformDirection(Vector3::Up)).y,
            (back * matrix.TransformDirection(Vector3::Forward)).z};
}

Vector3 Transform::EulerAngles() const {
    return Rotation().EulerAngles();
}

void Transform::SetPosition(const Vector3& value) {
    SetLocalPosition(parent ? parent->InverseTransformPoint(value) : value);
}

void Transform::SetRotation(const Quaternion& value) {
    SetLocalRotation(parent ? Inverse(parent->Rotation()) * value : value);
}

void Transform::SetEulerAngles(const Vector3& degrees) {
    SetRotation(Quaternion::Euler(degrees));
}

Vector3 Transform::Right() const {
    return Rotation() * Vector3::Right;
}

Vector3 Transform::Up() const {
    return Rotation() * Vector3::Up;
}

Vector3 Transform::Forward() const {
    return Rotation() * Vector3::Forward;
}

const Matrix4x4& Transform::LocalToWorld() const {
    if (!isCurrent) {
        const Matrix4x4 own = Matrix4x4::TRS(localPosition, localRotation, localScale);
        localToWorld = parent ? parent->LocalToWorld() * own : own;
        isCurrent = true;
        ++version;
    }
    return localToWorld;
}

Matrix4x4 Transform::WorldToLocal() const {
    return Inverse(LocalToWorld());
}

Vector3 Transform::TransformPoint(const Vector3& local) const {
    return LocalToWorld().TransformPoint(local);
}

Vector3 Transform::TransformDirection(const Vector3& local) const {
    return Rotation() * local;
}

Vector3 Transform::TransformVector(const Vector3& local) const {
    return LocalToWorld().TransformDirection(local);
}

Vector3 Transform::InverseTransformPoint(const Vector3& world) const {
    return WorldToLocal().TransformPoint(world);
}

Vector3 Transform::InverseTransformDirection(const Vector3& world) const {
    return Inverse(Rotation()) * world;
}

Vector3 Transform::InverseTransformVector(const Vector3& world) const {
    return WorldToLocal().TransformDirection(world);
}

void Transform::Translate(const Vector3& worldOffset) {
    SetPosition(Position() + worldOffset);
}

void Transform::Rotate(const Vector3& axis, float degrees) {
    SetLocalRotation(Normalized(localRotation * Quaternion::AngleAxis(degrees, axis)));
}

void Transform::RotateAround(const Vector3& point, const Vector3& axis, float degrees) {
    const Quaternion turn = Quaternion::AngleAxis(degrees, axis);
    const Quaternion rotation = Normalized(turn * Rotation());
    SetPosition(point + turn * (Position() - point));
    SetRotation(rotation);
}

void Transform::LookAt(const Vector3& target, const Vector3& up) {
    const Vector3 direction = Normalized(target - Position());
    if (SquaredLength(direction) > 0)
        SetRotation(Quaternion::LookRotation(direction, up));
}

void Transform::SetParent(Transform* value, bool keepWorldPlacement) {
    if (value == parent && (value || GetSceneObject().scene))
        return;
    if (value && (value == this || value->IsChildOf(*this)))
        throw ArgumentException(Name() + " can't be put below itself");
    if (GetSceneObject().ending)
        throw InvalidOperationException(Name() + " is being destroyed: it can't be put elsewhere any more");

    if (keepWorldPlacement) {
        const Vector3 parentScale = value ? value->WorldScale() : Vector3::One;
        const Vector3 scale = WorldScale();
        const Vector3 position = value ? value->InverseTransformPoint(Position()) : Position();
        localRotation = value ? Inverse(value->Rotation()) * Rotation() : Rotation();
        localPosition = position;
        localScale = {Ratio(scale.x, parentScale.x), Ratio(scale.y, parentScale.y), Ratio(scale.z, parentScale.z)};
    }

    Scene* const scene = GetSceneObject().GetScene();
    Detach();
    parent = value;
    if (value)
        value->children.push_back(this);
    else if (scene)
        scene->roots.push_back(&GetSceneObject());
    GetSceneObject().scene = value ? nullptr : scene;
    MarkChanged();
    SceneObject* const object = &GetSceneObject();
    SceneObject::RefreshActive({&object, 1});
}

void Transform::Detach() {
    if (parent)
        std::erase(parent->children, this);
    else if (Scene* scene = GetSceneObject().scene)
        std::erase(scene->roots, &GetSceneObject());
    parent = nullptr;
    GetSceneObject().scene = nullptr;
}

Transform& Transform::Root() const {
    const Transform* root = this;
    while (root->parent)
        root = root->parent;
    return const_cast<Transform&>(*root);
}

Ref<Transform> Transform::Find(std::string_view path) const {
    const std::string_view name = path.substr(0, path.find('/'));
    for (Transform* child : children) {
        if (child->Name() != name)
            continue;
        if (name.size() == path.size())
            return Ref<Transform>(child);
        if (const Ref<Transform> found = child->Find(path.substr(name.size() + 1)))
            return found;
    }
    return {};
}

int Transform::SiblingIndex() const {
    if (parent)
        return int(std::find(parent->children.begin(), parent->children.end(), this) - parent->children.begin());
    const Scene* scene = GetSceneObject().scene;
    if (!scene)
        return 0;
    return int(std::find(scene->roots.begin(), scene->roots.end(), &GetSceneObject()) - scene->roots.begin());
}

void Transform::SetSiblingIndex(int index) {
    const auto move = [index](auto& siblings, auto* own) {
        std::erase(siblings, own);
        siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), own);
    };
    if (parent)
        move(parent->children, this);
    else if (Scene* scene = GetSceneObject().scene)
        move(scene->roots, &GetSceneObject());
}

bool Transform::IsChildOf(const Transform& ancestor) const {
    for (const Transform* above = this; above; above = above->parent)
        if (above == &ancestor)
            return true;
    return false;
}

unsigned Transform::Version() const {
    LocalToWorld();
    return version;
}

void Transform::MarkChanged() {
    if (!isCurrent)
        return; // nor is anything below
    isCurrent = false;
    for (Transform* child : children)
        child->MarkChanged();
}
