#pragma once

#include "platform/base/Ref.h"

#include <memory>

class Component;
class SceneObject;

// At the end of the frame. Until then the object is found, counts as a child and works. None and destroyed objects are
// ignored. For scene objects, components and what MakeObject made.
void Destroy(Object* object);
template <class T>
void Destroy(const Ref<T>& object) {
    Destroy(object.Get());
}
// Reads as none when the call returns; its memory stays until the frame has ended.
void DestroyImmediate(Object* object);
template <class T>
void DestroyImmediate(const Ref<T>& object) {
    DestroyImmediate(object.Get());
}

// The end of engine objects. For the frame loop and for owners of other objects.
class Destruction {
public:
    // What Destroy was called for, and what their destruction callbacks destroy.
    static void DestroyPending();
    // Frees what was destroyed. No call on any of it may be under way.
    static void FreeMemory();

    // Takes an object over until it is destroyed.
    static void Own(std::unique_ptr<Object> object);
    // Makes it read as none, and keeps its memory until the frame has ended.
    static void Bury(std::unique_ptr<Object> object);
    // Ends a scene object with everything below it.
    static void EndTree(SceneObject& root);

private:
    friend void Destroy(Object* object);
    friend void DestroyImmediate(Object* object);

    // Assets aren't for others to destroy.
    static void CheckOwner(const Object& object);
    static void EndComponent(Component& component);
};

// An engine object that stands in no scene, a mesh for instance, and lives until somebody destroys it.
template <class T, class... Arguments>
Ref<T> MakeObject(Arguments&&... arguments) {
    auto object = std::make_unique<T>(std::forward<Arguments>(arguments)...);
    const Ref<T> result(object.get());
    Destruction::Own(std::move(object));
    return result;
}
