#include "platform/base/Callback.h"
#include "platform/base/Exception.h"

#include <gtest/gtest.h>

#include <new>

namespace {

struct Counter {
    int count = 0;
    Lifetime lifetime;

    void Add(int number) { count += number; }
    void Subtract(int number) { count -= number; }
    int Count() const { return count; }
    const Lifetime& GetLifetime() const { return lifetime; }
};

TEST(Callback, EqualsAnotherOfTheSameMethodAndObject) {
    Counter counter, other;
    const auto add = Bind<&Counter::Add>(&counter);
    EXPECT_EQ(add, Bind<&Counter::Add>(&counter));
    EXPECT_EQ(add.Hash(), Bind<&Counter::Add>(&counter).Hash());
    EXPECT_NE(add, Bind<&Counter::Subtract>(&counter));
    EXPECT_NE(add, Bind<&Counter::Add>(&other));
    EXPECT_EQ(Callback<void()>(), nullptr);

    const auto lambda = Bind(&counter, [&] { counter.Add(1); });
    const auto copy = lambda;
    EXPECT_EQ(lambda, copy);
    EXPECT_NE(lambda, Bind(&counter, [&] { counter.Add(1); }));
}

TEST(Callback, DoesNothingOnceItsObjectIsGone) {
    alignas(Counter) char memory[sizeof(Counter)];
    auto* counter = new (memory) Counter;
    const Ref<Counter> reference = counter;
    const auto add = Bind<&Counter::Add>(counter);
    const auto count = Bind<&Counter::Count>(counter);
    const auto lambda = Bind(counter, [counter] { counter->Add(10); });
    add(5);
    EXPECT_EQ(count(), 5);
    counter->~Counter();

    // The next one stands in the same place, and is another object all the same.
    counter = new (memory) Counter;
    add(5);
    lambda();
    EXPECT_EQ(counter->count, 0);
    EXPECT_EQ(count(), 0);
    EXPECT_TRUE(add.IsTargetGone());
    EXPECT_NE(add, Bind<&Counter::Add>(counter));
    EXPECT_FALSE(reference);
    EXPECT_NE(reference, counter);
    EXPECT_THROW(reference->Add(1), MissingReferenceException);
    EXPECT_THROW(*Ref<Counter>(), NullReferenceException);
    counter->~Counter();
}

TEST(Callback, KeepsSharedDataAndWhatALambdaHolds) {
    auto counter = MakePtr<Counter>();
    const std::weak_ptr<Counter> watched = counter.Shared();
    auto add = Bind<&Counter::Add>(counter);
    EXPECT_EQ(add, Bind<&Counter::Add>(counter));
    counter = nullptr;
    add(5);
    EXPECT_EQ(watched.lock()->count, 5);
    add = nullptr;
    EXPECT_TRUE(watched.expired());

    // A handler may drop itself while it runs.
    Callback<void()> handler;
    std::string text = "a text that is too long to be stored in place";
    std::string seen;
    handler = Bind([&handler, &seen, text] {
        handler = nullptr;
        seen = text;
    });
    handler();
    EXPECT_EQ(seen, text);
}

} // namespace
