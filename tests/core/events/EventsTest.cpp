/*
 * Exercises event dispatchers that keep handlers per event type and pass an event on from parent
 * to parent. The arguments travel along with the event: they know the original target, the current
 * one and the chain passed so far, and a handler can consume them to stop the climb. Listeners
 * write their letters into one string, so the order of calls can be compared. The safe subscriber
 * gathers subscriptions to dispatchers and delegates and drops them together.
 */
#include "core/events/EventDispatcher.h"
#include "core/events/SafeSubscriber.h"
#include "platform/base/Exception.h"
#include "platform/base/Log.h"

#include <gtest/gtest.h>

using namespace Kavrin::Util::EventManagement;

namespace {

const EventManager::EventType Scored = EventManager::CreateEventType("Scored");
// The same name on purpose: types differ by ID, not by name. The ID test also needs this one to be
// created directly after Scored.
const EventManager::EventType Missed = EventManager::CreateEventType("Scored");

struct Source : EventDispatcher {
    explicit Source(Source* parent = nullptr) : parent(parent) {}
    // The climb of an event follows this parent, and a null parent ends it.
    Ref<IEventDispatcher> ParentEventDispatcher() const override { return parent; }
    Ref<Source> parent;
};
// A type of its own, so that a search of the chain by type can tell whether the event came this
// far.
struct Stadium : Source {};

struct Listener {
    std::string& calls;
    char name;
    std::function<void(EventManager::EventArgs&)> then = [](auto&) {};

    void OnEvent() { calls += name; }
    void OnEventWithArgs(EventManager::EventArgs& args) {
        calls += name;
        then(args);
    }
};

auto WithArgs(Listener& listener) { return Bind<&Listener::OnEventWithArgs>(&listener); }
auto WithoutArgs(Listener& listener) { return Bind<&Listener::OnEvent>(&listener); }

struct Events : testing::Test {
    std::string calls;
    Listener a{calls, 'a'}, b{calls, 'b'}, c{calls, 'c'};
    Source stand;
    // Whatever goal dispatches climbs to stand unless it is consumed or told not to bubble.
    Source goal{&stand};

    std::string CallsOf(IEventDispatcher& source, EventManager::EventType type = Scored) {
        calls.clear();
        source.Dispatch(type);
        return calls;
    }
};

TEST_F(Events, EachTypeIsAnotherOne) {
    EXPECT_NE(Scored, Missed);
    EXPECT_EQ(Missed.ID(), Scored.ID() + 1);
    EXPECT_EQ(Missed.EventName(), "Scored");
}

TEST_F(Events, HandlersAreASetForEachType) {
    goal.Subscribe(Scored, WithArgs(a));
    goal.Subscribe(Scored, WithArgs(a));
    goal.Subscribe(Scored, WithoutArgs(a)); // another handler than the one with arguments
    goal.Subscribe(Missed, WithoutArgs(b));
    goal.Subscribe(Scored, WithoutArgs(c));
    EXPECT_EQ(CallsOf(goal), "aac");
    EXPECT_EQ(CallsOf(goal, Missed), "b");
    goal.Unsubscribe(Scored, WithArgs(a));
    // Here b was never subscribed to this type, so the call has no effect.
    goal.Unsubscribe(Scored, WithArgs(b));
    EXPECT_EQ(CallsOf(goal), "ac");
    goal.Unsubscribe(Scored, WithoutArgs(a));
    goal.Unsubscribe(Scored, WithoutArgs(c));
    EXPECT_EQ(CallsOf(goal), "");
    EXPECT_EQ(CallsOf(goal, Missed), "b");
}

TEST_F(Events, MissingArgumentsAreLogged) {
    LogCollector log;
    goal.Subscribe(Scored, Callback<void()>());
    goal.Unsubscribe(EventManager::EventType(), WithoutArgs(a));
    goal.Dispatch(EventManager::EventType());
    // Three messages are expected but two warnings, so one of the messages is logged at another
    // level.
    EXPECT_EQ(log.Count(LogLevel::Warning), 2);
    EXPECT_TRUE(log.Contains("Subscribing with irregular (null) arguments."));
    EXPECT_TRUE(log.Contains("Unsubscribing with irregular (null) arguments."));
    EXPECT_TRUE(log.Contains("Can't dispatch event with null eventType."));
}

TEST_F(Events, ADispatchCallsTheHandlersThatItBeganWith) {
    // The pass works on the handlers present when it began: b still runs although a has just
    // removed it, and c has to wait for the next dispatch, which then finds c alone.
    a.then = [&](auto&) {
        goal.Unsubscribe(Scored, WithArgs(a));
        goal.Unsubscribe(Scored, WithArgs(b));
        goal.Subscribe(Scored, WithArgs(c));
    };
    goal.Subscribe(Scored, WithArgs(a));
    goal.Subscribe(Scored, WithArgs(b));
    EXPECT_EQ(CallsOf(goal), "ab");
    EXPECT_EQ(CallsOf(goal), "c");
}

TEST_F(Events, BubbleUntilConsumed) {
    // A component forwards to a dispatcher of its own; handlers see the component.
    struct Component : Source {
        using Source::Source;
        using IEventDispatcher::Dispatch;
        void Subscribe(EventType type, GenericEventListener handler) override { inner.Subscribe(type, handler); }
        void Dispatch(EventType type, EventArgs& args) override { inner.Dispatch(type, args); }
        void Dispatch(EventType type) override { inner.Dispatch(type); }
        // Built with the component as its owner, so the handlers see the component as target, and
        // the climb goes on from the component's parent.
        EventDispatcher inner{this};
    };
    Stadium stadium;
    // The path is now component, goal, stand, stadium. No handler sits on goal, so the event
    // passes through it silently.
    stand.parent = &stadium;
    Component component(&goal);
    std::vector<IEventDispatcher*> targets;
    const auto note = [&](EventManager::EventArgs& args) {
        EXPECT_EQ(args.OriginalTarget(), &component);
        targets.push_back(args.CurrentTarget().Get());
    };
    a.then = note;
    b.then = [&](EventManager::EventArgs& args) {
        note(args);
        EXPECT_EQ(args.GetFirstInPropagationChain<Source>(), &component);
        // Stadium is also a Source, so a chain built in advance would end there. The chain holds
        // just what the event has reached.
        EXPECT_EQ(args.GetLastInPropagationChain<Source>(), &stand);
        EXPECT_EQ(args.GetAllInPropagationChain<Source>([&](Source& source) { return &source != &goal; }).size(), 2u);
        EXPECT_FALSE(args.GetFirstInPropagationChain<Stadium>());
        // Consuming stops the climb but not the other handlers on the same dispatcher: a still
        // runs on stand, while c on the stadium does not, hence "aba".
        args.Consume();
    };
    component.Subscribe(Scored, WithArgs(a));
    stand.Subscribe(Scored, WithArgs(b));
    stand.Subscribe(Scored, WithArgs(a));
    stadium.Subscribe(Scored, WithoutArgs(c));

    EXPECT_EQ(CallsOf(component), "aba");
    EXPECT_EQ(targets, (std::vector<IEventDispatcher*>{&component, &stand, &stand}));

    calls.clear();
    // With false as the last argument the event cannot be consumed, so c on the stadium is reached
    // as well. A temporary cannot bind to EventArgs&, so the call needs an overload that the using
    // declaration brings in from IEventDispatcher.
    component.Dispatch(Scored, EventManager::EventArgs(&component, true, false));
    EXPECT_EQ(calls, "abac");
    calls.clear();
    // Here false turns bubbling off, and the event stays with the component.
    component.Dispatch(Scored, EventManager::EventArgs(&component, false));
    EXPECT_EQ(calls, "a");
}

TEST_F(Events, AFailingHandlerStopsNothing) {
    LogCollector log;
    a.then = [](auto&) { throw NullReferenceException("no keeper"); };
    goal.Subscribe(Scored, WithArgs(a));
    goal.Subscribe(Scored, WithArgs(b));
    stand.Subscribe(Scored, WithArgs(c));
    // The failure in a keeps neither b on the same dispatcher nor c on the parent from running.
    EXPECT_EQ(CallsOf(goal), "abc");
    EXPECT_EQ(log.Count(LogLevel::Exception), 1);
    EXPECT_TRUE(log.Contains("Exception caught while executing an EventDispatcher handler: no keeper"));
}

TEST_F(Events, AHandlerMayDestroyTheSource) {
    auto source = std::make_unique<Source>(&stand);
    // The dispatch must hold its handlers by itself, since b is called after the source is gone.
    a.then = [&](auto&) { source.reset(); };
    source->Subscribe(Scored, WithArgs(a));
    source->Subscribe(Scored, WithArgs(b));
    source->Dispatch(Scored);
    EXPECT_EQ(calls, "ab");
}

TEST_F(Events, ASafeSubscriberDropsEverythingAtOnce) {
    SafeSubscriber subscriber;
    auto gone = std::make_unique<Source>();
    subscriber.SafeSubscribe(gone.get(), Scored, WithArgs(a));
    subscriber.SafeSubscribe(&goal, Scored, WithArgs(a));
    subscriber.SafeSubscribe(&goal, Scored, WithoutArgs(a));
    // A null dispatcher is skipped, so callers need not check for one.
    subscriber.SafeSubscribe(nullptr, Scored, WithoutArgs(a));
    Kavrin::Util::BaseLib::NDelegate<> delegate;
    subscriber.SafeSubscribe(delegate, WithoutArgs(a));
    goal.Subscribe(Scored, WithArgs(b));
    // The subscriber must notice that this source is gone when it later unsubscribes.
    gone.reset();
    EXPECT_EQ(CallsOf(goal), "aab");
    subscriber.UnsubscribeAll();
    EXPECT_EQ(CallsOf(goal), "b");
    delegate.Dispatch();
    // The string still holds the b from the dispatch of goal, and the delegate has added nothing
    // to it.
    EXPECT_EQ(calls, "b");
}

} // namespace
