#include "platform/scene/SceneObject.h"

#include "platform/assets/TreeReader.h"
#include "platform/base/Reflect.h"
#include "platform/scene/ComponentCalls.h"
#include "platform/scene/ComponentClass.h"
#include "platform/scene/SceneManager.h"

DESCRIBE(SceneObject) {
    type.Mark<AssetKind>("template", &TreeReader::LoadTemplate);
}

namespace {

const TypeRegistration registration = RegistrationOf<SceneObject>();

} // namespace

SceneObject::SceneObject(std::string name) {
    SetName(std::move(name));
    auto own = std::make_unique<Transform>();
    transform = own.get();
    static const ComponentClass& transformClass = ComponentClass::Of(*own);
    Insert(std::move(own), transformClass);
}

Ref<SceneObject> SceneObject::Create(std::string name, Transform* parent) {
    auto* object = new SceneObject(std::move(name)); // its parent or its scene owns it
    if (parent)
        object->transform->SetParent(parent, false);
    else
        SceneManager::Add(*object, SceneManager::Active());
    return Ref<SceneObject>(object);
}

Scene* SceneObject::GetScene() const {
    return transform->Root().GetSceneObject().scene;
}

void SceneObject::SetActive(bool value) {
    if (active == value)
        return;
    active = value;
    SceneObject* const self = this;
    RefreshActive({&self, 1});
}

void SceneObject::RefreshActive(std::span<SceneObject* const> objects) {
    std::vector<SceneObject*> changed;
    for (SceneObject* object : objects) {
        const SceneObject* parent = object->ParentObject();
        object->MarkActive(parent ? parent->activeInHierarchy : object->scene && object->scene->IsLoaded(), changed);
    }
    // Parents before children: a child copies what its parent worked out while waking.
    for (SceneObject* object : changed)
        object->ForEachWhileChanging([](Component& component) { ComponentCalls::Refresh(component); });
}

void SceneObject::MarkActive(bool value, std::vector<SceneObject*>& changed) {
    if (activeInHierarchy == (active && value))
        return;
    activeInHierarchy = !activeInHierarchy;
    changed.push_back(this);
    for (Transform* child : transform->Children())
        child->GetSceneObject().MarkActive(activeInHierarchy, changed);
}

void SceneObject::SetLayer(int value) {
    if (value < 0 || value > 31)
        throw ArgumentOutOfRangeException("layer");
    layer = value;
}

SceneObject* SceneObject::ParentObject() const {
    const Transform* parent = transform->Parent();
    return parent ? &parent->GetSceneObject() : nullptr;
}

Ref<Component> SceneObject::AddComponent(const Type& type) {
    return Ref<Component>(&Adopt(ComponentClass::Of(type).Create()));
}

Component& SceneObject::Adopt(std::unique_ptr<Component> component) {
    if (dynamic_cast<Transform*>(component.get()))
        throw ArgumentException("A scene object has one transform");
    Component& added = *component;
    const ComponentClass& componentClass = ComponentClass::Of(added);
    Insert(std::move(component), componentClass);
    if (activeInHierarchy)
        ComponentCalls::Refresh(added);
    return added;
}

void SceneObject::Insert(std::unique_ptr<Component> component, const ComponentClass& componentClass) {
    component->sceneObject = this;
    component->componentClass = &componentClass;
    components.push_back(std::move(component));
}

Ref<Component> SceneObject::GetComponent(const Type& type) const {
    Component* found = nullptr;
    ForEachComponent([&](Component& component) {
        const Type* own = component.componentClass->type;
        if (own && own->DerivesFrom(type))
            found = &component;
        return found != nullptr;
    });
    return Ref<Component>(found);
}

std::vector<Ref<Component>> SceneObject::GetComponents(const Type& type) const {
    std::vector<Ref<Component>> all;
    ForEachComponent([&](Component& component) {
        const Type* own = component.componentClass->type;
        if (own && own->DerivesFrom(type))
            all.emplace_back(&component);
        return false;
    });
    return all;
}

bool SceneObject::SendMessage(std::string_view method, const std::string& text) {
    bool isKnown = false;
    ForEachComponent([&](Component& component) {
        const Type* type = component.componentClass->type;
        const MethodInfo* info = type ? type->FindMethod(method) : nullptr;
        if (!info || info->parameterTypes.size() > 1 ||
            (info->parameterTypes.size() == 1 && info->parameterTypes[0]() != TypeOf<std::string>()))
            return false;
        isKnown = true;
        std::vector<Value> arguments;
        if (!info->parameterTypes.empty())
            arguments.push_back(Value::Of(text));
        try {
            info->invoke(type->Cast(dynamic_cast<void*>(&component), *info->declaringType), arguments);
        } catch (...) {
            EngineLog::CurrentException(&component);
        }
        return false;
    });
    return isKnown;
}

bool SceneObject::SendMessage(std::string_view objectName, std::string_view method, const std::string& text) {
    const Ref<SceneObject> receiver = Find(objectName);
    return receiver && receiver->SendMessage(method, text);
}

void SceneObject::KeepAcrossScenes() {
    if (ParentObject())
        throw InvalidOperationException(Name() + " has a parent: only root objects survive scene changes");
    if (scene != &SceneManager::Persistent())
        SceneManager::Add(*this, SceneManager::Persistent());
}

namespace {

SceneObject* FindByName(SceneObject& object, std::string_view name) {
    if (!object.IsActiveInHierarchy())
        return nullptr;
    if (object.Name() == name)
        return &object;
    for (const Transform* child : object.GetTransform().Children())
        if (SceneObject* found = FindByName(child->GetSceneObject(), name))
            return found;
    return nullptr;
}

} // namespace

Ref<SceneObject> SceneObject::Find(std::string_view path) {
    const bool isPath = path.starts_with('/');
    const std::string_view rootName = isPath ? path.substr(1, path.find('/', 1) - 1) : std::string_view();
    for (SceneObject* root : SceneObjectDetail::AllRoots()) {
        SceneObject* found = nullptr;
        if (!isPath) {
            found = FindByName(*root, path);
        } else if (root->Name() == rootName) {
            const std::size_t rest = rootName.size() + 2;
            const Ref<Transform> below =
                rest < path.size() ? root->GetTransform().Find(path.substr(rest)) : Ref<Transform>(&root->GetTransform());
            found = below ? &below->GetSceneObject() : nullptr;
        }
        if (found && found->activeInHierarchy)
            return Ref<SceneObject>(found);
    }
    return {};
}

std::vector<SceneObject*> SceneObjectDetail::AllRoots() {
    std::vector<SceneObject*> roots = SceneManager::Persistent().Roots();
    for (const Ref<Scene>& scene : SceneManager::Loaded())
        roots.insert(roots.end(), scene->Roots().begin(), scene->Roots().end());
    return roots;
}
