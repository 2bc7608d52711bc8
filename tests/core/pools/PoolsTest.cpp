/*
 * Follows numbered items through several pools to show which object is handed out, when the
 * callbacks run and what a failing callback leaves behind. Items are numbered in the order they
 * are made, so short strings of events reveal both identity and order. The last part puts a
 * reusable enumerator through nested loops and looks at the pool it returns to.
 */
#include "core/containers/ReusableEnumerator.h"
#include "core/pools/IndexedPool.h"
#include "core/pools/TrackingPool.h"
#include "platform/base/Log.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace Kavrin::Util::BaseLib {
namespace {

using Item = Ptr<int>;

// Makes 0, 1, 2, ...
std::function<Item()> Counting() {
    // The counter lives in the returned function, so each pool starts at 0 again.
    return [next = 0]() mutable { return MakePtr<int>(next++); };
}

TEST(Pools, HandOutWhatCameBackLast) {
    std::string events;
    // The two items made in advance are 0 and 1, and the pool works as a stack: 1 comes out first,
    // then 0, and only the third Fetch has to make 2.
    SimplePool<Item> pool(
        Counting(), 2, [&](const Item& item) { events += "r" + std::to_string(*item); },
        [&](const Item& item) { events += "f" + std::to_string(*item); });
    EXPECT_EQ(pool.Count(), 2);
    const Item one = pool.Fetch();
    const Item zero = pool.Fetch();
    pool.Fetch();
    pool.Release(one);
    pool.Release(zero);
    EXPECT_EQ(pool.Fetch(), zero);
    EXPECT_EQ(events, "f1f0f2r1r0f0");
    EXPECT_THROW(pool.Release(nullptr), ArgumentException);
    EXPECT_THROW(SimplePool<Item>(nullptr), ArgumentException);
}

TEST(Pools, ProcessFreeItemsAndSurviveOneThatFails) {
    LogCollector log;
    BasePool<Item> pool(Counting(), 3);
    std::string processed;
    pool.ProcessPoolItems(
        [&](const Item& item) {
            processed += std::to_string(*item);
            if (*item == 1)
                throw std::runtime_error("broken row");
        },
        2);
    // With a limit of 2, the top two items are processed from the lower one upward. The failure of
    // 1 is logged and doesn't keep 2 from its turn, and the order in the pool stays the same.
    EXPECT_EQ(processed, "12");
    EXPECT_TRUE(log.Contains("broken row"));
    EXPECT_EQ(*pool.Fetch(), 2);
    EXPECT_EQ(*pool.Fetch(), 1);
    EXPECT_EQ(*pool.Fetch(), 0);
}

TEST(TrackingPool, TakesBackOnlyWhatIsOut) {
    int failures = 0;
    TrackingPool<Item> pool(Counting(), 0, [&](const Item& item) {
        // The counter only moves for item 1, so the callback fails on the first attempt and
        // succeeds on the next.
        if (*item == 1 && failures++ == 0)
            throw std::runtime_error("can't hide it");
    });
    const Item first = pool.Fetch();
    pool.Fetch();
    pool.Fetch();
    EXPECT_THROW(pool.Release(MakePtr<int>(9)), ArgumentException);
    // A handler that fails must not lead to an object that two users get.
    EXPECT_THROW(pool.ReleaseAll(), std::runtime_error);
    pool.ReleaseAll();
    // Three free items after two attempts mean that none was lost or put back twice.
    EXPECT_EQ(pool.Count(), 3);
    EXPECT_TRUE(pool.ActiveItems().IsEmpty());
    EXPECT_THROW(pool.Release(first), ArgumentException);
}

TEST(IndexedPool, KeepsOneObjectForAnIndex) {
    std::string events;
    // The first callback runs on release and the second on fetch. Items made in advance pass
    // through release with index -1, as no index owns them yet.
    IndexedPool<Item> pool(
        Counting(), 2,
        [&](const Item& item, int index) { events += std::to_string(*item) + "<" + std::to_string(index) + " "; },
        [&](const Item& item, int index) { events += std::to_string(*item) + ">" + std::to_string(index) + " "; });
    const Item fifth = pool.Fetch(5);
    EXPECT_EQ(pool.Fetch(5), fifth);
    // With true, the fetch callback runs again for the object already held, hence the second "1>5"
    // below. The plain repeat above leaves no event.
    EXPECT_EQ(pool.Fetch(5, true), fifth);
    pool.Fetch(6);
    pool.Release(5);
    // Releasing an index that holds nothing does nothing.
    pool.Release(5);
    EXPECT_FALSE(pool.IsActive(5));
    pool.ReleaseAll();
    EXPECT_EQ(events, "0<-1 1<-1 1>5 1>5 0>6 1<5 0<6 ");
    EXPECT_EQ(pool.Count(), 2);
}

class Countdown : public ReusableEnumerator<int> {
public:
    void Reuse(int from) {
        // The start has to be in place before ResetImplementation copies it, or the loop would
        // count from the previous user's value.
        start = from;
        ReusableEnumerator::Reuse();
    }

private:
    bool MoveNextImplementation() override {
        current = next--;
        return current > 0;
    }
    void ResetImplementation() override { next = start; }
    void OnDispose() override { start = 0; }

    int start = 0;
};

TEST(Enumeration, ReturnsItsEnumeratorAlsoFromABrokenLoop) {
    std::vector<int> pairs;
    // The inner loop breaks off at 3 with its enumerator unfinished. It must still go back to the
    // pool, so that the three inner loops can share one object and the pool ends with two.
    for (const int outer : Enumeration<Countdown>(3))
        for (const int inner : Enumeration<Countdown>(5)) {
            if (inner == 3)
                break;
            pairs.push_back(outer * 10 + inner);
        }
    EXPECT_EQ(pairs, (std::vector<int>{35, 34, 25, 24, 15, 14}));
    EXPECT_EQ(EnumeratorFactory<Countdown>::Pool().Count(), 2) << "one for each of the two loops";
}

} // namespace
} // namespace Kavrin::Util::BaseLib
