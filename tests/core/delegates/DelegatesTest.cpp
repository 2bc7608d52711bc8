/*
 * Subscribes small listeners to plain and ordered delegates, dispatches, and reads back the order
 * of the calls as a string of letters. The listeners of a fixture append to one shared string, so
 * "bac" means that b ran first, then a, then c. Handlers may change, break or even destroy the
 * delegate that is calling them, and the tests fix what the running dispatch does then. The safe
 * subscriber at the end remembers its subscriptions, so that one call can undo them together.
 */
#include "core/delegates/NDelegateExtensions.h"
#include "core/delegates/NDelegateSafeSubscriber.h"
#include "platform/base/Exception.h"
#include "platform/base/Log.h"

#include <gtest/gtest.h>

#include <functional>

using namespace Kavrin::Util::BaseLib;

namespace {

// Notes who was called, and lets a handler do something more.
struct Listener {
    // A reference to the fixture's string, so that calls of several listeners stay in one
    // sequence.
    std::string& calls;
    char name;
    std::function<void()> then = [] {};

    void OnEvent() {
        calls += name;
        then();
    }
    void OnNumber(int number) { calls += name + std::to_string(number); }
};

// Builds a new callback on each call, so removal and duplicate checks work only because callbacks
// with the same method and target compare equal.
auto Handler(Listener& listener) { return Bind<&Listener::OnEvent>(&listener); }

struct Delegates : testing::Test {
    std::string calls;
    Listener a{calls, 'a'}, b{calls, 'b'}, c{calls, 'c'};

    template <class D>
    std::string CallsOf(D& delegate) {
        calls.clear();
        delegate.Dispatch();
        return calls;
    }
};

TEST_F(Delegates, HandlersAreASetInTheOrderInWhichTheyCame) {
    NDelegate<> delegate;
    EXPECT_EQ(CallsOf(delegate), "");
    // The second b adds nothing and b keeps its first place, which gives "bac".
    for (Listener* listener : {&b, &a, &b, &c})
        delegate += Handler(*listener);
    delegate += nullptr;
    EXPECT_EQ(CallsOf(delegate), "bac");
    delegate -= Handler(b);
    // Removing a handler that has already left is allowed and changes nothing.
    delegate -= Handler(b);
    EXPECT_EQ(CallsOf(delegate), "ac");

    NDelegate<int> numbers;
    numbers += Bind<&Listener::OnNumber>(&a);
    calls.clear();
    numbers.Dispatch(7);
    NDelegateExtensions::DispatchIfNotNull(&numbers, 8);
    NDelegateExtensions::DispatchIfNotNull(static_cast<NDelegate<int>*>(nullptr), 9);
    EXPECT_EQ(calls, "a7a8");
}

TEST_F(Delegates, ChangesDuringADispatchCountFromTheEndOfTheOutermostOne) {
    NDelegate<> delegate;
    int depth = 0;
    // The outer dispatch calls a, which queues its changes and dispatches again. The inner run
    // still sees a and b, then the outer run goes on with b: "a" + "ab" + "b". Afterwards the
    // changes apply in order, leaving c and then a, hence "ca". The depth check keeps a from
    // recursing without end.
    a.then = [&] {
        if (++depth > 1)
            return;
        delegate -= Handler(b);
        delegate += Handler(c);
        delegate -= Handler(a);
        delegate += Handler(a);
        delegate.Dispatch();
    };
    delegate += Handler(a);
    delegate += Handler(b);
    EXPECT_EQ(CallsOf(delegate), "aabb");
    EXPECT_EQ(CallsOf(delegate), "ca");
}

TEST_F(Delegates, AFailingHandlerIsReportedAndTheOthersRun) {
    NDelegate<> delegate;
    LogCollector log;
    a.then = [] { throw InvalidOperationException("no ball"); };
    // Even a thrown value that is not an exception class must be caught, so the log counts two
    // entries.
    b.then = [] { throw 5; };
    for (Listener* listener : {&a, &b, &c})
        delegate += Handler(*listener);
    EXPECT_EQ(CallsOf(delegate), "abc");
    EXPECT_EQ(log.Count(LogLevel::Exception), 2);
    EXPECT_TRUE(log.Contains("[NDelegate] Exception caught while executing an NDelegate handler: no ball"));
    // A failure does not unsubscribe the handler.
    EXPECT_EQ(CallsOf(delegate), "abc");
}

TEST_F(Delegates, AHandlerMayDestroyTheDelegate) {
    auto delegate = std::make_unique<NDelegate<>>();
    // The running dispatch has to keep its handlers alive without the delegate, because b is still
    // due after a has destroyed it.
    a.then = [&] { delegate.reset(); };
    *delegate += Handler(a);
    *delegate += Handler(b);
    delegate->Dispatch();
    EXPECT_EQ(calls, "ab");
}

TEST_F(Delegates, ListenersThatAreGoneLeave) {
    struct Passerby {
        void Look() {}
        const Lifetime& GetLifetime() const { return lifetime; }
        Lifetime lifetime;
    };
    std::weak_ptr<int> held[200];
    NOrderedDelegate<> delegate;
    // The passerby dies at the end of each round, and then the delegate's handler is the last
    // owner of the burden. Nothing is dispatched here, so subscribing itself has to clear out dead
    // handlers. A few may linger, hence the bound of 50 out of 200.
    for (auto& watched : held) {
        Passerby passerby;
        const auto burden = std::make_shared<int>(1);
        watched = burden;
        delegate += Bind(&passerby, [burden] {});
    }
    EXPECT_LT(std::count_if(std::begin(held), std::end(held), [](const auto& watched) { return !watched.expired(); }), 50);
}

TEST_F(Delegates, LowerOrdersRunFirst) {
    NOrderedDelegate<> delegate;
    delegate.Subscribe(400, Handler(a));
    delegate.Subscribe(-10, Handler(b));
    // Adding with += uses order 0, which puts c between -10 and 400.
    delegate += Handler(c);
    EXPECT_EQ(CallsOf(delegate), "bca");

    try {
        // A handler has one order at a time. The refused call leaves c at 0, and c has to be
        // removed before it can move to 500.
        delegate.Subscribe(5, Handler(c));
        FAIL();
    } catch (const Exception& exception) {
        EXPECT_EQ(exception.Message(), "Trying to subscribe same handler with different order (5) than it is already "
                                       "subscribed (0)");
    }
    EXPECT_EQ(CallsOf(delegate), "bca");
    delegate -= Handler(c);
    delegate.Subscribe(500, Handler(c));
    EXPECT_EQ(CallsOf(delegate), "bac");
}

TEST_F(Delegates, AHandlerAddedToALaterOrderStillRuns) {
    NOrderedDelegate<> delegate;
    delegate.Subscribe(1, Handler(c));
    // Order 1 has not been reached while a runs at order 0, so b joins the same dispatch, behind
    // c.
    a.then = [&] { delegate.Subscribe(1, Handler(b)); };
    delegate.Subscribe(0, Handler(a));
    EXPECT_EQ(CallsOf(delegate), "acb");
}

TEST_F(Delegates, ASafeSubscriberDropsEverythingAtOnce) {
    NDelegate<> plain;
    NOrderedDelegate<> ordered;
    auto gone = std::make_unique<NDelegate<>>();
    NDelegateSafeSubscriber subscriber;
    plain += Handler(b);
    subscriber.SafeSubscribe(plain, Handler(a));
    subscriber.SafeSubscribe(plain, Handler(a));
    subscriber.SafeSubscribe(*gone, Handler(a));
    subscriber.SafeSubscribe(ordered, 3, Handler(a));
    // This delegate dies before UnsubscribeAll, which must skip it instead of reaching into freed
    // memory.
    gone.reset();
    EXPECT_EQ(CallsOf(plain), "ba");
    EXPECT_EQ(CallsOf(ordered), "a");
    subscriber.UnsubscribeAll();
    EXPECT_EQ(CallsOf(plain), "b");
    EXPECT_EQ(CallsOf(ordered), "");

    // A kind of delegate the subscriber does not know is refused before its Subscribe is called,
    // or FAIL would report it.
    struct OtherDelegate : INDelegate<> {
        void Subscribe(Callback<void()>) override { FAIL(); }
        void Unsubscribe(const Callback<void()>&) override {}
        const Lifetime& GetLifetime() const override { return lifetime; }
        Lifetime lifetime;
    } other;
    EXPECT_THROW(subscriber.SafeSubscribe(other, Handler(a)), Exception);
}

} // namespace
