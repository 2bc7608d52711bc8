// The searches of SceneObject.h.

template <class T>
Ref<T> SceneObject::GetComponent() const {
    T* found = nullptr;
    ForEachComponent([&found](Component& component) { return (found = dynamic_cast<T*>(&component)) != nullptr; });
    return Ref<T>(found);
}

template <class T>
std::vector<Ref<T>> SceneObject::GetComponents() const {
    std::vector<Ref<T>> all;
    ForEachComponent([&all](Component& component) {
        if (T* found = dynamic_cast<T*>(&component))
            all.emplace_back(found);
        return false;
    });
    return all;
}

template <class Visitor>
bool SceneObject::VisitComponents(bool includeInactive, const Visitor& visitor) const {
    if (!includeInactive && !activeInHierarchy)
        return false;
    if (ForEachComponent(visitor))
        return true;
    for (const Transform* child : transform->Children())
        if (child->GetSceneObject().VisitComponents(includeInactive, visitor))
            return true;
    return false;
}

template <class T>
Ref<T> SceneObject::GetComponentInChildren(bool includeInactive) const {
    T* found = nullptr;
    VisitComponents(includeInactive,
                    [&found](Component& component) { return (found = dynamic_cast<T*>(&component)) != nullptr; });
    return Ref<T>(found);
}

template <class T>
std::vector<Ref<T>> SceneObject::GetComponentsInChildren(bool includeInactive) const {
    std::vector<Ref<T>> all;
    VisitComponents(includeInactive, [&all](Component& component) {
        if (T* found = dynamic_cast<T*>(&component))
            all.emplace_back(found);
        return false;
    });
    return all;
}

template <class T>
Ref<T> SceneObject::GetComponentInParent() const {
    for (const SceneObject* object = this; object; object = object->ParentObject())
        if (const Ref<T> found = object->GetComponent<T>())
            return found;
    return {};
}

template <class T>
Ref<T> Component::GetComponent() const {
    return sceneObject->GetComponent<T>();
}

template <class T>
Ref<T> Component::GetComponentInChildren(bool includeInactive) const {
    return sceneObject->GetComponentInChildren<T>(includeInactive);
}

template <class T>
std::vector<Ref<T>> Component::GetComponentsInChildren(bool includeInactive) const {
    return sceneObject->GetComponentsInChildren<T>(includeInactive);
}

namespace SceneObjectDetail {

// All loaded objects without a parent, those that survive scene changes included.
std::vector<SceneObject*> AllRoots();
// Clones the component's object and returns the component's copy.
Component& CloneWithObject(const Component& original, Transform* parent);

} // namespace SceneObjectDetail

template <class T>
Ref<T> CloneComponent(const T& original, Transform* parent) {
    return Ref<T>(dynamic_cast<T*>(&SceneObjectDetail::CloneWithObject(original, parent)));
}

template <class T>
std::vector<Ref<T>> FindAll(bool includeInactive) {
    std::vector<Ref<T>> all;
    for (const SceneObject* root : SceneObjectDetail::AllRoots())
        root->VisitComponents(includeInactive, [&all](Component& component) {
            if (T* found = dynamic_cast<T*>(&component))
                all.emplace_back(found);
            return false;
        });
    return all;
}

template <class T>
Ref<T> FindAny(bool includeInactive) {
    for (const SceneObject* root : SceneObjectDetail::AllRoots())
        if (const Ref<T> found = root->GetComponentInChildren<T>(includeInactive))
            return found;
    return {};
}
