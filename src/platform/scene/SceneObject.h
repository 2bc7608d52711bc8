#pragma once

#include "platform/base/Object.h"
#include "platform/base/Ref.h"
#include "platform/scene/Component.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Scene;
class Transform;
class Type;

// A named node of a scene's tree: a transform and further components.
class SceneObject final : public Object {
public:
    // At the root of the active scene, or below a parent, with nothing but a transform.
    static Ref<SceneObject> Create(std::string name, Transform* parent = nullptr);

    Transform& GetTransform() const { return *transform; }
    Scene* GetScene() const { return scene; }

    bool IsActive() const { return active; } // its own flag
    bool IsActiveInHierarchy() const { return activeInHierarchy; }
    void SetActive(bool value);

    int Layer() const { return layer; } // 0 to 31; names: Layers.h
    void SetLayer(int value);
    const std::string& Tag() const { return tag; }
    void SetTag(std::string value) { tag = std::move(value); }

    // Wakes it inside the call when the object is active.
    template <class T>
    Ref<T> AddComponent() {
        return Ref<T>(static_cast<T*>(&Adopt(std::make_unique<T>())));
    }
    // Throws when the type is no component or abstract.
    Ref<Component> AddComponent(const Type& type);

    // The first one that is a T: a class, one of its bases or an interface. Components destroyed by themselves in this
    // frame are no longer found. None when missing.
    template <class T>
    Ref<T> GetComponent() const {
        T* found = nullptr;
        ForEachComponent([&found](Component& component) { return (found = dynamic_cast<T*>(&component)) != nullptr; });
        return Ref<T>(found);
    }
    template <class T>
    std::vector<Ref<T>> GetComponents() const {
        std::vector<Ref<T>> all;
        ForEachComponent([&all](Component& component) {
            if (T* found = dynamic_cast<T*>(&component))
                all.emplace_back(found);
            return false;
        });
        return all;
    }
    Ref<Component> GetComponent(const Type& type) const;
    std::vector<Ref<Component>> GetComponents(const Type& type) const;

    // This object first, then depth first.
    template <class T>
    Ref<T> GetComponentInChildren(bool includeInactive = false) const {
        T* found = nullptr;
        ForEachBelow(includeInactive,
                     [&found](Component& component) { return (found = dynamic_cast<T*>(&component)) != nullptr; });
        return Ref<T>(found);
    }
    template <class T>
    std::vector<Ref<T>> GetComponentsInChildren(bool includeInactive = false) const {
        std::vector<Ref<T>> all;
        ForEachBelow(includeInactive, [&all](Component& component) {
            if (T* found = dynamic_cast<T*>(&component))
                all.emplace_back(found);
            return false;
        });
        return all;
    }
    // This object first, then upwards.
    template <class T>
    Ref<T> GetComponentInParent() const {
        for (const SceneObject* object = this; object; object = object->ParentObject())
            if (Ref<T> found = object->GetComponent<T>())
                return found;
        return {};
    }

    // Calls a described method with one text on every component that has it. False when none has.
    bool SendMessage(std::string_view method, const std::string& text);

    // Scene changes leave it alone. For root objects.
    void KeepAcrossScenes();

    // An active object by name, or by a path from the root, "/_Singletons/Name". None when missing.
    static Ref<SceneObject> Find(std::string_view path);

private:
    friend class Component;
    friend class Scene;
    friend class SceneWorld;

    explicit SceneObject(std::string name);

    Component& Adopt(std::unique_ptr<Component> component);
    SceneObject* ParentObject() const;

    // Visitors return true to stop.
    template <class Visitor>
    bool ForEachComponent(Visitor visitor) const {
        for (std::size_t i = 0; i < components.size(); ++i)
            if (!IsDying(*components[i]) && visitor(*components[i]))
                return true;
        return false;
    }
    template <class Visitor>
    bool ForEachBelow(bool includeInactive, const Visitor& visitor) const;
    static bool IsDying(const Component& component);

    Scene* scene = nullptr;
    Transform* transform = nullptr;
    std::vector<std::unique_ptr<Component>> components;
    std::string tag;
    int layer = 0;
    bool active = true;
    bool activeInHierarchy = false;
};

// At the end of the frame. Until then the object is found, counts as a child and works. None and destroyed objects are
// ignored.
void Destroy(Object* object);
template <class T>
void Destroy(const Ref<T>& object) {
    Destroy(object.Get());
}
void DestroyImmediate(Object* object);

// Copies a template or a live object with everything below it, under the parent or at the root of the active scene.
// References inside the copy point into the copy. Its name gets "(Clone)" appended.
Ref<SceneObject> Clone(const SceneObject& original, Transform* parent = nullptr);
template <class T>
Ref<T> CloneComponent(const T& original, Transform* parent = nullptr);

// All loaded objects of a type: a component class, a base or an interface.
template <class T>
std::vector<Ref<T>> FindAll(bool includeInactive = false);

#include "platform/scene/SceneObject.inl"
