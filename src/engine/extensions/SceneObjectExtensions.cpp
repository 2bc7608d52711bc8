/*
 * Finds, adds, measures and removes things in the tree of scene objects. Functions that take a Ref
 * accept an empty one and then give false, nothing or a new root, or do nothing; those that take a
 * plain reference need an existing object. Ways up the tree go through ParentSceneObject, and
 * layers are passed down through Loop.
 */
#include "engine/extensions/SceneObjectExtensions.h"

#include "platform/render/Renderer.h"

namespace Kavrin::Util::EngineLib {

bool SceneObjectExtensions::IsActive(const Ref<SceneObject>& object) {
    return object && object->IsActiveInHierarchy();
}

Ref<SceneObject> SceneObjectExtensions::ParentSceneObject(const Ref<SceneObject>& object) {
    Transform* const parent = object ? object->GetTransform().Parent() : nullptr;
    return parent ? &parent->GetSceneObject() : nullptr;
}

Ref<SceneObject> SceneObjectExtensions::AddChild(const Ref<SceneObject>& parent, const std::string& name) {
    if (!parent)
        return SceneObject::Create(name);
    const Ref<SceneObject> child = SceneObject::Create(name, &parent->GetTransform());
    child->SetLayer(parent->Layer());
    return child;
}

void SceneObjectExtensions::SetLayerRecursively(SceneObject& object, int layer) {
    object.SetLayer(layer);
    for (SceneObject& child : Loop(object))
        SetLayerRecursively(child, layer);
}

Ref<Component> SceneObjectExtensions::FindComponentInParents(const Ref<SceneObject>& object, const Type& type,
                                                             bool includeThisObject) {
    // Without the object itself, the search starts at its parent. An empty start ends the loop at
    // once and gives nothing.
    Ref<SceneObject> place = includeThisObject ? object : ParentSceneObject(object);
    for (; place; place = ParentSceneObject(place))
        if (const Ref<Component> found = place->GetComponent(type))
            return found;
    return nullptr;
}

// Moves the object to the origin for the measurement and then puts it back, so it changes the
// object for a moment.
Bounds SceneObjectExtensions::GetBounds(SceneObject& object) {
    Transform& transform = object.GetTransform();
    // Saved as local values but replaced below by world ones: the parent's own position and
    // rotation then don't affect the measurement, and the local values restore the old place under
    // the same parent.
    const Vector3 position = transform.LocalPosition();
    const Quaternion rotation = transform.LocalRotation();
    transform.SetPosition(Vector3::Zero);
    transform.SetRotation(Quaternion::Identity);
    // Empty until the first renderer gives its box. Starting from a default box would mix that box
    // into the result; it is given only when there are no renderers.
    std::optional<Bounds> bounds;
    for (const Ref<Renderer>& renderer : object.GetComponentsInChildren<Renderer>()) {
        if (bounds)
            bounds->Encapsulate(renderer->GetBounds());
        else
            bounds = renderer->GetBounds();
    }
    transform.SetLocalPosition(position);
    transform.SetLocalRotation(rotation);
    return bounds.value_or(Bounds());
}

Ref<Component> SceneObjectExtensions::AddComponentIfDoesntExist(SceneObject& object, const Type& type) {
    // A second call gives the component that the first one added, so repeating it adds nothing.
    const Ref<Component> existing = object.GetComponent(type);
    return existing ? existing : object.AddComponent(type);
}

void SceneObjectExtensions::RemoveComponents(const Ref<SceneObject>& object, const Type& type) {
    // Takes every component of the type, where GetComponent would give just one.
    if (object)
        for (const Ref<Component>& component : object->GetComponents(type))
            Destroy(component);
}

} // namespace Kavrin::Util::EngineLib
