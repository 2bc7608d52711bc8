#include "platform/scene/Destruction.h"

#include "platform/base/Exception.h"
#include "platform/base/Log.h"
#include "platform/scene/ComponentCalls.h"
#include "platform/scene/SceneObject.h"

#include <algorithm>
#include <unordered_map>

namespace {

struct Queues {
    std::vector<Object*> pending;
    std::vector<std::unique_ptr<Object>> buried;
    std::unordered_map<const Object*, std::unique_ptr<Object>> owned; // what stands in no scene
};

Queues& GetQueues() {
    static Queues& queues = *new Queues;
    return queues;
}

void Collect(SceneObject& object, std::vector<SceneObject*>& all) {
    all.push_back(&object);
    for (Transform* child : object.GetTransform().Children())
        Collect(child->GetSceneObject(), all);
}

std::vector<SceneObject*> WithAllBelow(SceneObject& object) {
    std::vector<SceneObject*> all;
    Collect(object, all);
    return all;
}

} // namespace

void Destruction::Request(Object& object) {
    if (auto* component = dynamic_cast<Component*>(&object)) {
        if (dynamic_cast<Transform*>(component))
            throw InvalidOperationException("A transform goes only with its scene object");
        component->dying = true;
    } else if (auto* sceneObject = dynamic_cast<SceneObject*>(&object)) {
        sceneObject->dying = true;
    }
    GetQueues().pending.push_back(&object);
}

void Destroy(Object* object) {
    if (object && !object->IsDestroyed())
        Destruction::Request(*object);
}

void DestroyImmediate(Object* object) {
    if (object && !object->IsDestroyed())
        Destruction::End(*object);
}

void Destruction::End(Object& object) {
    if (auto* sceneObject = dynamic_cast<SceneObject*>(&object))
        return EndSceneObject(*sceneObject);
    if (auto* component = dynamic_cast<Component*>(&object))
        return EndComponent(*component);
    auto& owned = GetQueues().owned;
    const auto found = owned.find(&object);
    if (found == owned.end())
        throw InvalidOperationException(object.Name() + " belongs to the asset store, which doesn't let it be destroyed");
    std::unique_ptr<Object> memory = std::move(found->second);
    owned.erase(found);
    Bury(std::move(memory));
}

// All callbacks run first, so that the objects of a tree still find one another in them.
void Destruction::EndSceneObject(SceneObject& object) {
    if (object.ending)
        return;
    object.ending = true;
    object.SetActive(false);
    for (bool isNew = true; isNew;) {
        isNew = false;
        for (SceneObject* below : WithAllBelow(object)) {
            for (std::size_t i = 0; i < below->components.size(); ++i) {
                Component& component = *below->components[i];
                isNew |= !component.toldDestroyed;
                ComponentCalls::Destroy(component);
            }
        }
    }
    object.transform->Detach();
    for (SceneObject* below : WithAllBelow(object)) {
        for (const auto& component : below->components)
            component->EndLifetime();
        Bury(std::unique_ptr<Object>(below));
    }
}

void Destruction::EndComponent(Component& component) {
    if (component.toldDestroyed)
        return;
    ComponentCalls::Destroy(component);
    auto& siblings = component.sceneObject->components;
    const auto own = std::find_if(siblings.begin(), siblings.end(),
                                  [&component](const auto& sibling) { return sibling.get() == &component; });
    std::unique_ptr<Object> memory = std::move(*own);
    siblings.erase(own);
    Bury(std::move(memory));
}

void Destruction::DestroyPending() {
    std::vector<Object*>& pending = GetQueues().pending;
    for (std::size_t i = 0; i < pending.size(); ++i) {
        try {
            DestroyImmediate(pending[i]);
        } catch (...) {
            EngineLog::CurrentException(pending[i]);
        }
    }
    pending.clear();
}

void Destruction::FreeMemory() {
    if (GetQueues().buried.empty())
        return;
    ComponentCalls::ForgetDestroyed();
    // Destructors may bury more.
    const std::vector<std::unique_ptr<Object>> freed = std::move(GetQueues().buried);
    GetQueues().buried.clear();
}

void Destruction::Own(std::unique_ptr<Object> object) {
    const Object* key = object.get();
    GetQueues().owned.emplace(key, std::move(object));
}

void Destruction::Bury(std::unique_ptr<Object> object) {
    object->EndLifetime();
    GetQueues().buried.push_back(std::move(object));
}
