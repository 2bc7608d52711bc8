#pragma once

#include "core/events/EventManager.h"

#include <variant>
#include <vector>

namespace Kavrin::Util::EventManagement {

// An event source: as a base class, or as a member that its owner forwards to. The handlers of a type run in the order
// in which they came, as they were when the dispatch began; one that throws is reported, and the next one runs. Then the
// event goes on to the parent, until a source has none or a handler consumed it. For the main thread.
class EventDispatcher : public IEventDispatcher {
public:
    // Handlers see the owner as the event's target.
    explicit EventDispatcher(IEventDispatcher* owner = nullptr) : target(owner ? owner : this) {}
    EventDispatcher(const EventDispatcher&) = delete;
    EventDispatcher& operator=(const EventDispatcher&) = delete;

    void Subscribe(EventType type, GenericEventListener handler) override;
    void Subscribe(EventType type, Callback<void()> handler) override;
    void Unsubscribe(EventType type, const GenericEventListener& handler) override;
    void Unsubscribe(EventType type, const Callback<void()>& handler) override;

    using IEventDispatcher::Dispatch;
    void Dispatch(EventType type) override;
    void Dispatch(EventType type, EventArgs& args) override;

    Ref<IEventDispatcher> ParentEventDispatcher() const override;
    const Lifetime& GetLifetime() const override { return lifetime; }

private:
    using Handler = std::variant<GenericEventListener, Callback<void()>>;
    // Held by the dispatcher and by each dispatch that walks it. All are on the main thread, so a plain count will do.
    class HandlerList {
    public:
        HandlerList() : block(new Block) {}
        HandlerList(const HandlerList& other) : block(other.block) { ++block->holders; }
        HandlerList& operator=(HandlerList other) {
            std::swap(block, other.block);
            return *this;
        }
        ~HandlerList() {
            if (--block->holders == 0) [[unlikely]]
                delete block;
        }

        const std::vector<Handler>& Read() const { return block->handlers; }
        // Dispatches keep what they walk; the list goes on with a copy.
        std::vector<Handler>& Write();

    private:
        struct Block {
            std::vector<Handler> handlers;
            int holders = 1;
        };
        Block* block;
    };
    struct Entry {
        EventType type;
        HandlerList list;
    };

    Entry* Find(EventType type);
    void Add(EventType type, Handler handler);
    void Remove(EventType type, const Handler& handler);

    IEventDispatcher* target;
    std::vector<Entry> entries;
    Lifetime lifetime;
};

} // namespace Kavrin::Util::EventManagement
