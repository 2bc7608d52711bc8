#include "platform/base/Reflect.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <thread>

namespace Shapes {

enum class Small : std::uint8_t { Low = 1, High = 200 };
REFLECT_ENUM(Small, Low, High);

struct Named {
    virtual ~Named() = default;
    std::string name = "named";
    int order = 1;

    REFLECT(Named, name, order);
};

struct Priced {
    virtual ~Priced() = default;
    int price = 2;

    REFLECT(Priced, price);
};

struct Item : Named, Priced {
    enum class State { Old = -1, New = 1 };
    REFLECT_NESTED_ENUM(State, Old, New);

    int order = 3; // another one than the base's
    Small size = Small::High;
    State state = State::Old;
    std::vector<Item> parts;
    Ptr<Item> owner;

    template <class Builder>
    static void DescribeOwnType(Builder& type) {
        type.template Base<Named>()
            .template Base<Priced>()
            .Field("order", &Item::order)
            .Field("size", &Item::size)
            .Field("state", &Item::state)
            .Field("parts", &Item::parts)
            .Field("owner", &Item::owner);
    }
    inline static const RecordRegistration<Item> typeRegistration;
};

namespace Other {
struct Named {
    virtual ~Named() = default;
    REFLECT(Named);
};
} // namespace Other

} // namespace Shapes

using namespace Shapes;

TEST(Type, KnowsItsBasesAndTheirPlaces) {
    Item item;
    const Type& type = TypeOf<Item>();
    Priced* const priced = &item;
    EXPECT_EQ(type.Cast(&item, TypeOf<Priced>()), priced);
    EXPECT_EQ(type.FindField("price")->In(type.Cast(&item, TypeOf<Priced>())), &item.price);
    EXPECT_EQ(type.Cast(&item, TypeOf<Other::Named>()), nullptr);

    const RuntimeObject real = TypeOf<Priced>().Operations().runtime(priced);
    EXPECT_EQ(real.type, &type);
    EXPECT_EQ(real.object, &item);

    std::vector<std::string> names;
    for (const FieldInfo* field : type.AllFields())
        names.push_back(field->name);
    EXPECT_THAT(names, testing::ElementsAre("name", "order", "price", "size", "state", "parts", "owner"));
    EXPECT_EQ(type.AllFields()[1]->declaringType, &type);
}

TEST(Type, EnumerationsKeepTheirNumbers) {
    const Type& small = TypeOf<Small>();
    Small size = Small::High;
    EXPECT_EQ(small.ReadInteger(&size), 200);
    EXPECT_EQ(small.FindEnumerationValue(200)->name, "High");
    EXPECT_EQ(TypeOf<Item::State>().FindEnumerationValue("Old")->value, -1);
    EXPECT_EQ(TypeOf<Item::State>().FullName(), "Shapes.Item.State");
}

TEST(Type, NamesFindTypesUnlessTheyAreShared) {
    EXPECT_EQ(TypeRegistry::Find("Shapes.Other.Named"), &TypeOf<Other::Named>());
    EXPECT_EQ(TypeRegistry::FindSimple("Item"), &TypeOf<Item>());
    EXPECT_EQ(TypeRegistry::FindSimple("Named"), nullptr);
    EXPECT_EQ(TypeOf<std::vector<Ptr<Item>>>().FullName(), "List<Ptr>");
}

TEST(Type, IsMadeOnceWhoeverAsksFirst) {
    struct Local {
        std::vector<Local> parts;
    };
    std::vector<const Type*> seen(8);
    std::vector<std::thread> threads;
    for (const Type*& type : seen)
        threads.emplace_back([&type] { type = &TypeOf<std::map<std::string, std::vector<Local>>>(); });
    for (std::thread& thread : threads)
        thread.join();
    EXPECT_EQ(std::count(seen.begin(), seen.end(), seen[0]), 8);
}
