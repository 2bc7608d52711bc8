#include "core/containers/OrderedList.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace Kavrin::Util::BaseLib {
namespace {

template <class Sequence>
std::vector<int> ItemsOf(const Sequence& sequence) {
    std::vector<int> items;
    for (const int item : sequence)
        items.push_back(item);
    return items;
}

bool IsEven(int item) { return item % 2 == 0; }

class OrderedListTest : public testing::Test {
protected:
    int comparisons = 0;
    OrderedList<int> list{[this](int a, int b) {
        ++comparisons;
        return a - b;
    }};
};

TEST_F(OrderedListTest, SortsOnceAndOnlyWhenPositionsMatter) {
    list.AddRange(std::vector{3, 1, 4});
    list.Add(2);
    EXPECT_TRUE(list.Contains(3));
    EXPECT_EQ(list.Count(), 4);
    EXPECT_EQ(comparisons, 0);
    EXPECT_EQ(list[0], 1);

    comparisons = 0;
    EXPECT_TRUE(list.Remove(3));
    EXPECT_EQ(ItemsOf(list), (std::vector<int>{1, 2, 4}));
    EXPECT_EQ(list.IndexOf(4), 2);
    EXPECT_EQ(comparisons, 0);

    list.Add(0);
    list.RemoveAt(1);
    list.RemoveRange(1, 2);
    EXPECT_EQ(ItemsOf(list), (std::vector<int>{0}));
    EXPECT_THROW(list.RemoveRange(0, 2), ArgumentOutOfRangeException);
    EXPECT_THROW(list[1], ArgumentOutOfRangeException);
}

TEST_F(OrderedListTest, IsWalkedBothWaysAndInPart) {
    list.AddRange(std::vector{4, 1, 3, 2});
    EXPECT_EQ(ItemsOf(list.Reverse()), (std::vector<int>{4, 3, 2, 1}));
    EXPECT_EQ(ItemsOf(list.Where(IsEven)), (std::vector<int>{2, 4}));
    EXPECT_EQ(ItemsOf(list.Where(IsEven, true)), (std::vector<int>{4, 2}));
    EXPECT_TRUE(ItemsOf(list.Where([](int) { return false; }, true)).empty());
    EXPECT_EQ(list.CountElements(IsEven), 2);
    EXPECT_EQ(list.CountElements(nullptr), 4);
}

TEST_F(OrderedListTest, LoopsNoticeChanges) {
    list.AddRange(std::vector{1, 2});
    const auto changing = [this](auto change) {
        return [this, change] {
            for ([[maybe_unused]] const int item : list)
                change();
        };
    };
    changing([this] { list.ForceSort(); })();
    EXPECT_THROW(changing([this] { list.Remove(99); })(), InvalidOperationException);
    try {
        changing([this] { list.Add(3); })();
        FAIL();
    } catch (const InvalidOperationException& exception) {
        EXPECT_EQ(exception.Message(), "Collection was modified; enumeration operation may not execute.");
    }
}

TEST(OrderedListPool, TakesListsBackEmpty) {
    OrderedListPool<int> pool([](int a, int b) { return b - a; }, 1);
    const Ptr<OrderedList<int>> list = pool.Fetch();
    list->AddRange(std::vector{1, 2});
    EXPECT_EQ((*list)[0], 2);
    pool.Release(list);
    EXPECT_EQ(pool.Fetch(), list);
    EXPECT_EQ(list->Count(), 0);
}

TEST(OrderedList, GoesOnWithAComparisonThatFails) {
    static int reports = 0;
    NLog::AddFatalErrorHandler(
        [](const std::string&, const std::string&, const std::string&, const Object*) { ++reports; });
    OrderedList<int> list([](int, int) -> int { throw std::runtime_error("no depth"); });
    list.AddRange(std::vector{3, 1, 2});
    EXPECT_EQ(list[0], 3);
    EXPECT_EQ(reports, 1);
    EXPECT_EQ(ItemsOf(list), (std::vector<int>{3, 1, 2}));
    EXPECT_EQ(reports, 2) << "it tries again at every read";
}

} // namespace
} // namespace Kavrin::Util::BaseLib
