#include "core/events/EventDispatcher.h"

#include "core/logger/NLog.h"
#include "platform/base/Log.h"

#include <algorithm>

namespace Kavrin::Util::EventManagement {

void EventDispatcher::Subscribe(EventType type, GenericEventListener handler) {
    if (!type || !handler)
        return EngineLog::Warning("Subscribing with irregular (null) arguments.");
    Add(type, std::move(handler));
}

void EventDispatcher::Subscribe(EventType type, Callback<void()> handler) {
    if (!type || !handler)
        return EngineLog::Warning("Subscribing with irregular (null) arguments.");
    Add(type, std::move(handler));
}

void EventDispatcher::Unsubscribe(EventType type, const GenericEventListener& handler) {
    if (!type || !handler)
        return EngineLog::Info("Unsubscribing with irregular (null) arguments.");
    Remove(type, handler);
}

void EventDispatcher::Unsubscribe(EventType type, const Callback<void()>& handler) {
    if (!type || !handler)
        return EngineLog::Info("Unsubscribing with irregular (null) arguments.");
    Remove(type, handler);
}

void EventDispatcher::Dispatch(EventType type) {
    Dispatch(type, EventArgs(target));
}

void EventDispatcher::Dispatch(EventType type, EventArgs& args) {
    if (!type)
        return EngineLog::Warning("Can't dispatch event with null eventType.");
    // Handlers may destroy this source.
    const Ref<IEventDispatcher> source = target;
    args.SetCurrentTarget(source);
    InvokeHandlers(type, args);
    if (!args.bubbles || args.Consumed() || !source)
        return;
    if (const Ref<IEventDispatcher> parent = source->ParentEventDispatcher())
        parent->Dispatch(type, args);
}

Ref<IEventDispatcher> EventDispatcher::ParentEventDispatcher() const {
    return target == this ? nullptr : target->ParentEventDispatcher();
}

EventDispatcher::Handlers* EventDispatcher::Find(EventType type) {
    for (Handlers& handlers : handlersByType)
        if (handlers.type == type)
            return &handlers;
    return nullptr;
}

void EventDispatcher::Add(EventType type, Handler handler) {
    Handlers* handlers = Find(type);
    if (!handlers)
        handlers = &handlersByType.emplace_back(type, std::make_shared<std::vector<Handler>>());
    else if (std::find(handlers->list->begin(), handlers->list->end(), handler) != handlers->list->end())
        return;
    else if (handlers->list.use_count() > 1)
        handlers->list = std::make_shared<std::vector<Handler>>(*handlers->list);
    handlers->list->push_back(std::move(handler));
}

void EventDispatcher::Remove(EventType type, const Handler& handler) {
    Handlers* handlers = Find(type);
    if (!handlers)
        return;
    const auto found = std::find(handlers->list->begin(), handlers->list->end(), handler);
    if (found == handlers->list->end())
        return;
    const auto index = found - handlers->list->begin();
    if (handlers->list.use_count() > 1)
        handlers->list = std::make_shared<std::vector<Handler>>(*handlers->list);
    handlers->list->erase(handlers->list->begin() + index);
    if (handlers->list->empty())
        handlersByType.erase(handlersByType.begin() + (handlers - handlersByType.data()));
}

void EventDispatcher::InvokeHandlers(EventType type, EventArgs& args) {
    const Handlers* handlers = Find(type);
    if (!handlers)
        return;
    const std::shared_ptr<const std::vector<Handler>> list = handlers->list;
    for (const Handler& handler : *list) {
        try {
            if (const auto* listener = std::get_if<GenericEventListener>(&handler))
                (*listener)(args);
            else
                std::get<Callback<void()>>(handler)();
        } catch (...) {
            NLog::CurrentFatalError("Exception caught while executing an EventDispatcher handler");
        }
    }
}

} // namespace Kavrin::Util::EventManagement
