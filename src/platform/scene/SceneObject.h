#pragma once

#include "platform/base/Object.h"
#include "platform/base/Ref.h"
#include "platform/scene/Component.h"
#include "platform/scene/Destruction.h"
#include "platform/scene/Transform.h"

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class Scene;
class Type;

// A named node of a scene's tree: a transform and further components.
class SceneObject final : public Object {
public:
    // At the root of the active scene, or below a parent, with nothing but a transform.
    static Ref<SceneObject> Create(std::string name, Transform* parent = nullptr);

    Transform& GetTransform() const { return *transform; }
    // Nullptr for templates.
    Scene* GetScene() const;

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
        auto component = std::make_unique<T>();
        T& result = *component;
        Adopt(std::move(component));
        return Ref<T>(&result);
    }
    // Throws when the type is no component or abstract.
    Ref<Component> AddComponent(const Type& type);

    // The first one that is a T: a class, one of its bases or an interface. Components destroyed by themselves in this
    // frame are no longer found. None when missing.
    template <class T>
    Ref<T> GetComponent() const;
    template <class T>
    std::vector<Ref<T>> GetComponents() const;
    Ref<Component> GetComponent(const Type& type) const;
    std::vector<Ref<Component>> GetComponents(const Type& type) const;

    // This object first, then depth first.
    template <class T>
    Ref<T> GetComponentInChildren(bool includeInactive = false) const;
    template <class T>
    std::vector<Ref<T>> GetComponentsInChildren(bool includeInactive = false) const;
    // This object first, then upwards.
    template <class T>
    Ref<T> GetComponentInParent() const;

    // Calls a described method with one text, or without, on every component that has it. False when none has.
    bool SendMessage(std::string_view method, const std::string& text);
    // The same on the object of a name. False when there is none.
    static bool SendMessage(std::string_view objectName, std::string_view method, const std::string& text);

    // Scene changes leave it alone. For root objects.
    void KeepAcrossScenes();

    // An active object by name, or by a path from the root, "/_Singletons/Name". None when missing.
    static Ref<SceneObject> Find(std::string_view path);

    // Visits the components of this object and of all below it, until the visitor returns true.
    template <class Visitor>
    bool VisitComponents(bool includeInactive, const Visitor& visitor) const;

    static void DescribeOwnType(TypeBuilder<SceneObject>& type);

private:
    friend class ComponentCalls;
    friend class Destruction;
    friend void Destroy(Object* object);
    friend class SceneManager;
    friend class Transform;
    friend class TreeCopy;
    friend class TreeReader;

    explicit SceneObject(std::string name);

    Component& Adopt(std::unique_ptr<Component> component);
    void Insert(std::unique_ptr<Component> component, const ComponentClass& componentClass);
    SceneObject* ParentObject() const;
    // After their own flag, parent or scene changed. Wakes, enables or disables what is below them.
    static void RefreshActive(std::span<SceneObject* const> objects);
    void MarkActive(bool value, std::vector<SceneObject*>& changed);

    // Visitors return true to stop.
    template <class Visitor>
    bool ForEachComponent(const Visitor& visitor) const {
        for (std::size_t i = 0; i < components.size(); ++i)
            if (!components[i]->dying && visitor(*components[i]))
                return true;
        return false;
    }
    // For calls that may add components or destroy some.
    template <class Visitor>
    void ForEachWhileChanging(const Visitor& visitor) {
        for (std::size_t i = 0; i < components.size();) {
            Component* const visited = components[i].get();
            visitor(*visited);
            if (i < components.size() && components[i].get() == visited)
                ++i;
        }
    }

    Scene* scene = nullptr; // of root objects
    Transform* transform = nullptr;
    std::vector<std::unique_ptr<Component>> components;
    std::string tag;
    int layer = 0;
    bool active = true;
    bool activeInHierarchy = false;
    bool dying = false;  // to be destroyed at the end of the frame
    bool ending = false; // being destroyed
    mutable SceneObject* copy = nullptr; // while it is being cloned
};

// Copies a template or a live object with everything below it, under the parent or at the root of the active scene.
// References inside the copy point into the copy. Its name gets "(Clone)" appended.
Ref<SceneObject> Clone(const SceneObject& original, Transform* parent = nullptr);
// The object of a component, and the same component of the copy.
template <class T>
Ref<T> CloneComponent(const T& original, Transform* parent = nullptr);

// All loaded components of a type: a class, a base or an interface.
template <class T>
std::vector<Ref<T>> FindAll(bool includeInactive = false);
// The first one; may be none.
template <class T>
Ref<T> FindAny(bool includeInactive = false);

#include "platform/scene/SceneObject.inl"
