/*
 * Helpers for copying, searching and naming scene objects, and for handing work to the main
 * thread. Delayed calls are wrapped in a routine, which goes through MainThreadInvoker like any
 * other.
 */
#include "engine/tools/NTools.h"

#include "engine/frame/MainThreadInvoker.h"
#include "engine/resources/NResources.h"
#include "platform/base/Parse.h"

namespace Kavrin::Util::EngineLib {

Ref<SceneObject> NTools::InstantiateTemplate(SceneObject* parent, const SceneObject& sceneTemplate) {
    const Ref<SceneObject> copy = Clone(sceneTemplate, parent ? &parent->GetTransform() : nullptr);
    const Transform& original = sceneTemplate.GetTransform();
    Transform& transform = copy->GetTransform();
    // Set again from the template, so the local values match whatever cloning under another parent
    // made of them.
    transform.SetLocalScale(original.LocalScale());
    transform.SetLocalPosition(original.LocalPosition());
    transform.SetLocalRotation(original.LocalRotation());
    copy->SetName(sceneTemplate.Name());
    return copy;
}

Ref<SceneObject> NTools::InstantiateTemplate(SceneObject* parent, std::string_view path) {
    return InstantiateTemplate(parent, *NResources::Load<SceneObject>(path));
}

std::vector<Ref<Transform>> NTools::FilterChildren(const Transform& transform,
                                                   const std::function<bool(Transform&)>& validator) {
    // The explicit template argument matters: without it the call would pick this very overload
    // and never end.
    return FilterChildren<Transform>(transform, validator);
}

namespace {

// The callback is taken by value so that it lives in the routine's own frame; a reference would
// dangle after the first yield.
Routine CallAfterAFrame(std::function<void()> callback) {
    co_yield nullptr;
    callback();
}

} // namespace

void NTools::CallOnNextUpdate(std::function<void()> callback) {
    if (callback)
        StartRoutine(CallAfterAFrame(std::move(callback)));
}

void NTools::StartRoutine(Routine routine) {
    MainThreadInvoker::Invoke([routine = std::move(routine)] { MainThreadInvoker::StartRoutine(routine); });
}

std::string NTools::GetSceneObjectFullPath(const SceneObject& sceneObject) {
    std::string path;
    // Walks up to the root and puts each name in front: "/Leaf", "/Child/Leaf",
    // "/Root/Child/Leaf".
    for (const Transform* at = &sceneObject.GetTransform(); at; at = at->Parent())
        path = "/" + at->Name() + path;
    return path;
}

std::optional<std::vector<Ref<SceneObject>>> NTools::FindSceneObjectsWithLayer(int layer) {
    std::vector<Ref<SceneObject>> found;
    for (const Ref<Transform>& transform : FindAll<Transform>())
        if (transform->GetSceneObject().Layer() == layer)
            found.emplace_back(&transform->GetSceneObject());
    // A result that has a value is thus never an empty list.
    return found.empty() ? std::nullopt : std::optional(std::move(found));
}

std::optional<int> NTools::ParseInt(std::string_view text) {
    return TryParse<int>(text);
}

} // namespace Kavrin::Util::EngineLib
