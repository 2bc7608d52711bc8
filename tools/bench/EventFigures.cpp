#include "Figure.h"
#include "core/events/EventDispatcher.h"

#include <memory>
#include <thread>

using namespace Kavrin::Util::EventManagement;

namespace {

const EventManager::EventType Changed = EventManager::CreateEventType("Changed");

struct Listener {
    int calls = 0;

    void OnChanged(EventManager::EventArgs&) { ++calls; }
};

struct Event {
    EventDispatcher source;
    EventManager::EventArgs args{&source};
    std::vector<Listener> listeners;
    std::vector<std::function<void(EventManager::EventArgs&)>> functions;

    explicit Event(int handlerCount) : listeners(std::size_t(handlerCount)) {
        for (Listener& listener : listeners) {
            source.Subscribe(Changed, Bind<&Listener::OnChanged>(&listener));
            functions.push_back([&listener](EventManager::EventArgs& args) { listener.OnChanged(args); });
        }
    }
};

FigureRegistration RegisterFigure(int handlerCount) {
    const std::string name = "event-" + std::to_string(handlerCount);
    return {name, [name, handlerCount] {
                const auto event = std::make_shared<Event>(handlerCount);
                // The game has threads, and counts of shared objects cost more from the first one on.
                std::thread([] {}).join();
                return Figure{.name = name,
                              .ours = [event] { event->source.Dispatch(Changed, event->args); },
                              .reference =
                                  [event] {
                                      for (const auto& function : event->functions)
                                          function(event->args);
                                  },
                              .mostRatio = 3,
                              .referenceText = "a vector of std::function"};
            }};
}

const FigureRegistration One = RegisterFigure(1);
const FigureRegistration Ten = RegisterFigure(10);
const FigureRegistration Hundred = RegisterFigure(100);

} // namespace
