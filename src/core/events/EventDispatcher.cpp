/*
 * Keeps a list of handlers for each event type, runs them, and hands the event on to the parent
 * source. Subscribe and Unsubscribe log and drop empty arguments, then lead to Add and Remove.
 * Dispatch walks a shared hold on the list, and Write copies a list that is being walked, so
 * handlers may subscribe and unsubscribe while they run.
 */
#include "core/events/EventDispatcher.h"

#include "core/logger/NLog.h"
#include "platform/base/Log.h"

#include <algorithm>

namespace Kavrin::Util::EventManagement {

namespace {

template <class Handler>
void Invoke(const Handler& handler, EventManager::EventArgs& args) {
    try {
        if (const auto* listener = std::get_if<EventManager::GenericEventListener>(&handler))
            (*listener)(args);
        else
            std::get<Callback<void()>>(handler)();
    } catch (...) {
        NLog::CurrentFatalError("Exception caught while executing an EventDispatcher handler");
    }
}

} // namespace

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
    // With the defaults of EventArgs: the event bubbles and can be consumed.
    Dispatch(type, EventArgs(target));
}

void EventDispatcher::Dispatch(EventType type, EventArgs& args) {
    if (!type)
        return EngineLog::Warning("Can't dispatch event with null eventType.");
    // Handlers may destroy this source.
    const Ref<IEventDispatcher> source = target;
    args.SetCurrentTarget(source);
    if (const Entry* entry = Find(type)) {
        // Copies no handlers, only raises the count. The entry itself may move or vanish while
        // they run.
        const HandlerList list = entry->list;
        for (const Handler& handler : list.Read())
            Invoke(handler, args);
    }
    // This dispatcher may be gone by now, so only locals are read from here on.
    if (!args.bubbles || args.Consumed() || !source)
        return;
    if (const Ref<IEventDispatcher> parent = source->ParentEventDispatcher())
        parent->Dispatch(type, args);
}

Ref<IEventDispatcher> EventDispatcher::ParentEventDispatcher() const {
    // Without an owner or an override this is the top; asking the target would call this method
    // again without end.
    return target == this ? nullptr : target->ParentEventDispatcher();
}

std::vector<EventDispatcher::Handler>& EventDispatcher::HandlerList::Write() {
    // During one dispatch there are two holders: the dispatch keeps the old block, and this list
    // takes the copy.
    if (block->holders > 1) {
        HandlerList copy;
        copy.block->handlers = block->handlers;
        *this = copy;
    }
    return block->handlers;
}

// The pointer is good only until an entry is added or erased.
EventDispatcher::Entry* EventDispatcher::Find(EventType type) {
    for (Entry& entry : entries)
        if (entry.type == type)
            return &entry;
    return nullptr;
}

void EventDispatcher::Add(EventType type, Handler handler) {
    Entry* entry = Find(type);
    if (!entry)
        entry = &entries.emplace_back(type);
    // Looks through Read first, so that a duplicate never causes a copy.
    if (const auto& held = entry->list.Read(); std::find(held.begin(), held.end(), handler) != held.end())
        return;
    std::vector<Handler>& handlers = entry->list.Write();
    // Before it grows, those whose objects are gone leave.
    if (handlers.size() == handlers.capacity())
        std::erase_if(handlers, [](const Handler& other) {
            return std::visit([](const auto& callback) { return callback.IsTargetGone(); }, other);
        });
    handlers.push_back(std::move(handler));
}

void EventDispatcher::Remove(EventType type, const Handler& handler) {
    Entry* entry = Find(type);
    if (!entry)
        return;
    std::erase(entry->list.Write(), handler);
    // No entry stays without handlers, which keeps the search in Find short.
    if (entry->list.Read().empty())
        entries.erase(entries.begin() + (entry - entries.data()));
}

} // namespace Kavrin::Util::EventManagement
