#include "EngineTest.h"

#include "engine/tweens/SynchronizerAnimation.h"
#include "platform/scene/Time.h"

using namespace Kavrin::Util::EngineLib;
using Kavrin::Util::Easing::EasingFunctions;
using testing::ElementsAre;
using testing::FloatEq;
using testing::IsEmpty;
using testing::Pointwise;
using Kind = NAnimator::AnimationType;

namespace {

class Tween : public EngineTest {
protected:
    Tween() { values.clear(), calls.clear(); }

    static Ptr<NAnimation> Add(float iteration, float duration, float delay, Kind type) {
        return NAnimator::AddAnimation([](float value) { values.push_back(value); }, EasingFunctions::Linear, 0, 10,
                                       iteration, duration, delay, type, [] { calls.push_back("end"); },
                                       [] { calls.push_back("start"); });
    }
    static std::vector<float> Take() { return std::exchange(values, {}); }
    static auto Are(std::vector<float> expected) { return Pointwise(testing::FloatNear(0.001f), std::move(expected)); }

    inline static std::vector<float> values;
    inline static std::vector<std::string> calls;
};

TEST_F(Tween, OnceGoesToTheEndAfterItsDelay) {
    const auto tween = Add(0.25f, 0, 0.15f, Kind::Once);
    Step();
    EXPECT_THAT(calls, IsEmpty());
    EXPECT_TRUE(tween->IsPlaying());
    Step();
    EXPECT_THAT(calls, ElementsAre("start"));
    Step(4);
    EXPECT_THAT(Take(), Are({4, 8, 10}));
    EXPECT_THAT(calls, ElementsAre("start", "end"));
    EXPECT_FALSE(tween->IsPlaying());
}

TEST_F(Tween, LongFramesAndStoppedTimeHoldItBack) {
    Add(1, 0, 0, Kind::Once);
    Step(1, 0.3);
    EXPECT_THAT(Take(), Are({1}));
    Time::SetScale(0);
    Step(5);
    EXPECT_THAT(Take(), IsEmpty());
    Time::SetScale(1);
}

// It waits for the server, and the points of the last goal are still on their way.
TEST_F(Tween, AMatchThatStandsStillStopsNone) {
    Add(0.5f, 0, 0.2f, Kind::Once);
    Step(1);
    Time::SetScale(0.00001f);
    Step(4);
    Time::SetScale(1);
    Step(4);
    EXPECT_THAT(Take(), Are({2, 4, 6, 8, 10}));
    EXPECT_THAT(calls, ElementsAre("start", "end"));
}

TEST_F(Tween, LoopsAndPingPongsEndByTimeOrWhenAsked) {
    Add(0.4f, 0.65f, 0, Kind::Loop);
    Step(10);
    EXPECT_THAT(Take(), Are({2.5, 5, 7.5, 10, 2.5, 5, 7.5}));
    EXPECT_THAT(calls, ElementsAre("start", "end"));

    const auto swing = Add(0.25f, 0, 0, Kind::PingPong);
    Step(3);
    EXPECT_THAT(Take(), Are({4, 8}));
    swing->Finish();
    Step(10);
    EXPECT_THAT(Take(), Are({4, 0}));
    EXPECT_FALSE(swing->IsPlaying());

    auto stopped = Add(1, 0, 0, Kind::Loop);
    calls.clear();
    EXPECT_TRUE(NAnimator::StopAndClearAnimation(stopped, true));
    EXPECT_FALSE(NAnimator::StopAndClearAnimation(stopped));
    Step(3);
    EXPECT_THAT(calls, IsEmpty());
}

TEST_F(Tween, WhatHasNoLengthIsOverWithinTheCall) {
    EXPECT_EQ(Add(0, 0, 0, Kind::Once), nullptr);
    EXPECT_EQ(Add(1, -1, 0, Kind::Loop), nullptr);
    EXPECT_THAT(Take(), Are({10, 10}));
    EXPECT_THAT(calls, ElementsAre("start", "end", "start", "end"));
    Step();
    // An endless one that should have begun before is at its end.
    EXPECT_TRUE(Add(1, 0, -0.5f, Kind::Loop)->IsPlaying());
    EXPECT_THAT(Take(), Are({10}));
}

TEST_F(Tween, OtherValues) {
    static std::vector<int> numbers;
    static Vector3 place;
    static Color color;
    NAnimator::AddAnimationInt([](int value) { numbers.push_back(value); }, EasingFunctions::Linear, 0, 3, 0.35f);
    NAnimator::AddAnimation([](const Vector3& value) { place = value; }, EasingFunctions::Linear, Vector3::Zero,
                            Vector3(4, 0, 8), 0.4f);
    NAnimator::AddAnimation([](const Color& value) { color = value; }, EasingFunctions::Linear, Color::Black,
                            Color::White, 0.4f);
    Step(2);
    EXPECT_EQ(place, Vector3(2, 0, 4));
    EXPECT_EQ(color, Color::Gray);
    Step(5);
    EXPECT_THAT(numbers, ElementsAre(1, 2, 3, 4));
}

TEST_F(Tween, AFailingSetterEndsItAndOneWhoseObjectIsGoneEndsSilently) {
    NAnimator::AddAnimation([](float) { throw IOException("broken"); }, EasingFunctions::Linear, 0, 1, 1, 0, 0, Kind::Loop,
                            [] { calls.push_back("end"); });
    Step(3);
    EXPECT_THAT(calls, ElementsAre("end"));
    EXPECT_TRUE(log.Contains("Exception caught in animation setter.\n"));
    log.Clear();

    const Ref<SceneObject> object = SceneObject::Create("Moved");
    const auto move = NAnimator::AddAnimation(Bind<&Transform::SetLocalPosition>(&object->GetTransform()),
                                              EasingFunctions::Linear, Vector3::Zero, Vector3::One, 1, 0, 0, Kind::Loop);
    Step();
    Destroy(object);
    Step(3);
    EXPECT_FALSE(move->IsPlaying());
    EXPECT_EQ(log.Lines().size(), 0u);
}

using Synchronized = SynchronizerAnimation<float>;

class SynchronizedTween : public Tween {
protected:
    Callback<void(float)> Setter(int index) {
        return Bind([this, index](float value) { shown[index] = value; });
    }
    static Callback<void()> End(const char* name) {
        return Bind([name] { calls.push_back(name); });
    }

    Synchronized synchronizer{EasingFunctions::Linear, 0, 10, 1, 0, 0, Kind::PingPong};
    std::map<int, float> shown;
};

TEST_F(SynchronizedTween, MembersShowTheSameAndLeaveOneByOne) {
    const auto first = synchronizer.AddAnimation(Setter(1), End("first"));
    Step(3);
    const auto second = synchronizer.AddAnimation(Setter(2), End("second"));
    Step();
    EXPECT_FLOAT_EQ(shown[1], 4);
    EXPECT_FLOAT_EQ(shown[2], 4);

    first->Stop();
    second->Finish();
    EXPECT_FALSE(first->IsPlaying());
    Step();
    EXPECT_FLOAT_EQ(shown[1], 4);
    EXPECT_THAT(calls, ElementsAre("first"));
    Step(20);
    EXPECT_FLOAT_EQ(shown[2], 0);
    EXPECT_THAT(calls, ElementsAre("first", "second"));
    EXPECT_FALSE(synchronizer.IsPlaying());
}

TEST_F(SynchronizedTween, StoppedAsAWhole) {
    const Callback<void(float)> setter = Setter(1);
    const auto joined = synchronizer.AddAnimation(setter, End("first"));
    EXPECT_EQ(synchronizer.AddAnimation(setter, End("ignored")), joined);
    synchronizer.AddAnimation(Setter(2), End("second"))->Stop(true);
    synchronizer.Stop();
    Step(2);
    EXPECT_THAT(calls, ElementsAre("first"));

    synchronizer.AddAnimation(setter, End("skipped"));
    Step();
    synchronizer.Stop(true);
    Step(2);
    EXPECT_THAT(calls, ElementsAre("first"));
    SynchronizerAnimation<std::string> texts(EasingFunctions::Linear, "", "", 1, 0, 0, Kind::Once);
    EXPECT_THROW(texts.AddAnimation([](const std::string&) {}), ArgumentException);
}

} // namespace
