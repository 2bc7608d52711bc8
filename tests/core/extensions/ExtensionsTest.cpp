/*
 * Covers helpers for lists, maps, arrays, texts, sorting and enums, and the pools that lend out
 * temporary collections. Many helpers take a collection by value, by raw pointer or by shared
 * pointer, and the tests fix how each treats a missing one: some answer with an empty or default
 * value, others throw or log. Invalid input gets the same attention, such as an index out of
 * range, a broken pattern or an empty search text.
 */
#include "core/extensions/ActionExtensions.h"
#include "core/extensions/ArrayExtensions.h"
#include "core/extensions/DictionaryExtensions.h"
#include "core/extensions/EnumUtil.h"
#include "core/extensions/ListExtensions.h"
#include "core/extensions/SearchUtil.h"
#include "core/extensions/SortUtil.h"
#include "core/extensions/StringListExtensions.h"
#include "core/pools/TemporaryCollections.h"
#include "platform/base/Log.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace Kavrin::Util::BaseLib;
using namespace testing;

namespace ExtensionsTest {

// Declared out of order and with a negative value, so that sorting by value differs from the order
// of declaration.
enum class Foot { Right = 3, Left = -1, Both = 7 };
REFLECT_ENUM(Foot, Right, Left, Both);
enum class Nothing {};

using List = std::vector<int>;
using Texts = std::vector<std::string>;
// Typed, because a bare nullptr gives the templates no list type to deduce.
const List* const noList = nullptr;

TEST(ListExtensions, TakeListsThatMayBeNone) {
    const auto shared = MakePtr<List>(List{1, 2});
    EXPECT_TRUE(ListExtensions::IsNullOrEmpty(noList));
    EXPECT_TRUE(ListExtensions::IsNullOrEmpty(HashSet<int>()));
    EXPECT_FALSE(ListExtensions::IsNullOrEmpty(shared));
    EXPECT_EQ(ListExtensions::TryGet(noList, 0), 0);
    EXPECT_EQ(ListExtensions::TryGet(shared, 1), 2);
    EXPECT_EQ(ListExtensions::TryGet(shared, 2), 0);
    EXPECT_EQ(ListExtensions::TryGet(shared, -1), 0);
    // Without a list the predicate is not looked at, so it may be null too. With a list, a null
    // predicate throws.
    EXPECT_EQ(ListExtensions::Find(noList, nullptr), 0);
    EXPECT_EQ(ListExtensions::Find(shared, [](int number) { return number > 1; }), 2);
    EXPECT_THROW(ListExtensions::Find(shared, nullptr), ArgumentNullException);
    EXPECT_THROW(ListExtensions::CountAll(noList, [](int) { return true; }), ArgumentException);
    EXPECT_THROW(ListExtensions::FindPredecessor(noList, 1), ArgumentException);
    EXPECT_THAT(ListExtensions::ToArray(ListExtensions::Safe(shared)), ElementsAre(1, 2));
    // A missing list turns into an empty range, so the body must not run.
    for (const int number : ListExtensions::Safe(noList))
        ADD_FAILURE() << number;
    ListExtensions::ClearIfNotNull(shared);
    ListExtensions::ClearIfNotNull(static_cast<List*>(nullptr));
    EXPECT_TRUE(shared->empty());
}

TEST(ListExtensions, AddAndRemove) {
    List list{1, 2};
    // The new items are also checked against each other: 2 is present already and 3 is added once.
    ListExtensions::AddRangeUnique(list, List{2, 3, 3});
    ListExtensions::ExpandIfNeeded(list, 4, 9);
    // The list already has four items, and a smaller size does not shrink it.
    ListExtensions::ExpandIfNeeded(list, 2);
    EXPECT_THAT(list, ElementsAre(1, 2, 3, 9));
    EXPECT_EQ(ListExtensions::FindAndRemove(list, [](int number) { return number > 1; }), 2);
    // Unlike Find, which answers with a default, this throws when nothing matches.
    EXPECT_THROW(ListExtensions::FindAndRemove(list, [](int number) { return number > 9; }), InvalidOperationException);
    EXPECT_THAT(ListExtensions::ConvertAll(list, [](int number) { return std::to_string(number); }),
                ElementsAre("1", "3", "9"));

    const auto ball = MakePtr<int>(1), equalBall = MakePtr<int>(1);
    std::vector<Ptr<int>> balls{ball};
    // Pointers are compared, not the numbers behind them, so equalBall counts as new. Null is not
    // treated as a duplicate, and both nulls are added.
    ListExtensions::Merge(balls, {ball, equalBall, nullptr, nullptr});
    EXPECT_THAT(balls, ElementsAre(ball, equalBall, nullptr, nullptr));

    Texts texts{"Goal"};
    // Case matters by default, so "goal" joins "Goal". Ignoring case, "GOAL" is dropped and just
    // "Post" is new.
    ListExtensions::MergeStringList(texts, {"goal", "Goal"});
    ListExtensions::MergeStringList(texts, {"GOAL", "Post"}, StringComparison::OrdinalIgnoreCase);
    EXPECT_THAT(texts, ElementsAre("Goal", "goal", "Post"));
}

TEST(ListExtensions, Search) {
    const std::vector<float> sorted{1, 2, 2, 3};
    // The result is the index of the last item not above the value: 2.0 gives the second of the
    // two equal items, and 2.5 gives the same one. A value below the first item yields 0, so 0
    // does not prove that a predecessor exists.
    for (const auto& [value, index] : {std::pair{2.0f, 2}, {0.0f, 0}, {5.0f, 3}, {2.5f, 2}})
        EXPECT_EQ(ListExtensions::FindPredecessor(sorted, value), index) << value;

    const auto byNumber = [](int x, int y) { return x - y; };
    EXPECT_EQ(ListExtensions::BinarySearch(List{1, 3, 7}, 3, byNumber), 1);
    // A miss returns the complement of the place where the value would go. 5 belongs at index 2,
    // and ~2 is -3, so a negative result means not found and ~ recovers the index.
    EXPECT_EQ(ListExtensions::BinarySearch(List{1, 3, 7}, 5, byNumber), ~2);
    EXPECT_EQ(ListExtensions::BinarySearch(List{1, 3, 7}, 9, byNumber), ~3);

    const auto isOdd = [](int number) { return number % 2 != 0; };
    EXPECT_THAT(ListExtensions::FilterByCriteria(List{1, 2, 3, 5}, isOdd, 2), ElementsAre(1, 3));
    EXPECT_THAT(ListExtensions::FilterByCriteria(List{1, 2, 3, 5}, isOdd), ElementsAre(1, 3, 5));
    EXPECT_EQ(ListExtensions::CountAll(List{1, 2, 3, 5}, isOdd), 3);
}

TEST(ListExtensions, Chance) {
    List list{1, 2, 3, 4, 5};
    ListExtensions::Shuffle(list);
    EXPECT_THAT(list, UnorderedElementsAre(1, 2, 3, 4, 5));
    EXPECT_THAT(list, Contains(ListExtensions::GetRandom(list)));
    EXPECT_EQ(ListExtensions::GetRandom(List()), 0);

    const auto itself = [](int weight) { return weight; };
    // An item of weight 0 cannot be drawn, which leaves 5 as the one possible result.
    EXPECT_EQ(ListExtensions::PickRandomFromWeightedList(List{0, 0, 5}, itself), 5);
    EXPECT_EQ(ListExtensions::PickRandomFromWeightedList(List(), itself), 0);
    int ofThree = 0;
    for (int i = 0; i < 4000; ++i)
        ofThree += ListExtensions::PickRandomFromWeightedList(List{3, 1}, itself) == 3;
    // Weight 3 out of 4 gives about 3000 hits. The standard deviation is about 27, so a margin of
    // 200 hardly ever fails by chance.
    EXPECT_NEAR(ofThree, 3000, 200);
}

TEST(DictionaryExtensions, TakeMapsThatMayBeNone) {
    LogCollector log;
    std::map<std::string, int> coins{{"a", 1}};
    std::map<std::string, int>* none = nullptr;
    DictionaryExtensions::AddOrOverwrite(coins, "a", 2);
    DictionaryExtensions::AddOrOverwrite(&coins, "b", 3);
    EXPECT_EQ(log.Lines().size(), 0u);
    // Adding to a missing map is logged and does not throw.
    DictionaryExtensions::AddOrOverwrite(none, "a", 2);
    EXPECT_TRUE(log.Contains("Cannot add to dictionary since it is null."));
    EXPECT_EQ(DictionaryExtensions::GetValue(coins, "a"), 2);
    EXPECT_EQ(DictionaryExtensions::GetValue(coins, "c"), 0);
    EXPECT_EQ(DictionaryExtensions::GetValue(none, "a"), 0);
    EXPECT_TRUE(DictionaryExtensions::IsNullOrEmpty(none));
    DictionaryExtensions::RemoveAll(coins, [](const auto& entry) { return entry.second == 2; });
    // This also shows that asking for "c" above did not insert it, as operator[] would have done.
    EXPECT_THAT(coins, ElementsAre(Pair("b", 3)));
}

TEST(ArrayExtensions, CutAndJoin) {
    const List array{1, 2, 3, 4, 5};
    EXPECT_THAT(ArrayExtensions::Concat(List{1, 2}, List{3}), ElementsAre(1, 2, 3));
    EXPECT_THROW(ArrayExtensions::Concat(array, noList), ArgumentNullException);
    // The end index is exclusive: from 1 to 3 takes the items at 1 and 2.
    EXPECT_THAT(ArrayExtensions::Slice(array, 1, 3), ElementsAre(2, 3));
    // Each pair breaks one rule alone, so the message shows which check refused it.
    for (const auto& [from, to, message] : {std::tuple{3, 1, "indexFrom is bigger than indexTo"},
                                            {-1, 2, "indexFrom is less than zero"},
                                            {2, 6, "indexTo is bigger than the length of the given array"}}) {
        try {
            ArrayExtensions::Slice(array, from, to);
            ADD_FAILURE() << message;
        } catch (const ArgumentOutOfRangeException& exception) {
            EXPECT_EQ(exception.Message(), message);
        }
    }
    EXPECT_EQ(ArrayExtensions::PrettyPrint(array), "1, 2, 3, 4, 5");
    EXPECT_EQ(ArrayExtensions::PrettyPrint(List()), "");
    EXPECT_TRUE(ArrayExtensions::EqualsArray(array, &array));
    EXPECT_FALSE(ArrayExtensions::EqualsArray(array, noList));

    std::vector<List> matrix(3, List(2));
    int count = 0;
    ArrayExtensions::InitializeAll(matrix, [&](int, int) { return count++; });
    // The first index runs fastest: 0, 1 and 2 fill the first place of the three rows, then 3, 4
    // and 5 the second.
    EXPECT_THAT(matrix, ElementsAre(List{0, 3}, List{1, 4}, List{2, 5}));
}

TEST(TextSearch, FindsTexts) {
    const Texts names{"José Álvarez", "Ana Jos", "Bob"};
    const auto itself = [](const std::string& name) { return name; };
    // The words of the query are matched one by one, in whatever order, ignoring case, accents and
    // extra white space. "Ana Jos" drops out because it has no match for "alv".
    EXPECT_THAT(SearchUtil::SearchItems("  ALV\tjose ", names, itself), ElementsAre(names[0]));
    EXPECT_EQ(SearchUtil::SearchItems(" \n", names, itself), names);

    EXPECT_THAT(StringListExtensions::BeginsWith(names, "Jos"), Optional(Texts{names[0]}));
    // Two names contain "Jos", and the limit of 1 keeps the first.
    EXPECT_THAT(StringListExtensions::StringsContaining(names, "Jos", 1), Optional(Texts{names[0]}));
    // José is left out because é counts as a word character, so there is no boundary after "Jos".
    // Matching single bytes would let it in.
    EXPECT_THAT(StringListExtensions::ThatMatch(names, "^\\w{3}\\b"), Optional(Texts{names[1], names[2]}));
    EXPECT_EQ(StringListExtensions::ThatMatch(names, "("), std::nullopt);
    // An empty prefix gives no result at all instead of matching every name, just as a pattern
    // that does not compile does.
    EXPECT_EQ(StringListExtensions::BeginsWith(names, ""), std::nullopt);
}

TEST(SortUtil, NoneComesFirst) {
    const auto none = Ptr<int>(), some = MakePtr<int>(1);
    EXPECT_EQ(SortUtil::CompareForNull(none, none), 0);
    EXPECT_EQ(SortUtil::CompareForNull(none, some), -1);
    EXPECT_EQ(SortUtil::CompareForNull(some, none), 1);
    // Nothing is decided when both exist, so the caller has to go on and compare the values.
    EXPECT_EQ(SortUtil::CompareForNull(some, some), std::nullopt);
}

TEST(EnumUtil, ListsValuesInAscendingOrder) {
    EXPECT_THAT(EnumUtil::GetValues<Foot>(), ElementsAre(Foot::Left, Foot::Right, Foot::Both));
    EXPECT_EQ(EnumUtil::GetCount<Foot>(), 3);
    EXPECT_EQ(EnumUtil::GetMaxValue<Foot>(), 7);
    // With no values to compare, the smallest int is left as the maximum.
    EXPECT_EQ(EnumUtil::GetMaxValue<Nothing>(), std::numeric_limits<int>::min());
}

TEST(TemporaryCollections, ComeBackEmptyWithTheirMemory) {
    const List* first = nullptr;
    {
        const auto list = TemporaryLists::Fetch<int>();
        const auto other = TemporaryLists::Fetch<int>();
        EXPECT_NE(&*list, &*other);
        list->assign(100, 1);
        // The address is kept to recognise the list later. At the end of the block other is
        // destroyed first, so this list comes back last and is the next to be lent out.
        first = &*list;
    }
    const auto again = TemporaryLists::Fetch<int>();
    EXPECT_EQ(&*again, first);
    EXPECT_TRUE(again->empty());
    // Returning a list clears its items but keeps the memory they needed.
    EXPECT_GE(again->capacity(), 100u);

    auto set = TemporaryHashSets::Fetch<int>();
    set->Add(1);
    TemporaryHashSets::Release(set);
    EXPECT_TRUE(TemporaryHashSets::Fetch<int>()->IsEmpty());
    // The extra parentheses keep the macro from splitting its argument at the comma between the
    // template arguments.
    EXPECT_TRUE((TemporaryDictionaries::Fetch<int, std::string>()->empty()));
}

} // namespace ExtensionsTest
