#include "core/containers/Comparers.h"
#include "core/containers/DoubleBuffered.h"
#include "core/containers/LimitedSizeDictionary.h"
#include "core/containers/LookupFactory.h"
#include "core/containers/NLazy.h"
#include "core/containers/Range.h"

#include <gtest/gtest.h>

#include <string>

namespace Kavrin::Util::BaseLib {
namespace {

TEST(LimitedSizeDictionary, EvictsTheOldestWhateverWasRead) {
    std::string released;
    LimitedSizeDictionary<std::string, int> cache(3, nullptr, [&](int value) { released += std::to_string(value); });
    EXPECT_TRUE(cache.Put("a", 1));
    EXPECT_TRUE(cache.Put("b", 2));
    EXPECT_TRUE(cache.Put("a", 3));
    EXPECT_EQ(cache.Get("a"), 1);
    EXPECT_TRUE(cache.Put("d", 4));
    EXPECT_EQ(released, "1");
    EXPECT_EQ(cache.Get("a"), 3);
    EXPECT_EQ(cache.Remove("b"), 2);
    EXPECT_EQ(cache.Remove("b"), 0);
    EXPECT_TRUE(cache.Put("e", 5));
    EXPECT_EQ(released, "1") << "removing made room, and released nothing";
    cache.Clear();
    EXPECT_EQ(released, "1345");
}

TEST(LimitedSizeDictionary, KeepsItsBudgetWhenValuesChangeTheirSize) {
    // As textures do that somebody else destroys.
    std::vector<float> sizes{4, 4, 4, 8, 11};
    LimitedSizeDictionary<int, int> cache(10, [&](int value) { return sizes[std::size_t(value)]; });
    EXPECT_TRUE(cache.Put(0, 0));
    EXPECT_TRUE(cache.Put(1, 1));
    sizes[0] = 0;
    EXPECT_TRUE(cache.Put(2, 2));
    EXPECT_EQ(cache.Remove(1), 1) << "one eviction was enough";
    EXPECT_TRUE(cache.Put(3, 3));
    EXPECT_FALSE(cache.Put(4, 4));
    EXPECT_EQ(cache.Get(3), 3);
}

TEST(DoubleBuffered, WorkAddedWhileProcessingComesNext) {
    DoubleBufferedHashSet<int> work;
    work.secondary = {1, 2, 3};
    std::vector<int> done;
    while (work.Count() > 0) {
        work.Swap();
        for (const int item : work.primary) {
            done.push_back(item);
            if (item == 1)
                work.secondary.Add(10);
            if (item == 2)
                work.RemoveFromBoth(3);
        }
        work.primary.Clear();
    }
    EXPECT_EQ(done, (std::vector<int>{1, 2, 10}));

    work.primary = {1, 2, 3};
    work.secondary = {2, 9};
    EXPECT_EQ(work.Count(), 5);
    work.Substract();
    EXPECT_EQ(work.Count(), 2);
    work.secondary = {3, 4};
    work.Combine();
    EXPECT_EQ(work.Count(), 3);
    EXPECT_TRUE(work.secondary.IsEmpty());

    DoubleBufferedList<int> list{{1, 2, 1}, {1, 3}};
    list.RemoveFromBoth(list.primary.front());
    list.Combine();
    EXPECT_EQ(list.primary, (std::vector<int>{2, 1, 3}));
}

TEST(LookupFactory, MakesEachValueOnce) {
    struct Session {
        int requests = 0;
    };
    LookupFactory<int, Ptr<Session>> sessions;
    const Ptr<Session> first = sessions[7];
    first->requests = 3;
    EXPECT_EQ(sessions[7], first);
    EXPECT_NE(sessions[8], first);

    int made = 0;
    LookupFactory<std::string, int> numbers([&] { return ++made; });
    EXPECT_EQ(numbers["a"], 1);
    EXPECT_EQ(numbers["b"], 2);
    EXPECT_EQ(numbers["a"], 1);
}

TEST(NLazy, RemembersThatNothingWasFound) {
    NLazy<std::string> lookup;
    EXPECT_FALSE(lookup.IsAssigned());
    lookup = std::string();
    EXPECT_TRUE(lookup.IsAssigned());
    lookup.ClearValue();
    EXPECT_FALSE(lookup.IsAssigned());
}

TEST(Range, IncludesItsEnds) {
    const Range<int> range{1, 5};
    const struct { int value, clamped; } cases[] = {{0, 1}, {1, 1}, {3, 3}, {5, 5}, {7, 5}};
    for (const auto& c : cases) {
        EXPECT_EQ(range.Clamp(c.value), c.clamped);
        EXPECT_EQ(range.IsInRange(c.value), c.value == c.clamped);
    }
}

TEST(Comparers, OrderByAFunctionAndRefuseNone) {
    const Comparison<int> ascending = [](int a, int b) { return a - b; };
    EXPECT_LT(ComparisonComparer<int>(ascending).Compare(1, 2), 0);
    EXPECT_GT(ReverseComparer<int>(ascending).Compare(1, 2), 0);
    EXPECT_THROW(ReverseComparer<int>(nullptr), ArgumentNullException);
    try {
        ComparisonComparer<int>(ascending).SetComparison(nullptr);
        FAIL();
    } catch (const ArgumentNullException& exception) {
        EXPECT_EQ(exception.Message(), "Comparison is null.");
    }
}

} // namespace
} // namespace Kavrin::Util::BaseLib
