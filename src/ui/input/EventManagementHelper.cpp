#include "ui/input/EventManagementHelper.h"

#include "core/logger/NLog.h"
#include "platform/scene/SceneObject.h"

void EventManagementHelper::Notify(std::span<const Ref<IEventDispatcher>> dispatchers,
                                   EventManager::EventType eventType, EventManager::EventArgs& args) {
    for (const Ref<IEventDispatcher>& dispatcher : dispatchers) {
        if (!dispatcher)
            continue;
        try {
            dispatcher->Dispatch(eventType, args);
        } catch (...) {
            NLog::CurrentFatalError("Error in event handler for event " + eventType.EventName());
        }
    }
}

Ref<EventManagementHelper::IEventDispatcher> EventManagementHelper::FindFirstIEventDispatcher(
    const Ref<SceneObject>& sceneObject) {
    return sceneObject ? sceneObject->GetComponentInParent<IEventDispatcher>() : nullptr;
}

Ref<EventManagementHelper::IEventDispatcher> EventManagementHelper::FindSceneObjectParentDispatcher(
    const Ref<SceneObject>& sceneObject) {
    if (!sceneObject || !sceneObject->GetTransform().Parent())
        return nullptr;
    return FindFirstIEventDispatcher(&sceneObject->GetTransform().Parent()->GetSceneObject());
}
