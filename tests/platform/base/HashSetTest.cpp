#include "platform/base/HashSet.h"

#include <gtest/gtest.h>

#include <random>
#include <string>

namespace {

template <class T>
std::vector<T> ItemsOf(const HashSet<T>& set) {
    std::vector<T> items;
    for (const T& item : set)
        items.push_back(item);
    return items;
}

TEST(HashSet, AgreesWithAPlainListUnderRandomUse) {
    std::mt19937 random(3);
    HashSet<int> set;
    std::vector<int> list;
    for (int i = 0; i < 20000; ++i) {
        // Multiples of 4096, as addresses are.
        const int item = int(random() % 300) * 4096;
        const auto found = std::find(list.begin(), list.end(), item);
        ASSERT_EQ(set.Contains(item), found != list.end());
        if (random() % 2 == 0) {
            ASSERT_EQ(set.Add(item), found == list.end());
            if (found == list.end())
                list.push_back(item);
        } else {
            ASSERT_EQ(set.Remove(item), found != list.end());
            if (found != list.end())
                list.erase(found);
        }
        if (random() % 5000 == 0) {
            set.Clear();
            list.clear();
        }
        ASSERT_EQ(set.Count(), int(list.size()));
        if (i % 50 == 0) {
            ASSERT_EQ(ItemsOf(set), list);
        }
    }
}

TEST(HashSet, ElementsMayGoDuringAWalk) {
    HashSet<std::string> set{"a long name that needs memory of its own", "b", "c", "d"};
    std::string visited;
    for (const std::string& item : set) {
        set.Remove(item);
        set.Remove("c");
        visited += item.back();
    }
    EXPECT_EQ(visited, "nbd");
    EXPECT_TRUE(set.IsEmpty());
}

} // namespace
