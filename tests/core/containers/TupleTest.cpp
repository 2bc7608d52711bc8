/*
 * Pins down how Tuple compares, hashes and prints. Comparison and hashing go through the items
 * from the left, and an eighth item is wrapped in a tuple of its own.
 */
#include "core/containers/Tuple.h"

#include <gtest/gtest.h>

using namespace Kavrin::Util::BaseLib;

TEST(Tuple, ComparesItsItemsInOrder) {
    const auto tuple = Tuple<>::Create(1, 2);
    EXPECT_TRUE(tuple == Tuple<>::Create(1, 2));
    EXPECT_FALSE(tuple.Equals(Tuple<>::Create(1, std::string("2"))));
    EXPECT_LT(tuple.CompareTo(Tuple<>::Create(1, 3)), 0);
    EXPECT_GT(tuple.CompareTo(Tuple<>::Create(0, 3)), 0);
    EXPECT_EQ(tuple.CompareTo(nullptr), 1);
    EXPECT_THROW(tuple.CompareTo(Tuple<>::Create(1, 2, 3)), ArgumentException);

    // An empty optional sorts below a value, even -5, and that decides the result before the
    // second items, 2 and 1, matter.
    const auto empty = Tuple<>::Create(std::optional<int>(), 2);
    EXPECT_LT(empty.CompareTo(Tuple<>::Create(std::optional(-5), 1)), 0);

    struct NoOrder {
        bool operator==(const NoOrder&) const = default;
    };
    EXPECT_THROW(Tuple<NoOrder>(NoOrder()).CompareTo(Tuple<NoOrder>(NoOrder())), ArgumentException);
}

TEST(Tuple, HashesWrapAround) {
    // The hash so far is multiplied by 31 before the next item is added: 1 * 31 + 2 = 33.
    EXPECT_EQ(Tuple<>::Create(1, 2).GetHashCode(), 33);
    EXPECT_EQ(Tuple<>::Create(1, 2, 3).GetHashCode(), 961 + 62 + 3);
    EXPECT_EQ(Tuple<>::Create(std::optional<int>()).GetHashCode(), 0);
    EXPECT_EQ(Tuple<>::Create(0x7FFFFFFF, 5).GetHashCode(), int(0x7FFFFFFFu * 31 + 5));
}

TEST(Tuple, TheEighthPlaceHoldsATuple) {
    const auto tuple = Tuple<>::Create(1, 2, 3, 4, 5, 6, 7, 8);
    EXPECT_EQ(tuple.ToString(), "(1, 2, 3, 4, 5, 6, 7, (8))");
    EXPECT_EQ(tuple.Rest().Item1(), 8);
    EXPECT_EQ(Tuple<>::Create(std::optional<int>(), 2).ToString(), "(, 2)");
    using Wrong = Tuple<int, int, int, int, int, int, int, int>;
    // Eight plain ints compile as a type, so the check on the eighth place comes when the object
    // is constructed.
    EXPECT_THROW(Wrong(1, 2, 3, 4, 5, 6, 7, 8), ArgumentException);
}
