#include "platform/device/Java.h"

#include "platform/app/EngineHost.h"
#include "platform/base/Exception.h"
#include "platform/base/Log.h"
#include "platform/device/DeviceAnswers.h"
#include "platform/device/DeviceFacts.h"
#include "platform/input/Clipboard.h"

#include <gmock/gmock.h>

namespace phone {

class Counter : public JavaObject {
public:
    static Ptr<JavaObject> Create(std::int32_t start) {
        auto counter = MakePtr<Counter>();
        counter->count = start;
        return counter;
    }
    static std::string Unit() { return "goals"; }

    std::int32_t Count() { return count; }
    void SetCount(std::int32_t value) { count = value; }
    void Add(std::int32_t number) { count += number; }
    void AddText(std::string digits) { count += std::int32_t(digits.size()); }

    std::int32_t count = 0;

    REFLECTED(Counter);
};

DESCRIBE(Counter) {
    type.Base<JavaObject>()
        .Method<&Counter::Create>("<init>")
        .Method<&Counter::Unit>("UNIT")
        .Method<&Counter::Count>("count")
        .Method<&Counter::SetCount>("count")
        .Method<&Counter::Add>("add")
        .Method<&Counter::AddText>("add");
}

class LoudCounter final : public Counter {
public:
    static Ptr<JavaObject> Create() { return MakePtr<LoudCounter>(); }

    REFLECTED(LoudCounter);
};

DESCRIBE(LoudCounter) {
    type.Base<Counter>().Method<&LoudCounter::Create>("<init>");
}

} // namespace phone

namespace {

TEST(Java, CallsStandInsByNameAndArguments) {
    const JavaClass counters = JavaClass::Find("phone.Counter");
    EXPECT_EQ(Java::CallStatic(counters, "UNIT", {}).As<std::string>(), "goals");

    const Ptr<JavaObject> counter = Java::Create(counters, {3});
    Java::Call(counter, "add", {4});
    Java::Call(counter, "add", {"12"});
    EXPECT_EQ(Java::Call(counter, "count", {}).As<std::int32_t>(), 9);
    Java::Call(counter, "count", {1});
    EXPECT_EQ(counter.As<phone::Counter>()->count, 1);

    const Ptr<JavaObject> derived = Java::Create(JavaClass::Find("phone.LoudCounter"), {});
    Java::Call(derived, "add", {2});
    EXPECT_EQ(derived.As<phone::Counter>()->count, 2);
}

TEST(Java, ThrowsWhereAStandInIsMissing) {
    EXPECT_THROW(JavaClass::Find("phone.Camera"), KeyNotFoundException);
    EXPECT_THROW(JavaClass::Find("DeviceFacts"), KeyNotFoundException); // a class of ours that isn't the device's
    const JavaClass counters = JavaClass::Find("phone.Counter");
    EXPECT_THROW(Java::CallStatic(counters, "unit", {}), KeyNotFoundException);
    EXPECT_THROW(Java::CallStatic(counters, "count", {}), KeyNotFoundException);
    EXPECT_THROW(Java::Create(counters, {"3"}), KeyNotFoundException);
    EXPECT_THROW(Java::Call(nullptr, "count", {}), NullReferenceException);
}

TEST(Java, TheSystemsClassesAnswer) {
    DeviceFacts::Set({.deviceId = "abc", .battery = Battery{.level = 0.42f}});
    const Ptr<JavaObject> activity =
        Java::CallStatic(JavaClass::Find("android.engine.Player"), "currentActivity", {}).As<Ptr<JavaObject>>();

    const auto filter =
        Java::Create(JavaClass::Find("android.content.IntentFilter"), {"android.intent.action.BATTERY_CHANGED"});
    const auto battery = Java::Call(activity, "registerReceiver", {nullptr, filter}).As<Ptr<JavaObject>>();
    EXPECT_EQ(Java::Call(battery, "getIntExtra", {"level", -1}).As<std::int32_t>(), 42);
    EXPECT_EQ(Java::Call(battery, "getIntExtra", {"voltage", -1}).As<std::int32_t>(), -1);

    const auto resolver = Java::Call(activity, "getContentResolver", {}).As<Ptr<JavaObject>>();
    const JavaClass secure = JavaClass::Find("android.provider.Settings$Secure");
    EXPECT_EQ(Java::CallStatic(secure, "getString", {resolver, "android_id"}).As<std::string>(), "abc");
}

TEST(DeviceAnswers, ComeOnceInTheNextFrameInOrder) {
    EngineHost host({});
    std::vector<int> given;
    LogCollector log;
    AnswerInNextFrame([&] {
        given.push_back(1);
        AnswerInNextFrame([&] { given.push_back(3); });
        throw Exception("broken");
    });
    AnswerInNextFrame([&] { given.push_back(2); });
    EXPECT_TRUE(given.empty());
    host.Step();
    EXPECT_THAT(given, testing::ElementsAre(1, 2));
    EXPECT_EQ(log.Count(LogLevel::Exception), 1);
    host.Step(3);
    EXPECT_THAT(given, testing::ElementsAre(1, 2, 3));
}

} // namespace
