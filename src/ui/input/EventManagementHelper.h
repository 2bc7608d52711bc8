#pragma once

#include "core/events/EventManager.h"

#include <span>

class SceneObject;

namespace EventManagementHelper {

using Kavrin::Util::EventManagement::EventManager;
using Kavrin::Util::EventManagement::IEventDispatcher;

// Hands one event to each source in turn; those that are none are left out. One that fails is reported, and the next one
// gets the event all the same.
void Notify(std::span<const Ref<IEventDispatcher>> dispatchers, EventManager::EventType eventType,
            EventManager::EventArgs& args);

// The nearest event source on the object or above it; may be none.
Ref<IEventDispatcher> FindFirstIEventDispatcher(const Ref<SceneObject>& sceneObject);
// The same from the object's parent on.
Ref<IEventDispatcher> FindSceneObjectParentDispatcher(const Ref<SceneObject>& sceneObject);

} // namespace EventManagementHelper
