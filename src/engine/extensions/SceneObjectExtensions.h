#pragma once

#include "platform/base/TypeName.h"
#include "platform/math/Bounds.h"
#include "platform/scene/SceneObject.h"

#include <functional>

// What the game does again and again with scene objects. Those that are none or destroyed have nothing.
namespace Kavrin::Util::EngineLib::SceneObjectExtensions {

// Shown, itself and everything above it.
bool IsActive(const Ref<SceneObject>& object);
// None for a root.
Ref<SceneObject> ParentSceneObject(const Ref<SceneObject>& object);

// At its parent's place and in its layer. A root without a parent.
Ref<SceneObject> AddChild(const Ref<SceneObject>& parent, const std::string& name);
// With a T on it, and named after that without a name.
template <class T>
Ref<T> AddChild(const Ref<SceneObject>& parent, const std::string& name = {}) {
    return AddChild(parent, name.empty() ? SimpleNameOf(FullNameOf<T>()) : name)->template AddComponent<T>();
}

void SetLayerRecursively(SceneObject& object, int layer);

// The children one after the other, also while some are added or removed.
class ChildLoop {
public:
    class Iterator {
    public:
        Iterator(const Transform* parent) : parent(parent) {}
        SceneObject& operator*() const { return parent->Child(index).GetSceneObject(); }
        Iterator& operator++() {
            ++index;
            return *this;
        }
        bool operator==(std::default_sentinel_t) const { return index >= parent->ChildCount(); }

    private:
        const Transform* parent;
        int index = 0;
    };

    explicit ChildLoop(const Transform& parent) : parent(&parent) {}
    Iterator begin() const { return parent; }
    std::default_sentinel_t end() const { return {}; }

private:
    const Transform* parent;
};
inline ChildLoop Loop(const SceneObject& object) {
    return ChildLoop(object.GetTransform());
}

// The first one on the way up.
Ref<Component> FindComponentInParents(const Ref<SceneObject>& object, const Type& type, bool includeThisObject);
template <class T>
Ref<T> FindComponentInParents(const Ref<SceneObject>& object, bool includeThisObject) {
    const Ref<SceneObject> start = includeThisObject ? object : ParentSceneObject(object);
    return start ? start->GetComponentInParent<T>() : nullptr;
}
template <class T>
Ref<T> FindInParents(const Ref<SceneObject>& object) {
    return FindComponentInParents<T>(object, true);
}

// On the object or anywhere below it, hidden ones too.
template <class T>
bool HasComponentInChildren(const Ref<SceneObject>& object, const std::function<bool(T&)>& predicate = nullptr) {
    return object && object->VisitComponents(true, [&predicate](Component& component) {
        T* found = dynamic_cast<T*>(&component);
        return found && (!predicate || predicate(*found));
    });
}

// Of everything that is shown, as if the object stood unturned at the world's origin. Its scale counts.
Bounds GetBounds(SceneObject& object);

Ref<Component> AddComponentIfDoesntExist(SceneObject& object, const Type& type);
template <class T>
Ref<T> AddComponentIfDoesntExist(SceneObject& object) {
    const Ref<T> existing = object.GetComponent<T>();
    return existing ? existing : object.AddComponent<T>();
}

// At the end of the frame.
void RemoveComponents(const Ref<SceneObject>& object, const Type& type);
template <class T>
void RemoveComponents(const Ref<SceneObject>& object) {
    if (object)
        for (const Ref<T>& component : object->GetComponents<T>())
            Destroy(component);
}
// Below hidden objects they stay.
template <class T>
void RemoveComponentsInChildren(const Ref<SceneObject>& object) {
    if (object)
        for (const Ref<T>& component : object->GetComponentsInChildren<T>())
            Destroy(component);
}

} // namespace Kavrin::Util::EngineLib::SceneObjectExtensions
