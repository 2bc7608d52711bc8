/*
 * Does the part of the component singletons that doesn't depend on their type: it finds or makes
 * the shared root, puts each component's object below it, and remembers the thread on which the
 * first one woke. Lookup goes by object name under that root, so the name and the parent have to
 * be right for a component to be found again.
 */
#include "engine/singletons/GenericBehaviourSingleton.h"

#include "engine/extensions/SceneObjectExtensions.h"
#include "platform/base/Log.h"

#include <thread>

namespace Kavrin::Util::Singleton {

namespace {

constexpr const char* RootPath = "/_Singletons";

// Set by the first wake and not changed after that.
std::optional<std::thread::id> mainThreadId;

} // namespace

DESCRIBE(GenericBehaviourSingletonBase) {
    type.Base<BehaviourEventDispatcher>();
}

SceneObject& GenericBehaviourSingletonBase::ParentSceneObject() {
    if (const Ref<SceneObject> found = SceneObject::Find(RootPath))
        return *found;
    // The leading slash belongs to the search path, not to the name, so the object is called
    // "_Singletons".
    const Ref<SceneObject> root = SceneObject::Create(RootPath + 1);
    root->KeepAcrossScenes();
    return *root;
}

std::optional<bool> GenericBehaviourSingletonBase::AmIOnMainThreadInternal() {
    // No value means not known yet, which callers have to tell apart from false.
    if (!mainThreadId)
        return std::nullopt;
    return mainThreadId == std::this_thread::get_id();
}

void GenericBehaviourSingletonBase::HandleWake() {
    if (!mainThreadId)
        mainThreadId = std::this_thread::get_id();
    else if (mainThreadId != std::this_thread::get_id())
        EngineLog::Error("More thread are detected as main threads!");
}

// A component that a scene brought along may have another name or parent. Moved here, it is what
// FindOrCreate finds, instead of a second object being made.
void GenericBehaviourSingletonBase::MoveToOwnPlace(const std::string& sceneObjectName) {
    if (Name() != sceneObjectName)
        SetName(sceneObjectName);
    Transform& root = ParentSceneObject().GetTransform();
    if (GetTransform().Parent() != &root)
        GetTransform().SetParent(&root);
}

Ref<Component> GenericBehaviourSingletonBase::FindOrCreate(const std::string& sceneObjectName, const Type& type) {
    Transform& root = ParentSceneObject().GetTransform();
    const Ref<Transform> found = root.Find(sceneObjectName);
    SceneObject& object = found ? found->GetSceneObject() : *SceneObject::Create(sceneObjectName, &root);
    // An object that already carries the component keeps it, so asking again doesn't add another.
    return EngineLib::SceneObjectExtensions::AddComponentIfDoesntExist(object, type);
}

void GenericBehaviourSingletonBase::ThrowInvalidMapping(const Type& substitute, const Type& wanted) {
    // The inner exception names the two types that don't fit.
    throw InvalidOperationException("Invalid type mapping defined in InjectionMapper, substitution type has to be "
                                    "derived from input type",
                                    std::make_exception_ptr(InvalidCastException(substitute.FullName() + " is no " +
                                                                                 wanted.FullName())));
}

} // namespace Kavrin::Util::Singleton
