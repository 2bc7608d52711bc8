#include "core/containers/BetterList.h"

#include <gtest/gtest.h>

#include <random>

#include <memory>
#include <stdexcept>

namespace Kavrin::Util::BaseLib {
namespace {

BetterList<int> ListOf(std::initializer_list<int> items) {
    BetterList<int> list;
    for (const int item : items)
        list.Add(item);
    return list;
}

std::vector<int> ItemsOf(const BetterList<int>& list) { return {list.buffer.begin(), list.buffer.begin() + list.size}; }

TEST(BetterList, GrowsInKnownSteps) {
    BetterList<int> list;
    EXPECT_EQ(list.Capacity(), 0);
    for (int i = 0; i < 65; ++i) {
        list.Add(i);
        EXPECT_EQ(list.Capacity(), i < 32 ? 32 : i < 64 ? 64 : 128);
    }

    BetterList<int> exact;
    exact.AddRange(7, 5);
    EXPECT_EQ(exact.Capacity(), 5);
    exact.Add(8);
    EXPECT_EQ(exact.Capacity(), 32);
    exact.MakeLargerThan(40);
    EXPECT_EQ(exact.Capacity(), 64);
    EXPECT_EQ(ItemsOf(exact), (std::vector<int>{7, 7, 7, 7, 7, 8}));

    exact.Release();
    exact.FillWith(1, 3);
    EXPECT_EQ(exact.Capacity(), 3);
    exact.CopyTo(exact);
    EXPECT_EQ(ItemsOf(exact), (std::vector<int>{1, 1, 1, 1, 1, 1}));
    exact.FillWith(2, 2);
    EXPECT_EQ(ItemsOf(exact), (std::vector<int>{2, 2, 1, 1, 1, 1}));
}

TEST(BetterList, InsertsAndRemovesAndClearsWhatItFrees) {
    BetterList<int> list = ListOf({1, 2, 3});
    list.Insert(-3, 0);
    list.Insert(99, 4);
    list.Insert(2, 9);
    EXPECT_EQ(ItemsOf(list), (std::vector<int>{0, 1, 9, 2, 3, 4}));
    EXPECT_TRUE(list.Remove(9));
    EXPECT_FALSE(list.Remove(9));
    list.RemoveAt(-1);
    list.RemoveAt(5);
    list.RemoveAt(0);
    EXPECT_EQ(ItemsOf(list), (std::vector<int>{1, 2, 3, 4}));
    EXPECT_EQ(list[4], 0) << "inside the buffer, past the size";
    EXPECT_THROW(list[32], IndexOutOfRangeException);

    EXPECT_EQ(list.RemoveAll([](int item) { return item % 2 == 0; }), 2);
    EXPECT_EQ(ItemsOf(list), (std::vector<int>{1, 3}));
    EXPECT_EQ(list[2], 0);
    EXPECT_EQ(list.Pop(), 3);
    EXPECT_EQ(list.Pop(), 1);
    EXPECT_EQ(list.Pop(), 0);

    // Callers empty it by hand; what is left over must not come back.
    list.size = 0;
    list.buffer[0] = 5;
    EXPECT_FALSE(list.Contains(5));
}

TEST(BetterList, SurvivesComparisonsThatFailOrContradictThemselves) {
    BetterList<std::shared_ptr<int>> list;
    for (int i = 0; i < 100; ++i)
        list.Add(std::make_shared<int>(i * 37 % 100));
    const auto before = list.buffer;
    int calls = 0;
    const auto failing = [&calls](const auto& a, const auto& b) {
        return ++calls == 50 ? throw std::runtime_error("no material") : *a - *b;
    };
    EXPECT_THROW(list.Sort(failing), std::runtime_error);
    EXPECT_EQ(list.buffer, before);

    std::minstd_rand random;
    for (int i = 0; i < 20; ++i)
        list.Sort([&random](const auto&, const auto&) { return int(random() % 3) - 1; });
    list.Sort([](const auto&, const auto&) { return -1; });
    for (int i = 0; i < 100; ++i)
        EXPECT_TRUE(list.Contains(before[std::size_t(i)]));

    list.Sort([](const auto& a, const auto& b) { return *a - *b; });
    for (int i = 0; i < 100; ++i)
        EXPECT_EQ(*list[i], i);
}

TEST(BetterList, ApproximateArraysAreSharedByLength) {
    BetterList<int> list = ListOf({1, 2, 3});
    EXPECT_EQ(list.ToApproximateArray(), (std::vector<int>{1, 2, 3, 0}));
    list.AddRange(4, 3);
    const auto* const eight = &list.ToApproximateArray();
    list.RemoveAt(0);
    EXPECT_EQ(&list.ToApproximateArray(), eight);
    EXPECT_EQ(*eight, (std::vector<int>{2, 3, 4, 4, 4, 0, 0, 0}));
    list.AddRange(1, 65536);
    EXPECT_EQ(&list.ToApproximateArray(), &list.buffer);
    list.Clear();
    EXPECT_TRUE(list.ToApproximateArray().empty());
}

TEST(BetterList, LoopsVisitWhatTheyAdd) {
    BetterList<int> list;
    list.AddRange(1, 2);
    std::vector<int> visited;
    for (const int item : list) {
        if (item < 4)
            list.Add(item + 1);
        visited.push_back(item);
    }
    EXPECT_EQ(visited, (std::vector<int>{1, 1, 2, 2, 3, 3, 4, 4}));
}

} // namespace
} // namespace Kavrin::Util::BaseLib
