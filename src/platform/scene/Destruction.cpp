/*
 * Ends engine objects in two steps: they first read as none and move to a list of buried objects,
 * and their memory is freed later, so that calls still under way keep valid pointers. Destroy
 * marks and queues an object, and DestroyPending works the queue off through DestroyImmediate,
 * which chooses the way to end it by its kind. FreeMemory comes last, when no call on a destroyed
 * object is left on the stack.
 */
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

void Destroy(Object* object) {
    if (!object || object->IsDestroyed())
        return;
    Destruction::CheckOwner(*object);
    if (auto* component = dynamic_cast<Component*>(object))
        component->dying = true;
    else if (auto* sceneObject = dynamic_cast<SceneObject*>(object))
        sceneObject->dying = true;
    // An object destroyed twice in a frame stands here twice; the second entry is skipped later,
    // because the object reads as destroyed by then.
    GetQueues().pending.push_back(object);
}

void DestroyImmediate(Object* object) {
    if (!object || object->IsDestroyed())
        return;
    Destruction::CheckOwner(*object);
    if (auto* component = dynamic_cast<Component*>(object)) {
        Destruction::EndComponent(*component);
    } else if (auto* sceneObject = dynamic_cast<SceneObject*>(object)) {
        Destruction::EndTree(*sceneObject);
    } else {
        const auto owned = GetQueues().owned.extract(object);
        Destruction::Bury(std::move(owned.mapped()));
    }
}

void Destruction::CheckOwner(const Object& object) {
    if (dynamic_cast<const Transform*>(&object))
        throw InvalidOperationException("A transform goes only with its scene object");
    const auto* component = dynamic_cast<const Component*>(&object);
    // A component is judged by its scene object, which must stand in a scene. What has no scene
    // object must be in the owned map, so a mesh from MakeObject passes, while a scene object
    // outside any scene is refused.
    const auto* sceneObject = component ? component->sceneObject : dynamic_cast<const SceneObject*>(&object);
    if (sceneObject ? !sceneObject->GetScene() : !GetQueues().owned.contains(&object))
        throw InvalidOperationException(object.Name() + " is an asset, which only its store can unload");
}

// All callbacks run first, so that the objects of a tree still find one another in them.
void Destruction::EndTree(SceneObject& root) {
    // A callback that destroys the same root again comes back here and must not start a second
    // round.
    if (root.ending)
        return;
    root.ending = true;
    root.SetActive(false);
    // Callbacks may add components or children, so the tree is collected anew until a pass meets
    // only ended components. A tree with one live component takes two passes: the first ends it,
    // the second finds nothing new.
    for (bool isNew = true; isNew;) {
        isNew = false;
        for (SceneObject* below : WithAllBelow(root)) {
            if (!below->transform->IsChildOf(*root.transform))
                continue; // a callback has just saved it, or has destroyed it at once
            below->ending = true;
            for (std::size_t i = 0; i < below->components.size(); ++i) {
                Component& component = *below->components[i];
                isNew |= component.life != Component::Life::Ended;
                ComponentCalls::Destroy(component);
            }
        }
    }
    // From here on no callbacks of the tree are run. The list below is complete before the first
    // burial, and Bury takes over the raw pointers.
    root.transform->Detach();
    for (SceneObject* below : WithAllBelow(root)) {
        for (const auto& component : below->components)
            component->EndLifetime();
        Bury(std::unique_ptr<Object>(below));
    }
}

void Destruction::EndComponent(Component& component) {
    if (component.life == Component::Life::Ended)
        return;
    ComponentCalls::Destroy(component);
    // The component is looked up only after its callback, which may have changed the list.
    auto& siblings = component.sceneObject->components;
    const auto own = std::find_if(siblings.begin(), siblings.end(),
                                  [&component](const auto& sibling) { return sibling.get() == &component; });
    std::unique_ptr<Object> memory = std::move(*own);
    siblings.erase(own);
    Bury(std::move(memory));
}

void Destruction::DestroyPending() {
    std::vector<Object*>& pending = GetQueues().pending;
    // By index, since callbacks may queue more and make the vector grow; those are destroyed in
    // this same pass.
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
    // Entries destroyed since they were queued would point to freed memory after this call.
    std::erase_if(GetQueues().pending, [](const Object* object) { return object->IsDestroyed(); });
    // Destructors may bury more.
    const std::vector<std::unique_ptr<Object>> freed = std::move(GetQueues().buried);
    // The destructors run when the local list goes out of scope, after this line, so what they
    // bury stays for the next call.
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
