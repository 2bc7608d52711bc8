/*
 * Describes a small class hierarchy to the reflection layer, then finds, reads, writes, calls and
 * copies its members by name. The DESCRIBE blocks decide what can be found at all, and the tests
 * compare lookups with the names and marks given there. Objects are often passed as their base
 * class, so a lookup has to start from the real type. Failures are told apart by exception type:
 * unknown name, unsuitable value, or an error inside the called method.
 */
#include "core/reflection/ReflectionHelper.h"

#include "core/text/MyFieldAttribute.h"
#include "platform/base/Log.h"
#include "platform/base/Object.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace Kavrin::Util::BaseLib;
using testing::ElementsAre;

namespace Reflected {

struct Mark : Attribute {};

class Base : public Object {
public:
    static int StaticOfBase() { return 1; }
    // Pure virtual, so Base can be described but not created.
    virtual bool IsAbstractHere() const = 0;

private:
    // Private, so the tests reach it only by its described name.
    int hidden = 1;
    REFLECTED(Base);
};

class Widget : public Base {
public:
    explicit Widget(float width = 2) : width(width) {}
    bool IsAbstractHere() const override { return false; }
    float Width() const { return width; }
    void SetWidth(float value) {
        if (value < 0)
            throw ArgumentException("negative width");
        // Keeps the old and the new value, which lets a test see what the field held when the
        // setter ran. A negative value is refused before anything changes.
        seen = {width, value};
        width = value;
    }
    int Add(int a, int b) { return a + b; }
    void Fail() { throw FormatException("inner"); }
    static std::string Start(std::string text) { return text + "!"; }

    float width;
    std::int64_t score = 0;
    // A const field can be described, but it is left out of the serializable ones.
    const int fixed = 3;
    Ref<Widget> next;
    // Not described below, so reflection doesn't know it.
    std::vector<float> seen;

    struct Inner {
        int value = 0;
        REFLECT(Inner, value);
    };

    REFLECTED(Widget);
};

DESCRIBE(Base) {
    type.PrivateField("hidden", &Base::hidden).Method<&Base::StaticOfBase>("StaticOfBase");
}
DESCRIBE(Widget) {
    // A mark belongs to whatever was named just before it: here the type itself, further down the
    // field score, the property and the method Start.
    type.Mark<Mark>();
    type.Base<Base>()
        .Field("width", &Widget::width)
        .Formerly("size")
        .Field("score", &Widget::score)
        .Mark<Mark>()
        .Field("fixed", &Widget::fixed)
        .Field("next", &Widget::next)
        .Property<&Widget::Width, &Widget::SetWidth>("WidthInPixels")
        .Mark<MyFieldAttribute>("width")
        .Method<&Widget::Add>("Add")
        .Method<&Widget::Fail>("Fail")
        .Method<&Widget::Start>("Start")
        .Mark<Mark>();
}

struct Card {
    int id = 0;
    // Having a Clone method is what makes a Card copyable for CloneIfPossible.
    Ptr<Card> Clone() const { return MakePtr<Card>(*this); }
};

std::vector<std::string> Names(const auto& members) {
    std::vector<std::string> names;
    for (const auto* member : members)
        names.push_back(member->name);
    return names;
}

} // namespace Reflected

using namespace Reflected;

TEST(ReflectionHelper, FindsTypesByName) {
    const Type& widget = TypeOf<Widget>();
    // The separators are interchangeable, and what follows the comma is ignored. The namespace is
    // required, as the lookup of the bare name shows.
    for (const char* name : {"Reflected.Widget", "Reflected+Widget", "Reflected::Widget", "Reflected.Widget, Game"})
        EXPECT_EQ(ReflectionHelper::GetType(name), &widget) << name;
    EXPECT_EQ(ReflectionHelper::GetType("Widget"), nullptr);
    EXPECT_EQ(ReflectionHelper::GetFullQualifiedName(TypeOf<Widget::Inner>()), "Reflected.Widget.Inner");
    EXPECT_EQ(ReflectionHelper::GenerateClassNameForType(TypeOf<std::map<std::string, int>>()), "Dictionary<String,Int32>");
    EXPECT_THAT(ReflectionHelper::GetAllTypesThatExtend(TypeOf<Base>(), true), ElementsAre(&widget));
    EXPECT_THAT(ReflectionHelper::GetAllTypesWithAttribute<Mark>(true), ElementsAre(&widget));
    EXPECT_THAT(Names(ReflectionHelper::GetAllMethodsWithAttribute<Mark>()), ElementsAre("Start"));
    EXPECT_THAT(Names(ReflectionHelper::GetFieldsWithAttribute<Mark>(&widget)), ElementsAre("score"));
    // The fields of the class come first, in the order described, then those of its base, private
    // ones included.
    EXPECT_THAT(Names(ReflectionHelper::GetAllSerializableFields(widget)), ElementsAre("width", "score", "next", "hidden"));
    // The old name leads to the field as it is called now.
    EXPECT_EQ(ReflectionHelper::GetSerializableFieldFormerlySerializedAs(widget, "size")->name, "width");
}

TEST(ReflectionHelper, ReadsAndWritesFieldsOfTheRealType) {
    Widget widget;
    // Seen as a Base, the object still offers the fields of Widget, because the search starts from
    // its real type.
    Base& object = widget;
    ReflectionHelper::SetFieldValue(object, "hidden", Value::Of(5));
    EXPECT_EQ(ReflectionHelper::GetFieldValue(object, "hidden").As<int>(), 5);
    ReflectionHelper::SetFieldValue(object, "width", Value::Of(7)); // numbers widen
    // 4,000,000,000 is more than a signed 32-bit number holds, so the value must widen as unsigned
    // to arrive unchanged.
    ReflectionHelper::SetFieldValue(object, "score", Value::Of(std::uint32_t(4'000'000'000)));
    EXPECT_EQ(widget.width, 7);
    EXPECT_EQ(widget.score, 4'000'000'000);
    // Only widening is done: a fractional number isn't cut down to an integer field.
    EXPECT_THROW(ReflectionHelper::SetFieldValue(object, "score", Value::Of(1.5)), ArgumentException);
    EXPECT_THROW(ReflectionHelper::SetFieldValue(nullptr, "score", Value::Of(1)), NullReferenceException);
    try {
        ReflectionHelper::SetFieldValue(object, "height", Value::Of(1));
        // Reached only if the unknown name was accepted without an exception.
        FAIL();
    } catch (const ReflectionHelper::FieldNameNotFoundException& exception) {
        EXPECT_EQ(exception.Message(), "The requested fieldname (height) not found in type Reflected.Widget");
    }
}

TEST(ReflectionHelper, CallsMethodsByName) {
    Widget widget;
    const Value numbers[] = {Value::Of(2), Value::Of(3)};
    EXPECT_EQ(ReflectionHelper::CallMethod(widget, "Add", numbers).As<int>(), 5);
    const Value text[] = {Value::Of(std::string("go"))};
    EXPECT_EQ(ReflectionHelper::CallStaticMethod(TypeOf<Widget>(), "Start", text).As<std::string>(), "go!");
    // A call on an object also finds static methods of its base, while the static call by type
    // below looks only at the type itself.
    EXPECT_EQ(ReflectionHelper::CallMethod(widget, "StaticOfBase").As<int>(), 1);
    EXPECT_THROW(ReflectionHelper::CallStaticMethod(TypeOf<Widget>(), "StaticOfBase"), ReflectionHelper::MethodNotFoundException);
    // One text in place of two numbers is refused before the method runs. An exception from within
    // the method arrives wrapped instead, as the next check shows.
    EXPECT_THROW(ReflectionHelper::CallMethod(widget, "Add", text), ArgumentException);
    EXPECT_THROW(ReflectionHelper::CallMethod(widget, "Fail"), ReflectionHelper::TargetInvocationException);
}

TEST(ReflectionHelper, CopiesFieldsAndReferences) {
    Widget target;
    Widget source(9);
    source.next = &source;
    // The filter leaves out next, so width is copied and the reference stays null.
    ReflectionHelper::OverwriteSerializedFields(target, source, [](const FieldInfo& field) { return field.name != "next"; });
    EXPECT_EQ(target.width, 9);
    EXPECT_EQ(target.next, nullptr);
    // A field matches if its reference type derives from the one asked for: next is a Ref<Widget>,
    // yet Ref<Base> finds it.
    ReflectionHelper::OverwriteFieldsOfType<Ref<Base>>(target, source);
    EXPECT_EQ(target.next, &source);
    // Replaces references to the source inside the target, so that the copy points to itself.
    ReflectionHelper::ChangeReferences(target, Ref<Widget>(&source), Ref<Widget>(&target));
    EXPECT_EQ(target.next, &target);

    const Ptr<Card> card = MakePtr<Card>(4);
    const std::vector<Ptr<Card>> cards{card};
    EXPECT_NE(ReflectionHelper::CloneIfPossible(card), card);
    // The vector is copied but its elements are shared, unlike a single card, which is cloned.
    EXPECT_EQ(ReflectionHelper::CloneIfPossible(cards)[0], card);
    EXPECT_EQ(ReflectionHelper::CloneIfPossible(Ptr<Card>()), nullptr);
}

TEST(ReflectionHelper, APropertySeesTheChangeOfItsField) {
    Widget widget(4);
    // The field already holds 4. It is put back to 3 before the setter gets 4, so the setter sees
    // the same change as in a normal assignment.
    ReflectionHelper::SetPropertyForFieldValue(widget, "width", Value::Of(3.0f), Value::Of(4.0f));
    EXPECT_THAT(widget.seen, ElementsAre(3, 4));

    LogCollector log;
    ReflectionHelper::SetPropertyForFieldValue(widget, "width", Value::Of(4.0f), Value::Of(-1.0f));
    // The setter refused -1 and its exception was logged, but the field keeps the new value.
    EXPECT_EQ(widget.width, -1);
    EXPECT_TRUE(log.Contains("Exception WidthInPixels\nnegative width\n"));

    Value number = Value::Of(std::int64_t(3));
    // The value is converted in place, so number holds a float afterwards.
    EXPECT_TRUE(ReflectionHelper::MakeAssignableIfPossible(number, &number.GetType(), &TypeOf<float>()));
    EXPECT_EQ(number.As<float>(), 3);
    EXPECT_FALSE(ReflectionHelper::MakeAssignableIfPossible(number, &TypeOf<float>(), &TypeOf<std::string>()));
}
