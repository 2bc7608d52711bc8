#pragma once

#include "platform/base/Callback.h"

#include <functional>
#include <string>
#include <vector>

namespace Kavrin::Util::EventManagement {

class IEventDispatcher;

class EventManager {
public:
    // What happened. Each one that is created is another type, whatever its name; a default one is none.
    class EventType {
    public:
        EventType() = default;

        int ID() const { return Checked().id; }
        // Only for logs.
        const std::string& EventName() const { return Checked().name; }

        explicit operator bool() const { return data != nullptr; }
        friend bool operator==(EventType, EventType) = default;

    private:
        friend class EventManager;
        struct Data {
            int id;
            std::string name;
        };

        explicit EventType(const Data* data) : data(data) {}
        const Data& Checked() const {
            if (!data) [[unlikely]]
                ThrowNoneReference();
            return *data;
        }

        const Data* data = nullptr;
    };

    // Made once for each event, as a constant beside the class that dispatches it:
    //     inline static const EventManager::EventType Selected = EventManager::CreateEventType("Selected");
    static EventType CreateEventType(std::string eventName = {});

    // What handlers get to know. Events with more to tell derive from it.
    class EventArgs {
    public:
        explicit EventArgs(Ref<IEventDispatcher> target, bool bubbles = true, bool cancelable = true);
        virtual ~EventArgs() = default;

        bool cancelable;
        bool bubbles; // goes on to the parent source

        // The source on which the event was first dispatched.
        const Ref<IEventDispatcher>& OriginalTarget() const { return originalTarget; }
        void SetOriginalTarget(Ref<IEventDispatcher> value) { originalTarget = std::move(value); }
        // The source whose handlers run now.
        const Ref<IEventDispatcher>& CurrentTarget() const { return currentTarget; }
        void SetCurrentTarget(Ref<IEventDispatcher> value) { currentTarget = std::move(value); }

        bool Consumed() const { return consumed; }
        // Stops the bubbling; the other handlers of the same source still run.
        void Consume() { consumed = consumed || cancelable; }

        // The sources of one kind that the event has passed, from the original to the current target.
        template <class T>
        Ref<T> GetFirstInPropagationChain(const std::function<bool(T&)>& match = nullptr) const;
        template <class T>
        Ref<T> GetLastInPropagationChain(const std::function<bool(T&)>& match = nullptr) const;
        template <class T>
        std::vector<Ref<T>> GetAllInPropagationChain(const std::function<bool(T&)>& match = nullptr) const;

    private:
        // Until the visitor returns false.
        void VisitPropagationChain(const std::function<bool(IEventDispatcher&)>& visit) const;

        Ref<IEventDispatcher> originalTarget;
        Ref<IEventDispatcher> currentTarget;
        bool consumed = false;
    };

    using GenericEventListener = Callback<void(EventArgs&)>;
};

// Every event source. Handlers come with or without arguments and are a set for each event type.
class IEventDispatcher {
public:
    using EventArgs = EventManager::EventArgs;
    using EventType = EventManager::EventType;
    using GenericEventListener = EventManager::GenericEventListener;

    virtual ~IEventDispatcher() = default;

    virtual void Subscribe(EventType type, GenericEventListener handler) = 0;
    virtual void Subscribe(EventType type, Callback<void()> handler) = 0;
    virtual void Unsubscribe(EventType type, const GenericEventListener& handler) = 0;
    virtual void Unsubscribe(EventType type, const Callback<void()>& handler) = 0;

    virtual void Dispatch(EventType type) = 0;
    virtual void Dispatch(EventType type, EventArgs& args) = 0;
    void Dispatch(EventType type, EventArgs&& args) { Dispatch(type, args); }

    // Where events bubble to; none at the top.
    virtual Ref<IEventDispatcher> ParentEventDispatcher() const = 0;

    virtual const Lifetime& GetLifetime() const = 0;
};

template <class T>
std::vector<Ref<T>> EventManager::EventArgs::GetAllInPropagationChain(const std::function<bool(T&)>& match) const {
    std::vector<Ref<T>> found;
    VisitPropagationChain([&](IEventDispatcher& source) {
        if (T* object = dynamic_cast<T*>(&source); object && (!match || match(*object)))
            found.push_back(object);
        return true;
    });
    return found;
}

template <class T>
Ref<T> EventManager::EventArgs::GetFirstInPropagationChain(const std::function<bool(T&)>& match) const {
    Ref<T> found;
    VisitPropagationChain([&](IEventDispatcher& source) {
        if (T* object = dynamic_cast<T*>(&source); object && (!match || match(*object)))
            found = object;
        return !found;
    });
    return found;
}

template <class T>
Ref<T> EventManager::EventArgs::GetLastInPropagationChain(const std::function<bool(T&)>& match) const {
    const std::vector<Ref<T>> all = GetAllInPropagationChain<T>(match);
    return all.empty() ? nullptr : all.back();
}

} // namespace Kavrin::Util::EventManagement

template <>
struct std::hash<Kavrin::Util::EventManagement::EventManager::EventType> {
    std::size_t operator()(Kavrin::Util::EventManagement::EventManager::EventType type) const {
        return type ? std::size_t(type.ID()) : 0;
    }
};
