/*
 * Checks that subscriptions, timers, repeats and animations started through a component end when
 * it is destroyed. Actor acts both as the source of an event and as the target of animations, and
 * its x coordinate shows the animated value. Time moves only by Step, 0.1 s per frame unless told
 * otherwise, so each expected value follows from the number of frames.
 */
#include "EngineTest.h"

#include "engine/components/BehaviourProxy.h"
#include "engine/frame/NEngineEvents.h"

using namespace Kavrin::Util::EngineLib;
using namespace Kavrin::Util::EventManagement;
using Kavrin::Util::Easing::EasingFunctions;

namespace {

// Move has the shape of an animation target, one float, and X reads back what the last call has
// set.
class Actor : public BehaviourProxyEventDispatcher {
public:
    inline static const EventType Moved = EventManager::CreateEventType("Moved");

    void Move(float x) { GetTransform().SetLocalPosition({x, 0, 0}); }
    float X() const { return GetTransform().LocalPosition().x; }
};

class BehaviourProxyTest : public EngineTest {
protected:
    Ref<Actor> Make() { return BehaviourProxy::CreateRootSceneObject<Actor>(); }
};

TEST_F(BehaviourProxyTest, WhatAComponentStartedEndsWithIt) {
    // Static, so the callback can count without a capture. It is set to zero separately because a
    // static is initialised only once.
    static int calls;
    calls = 0;
    const auto count = [] { ++calls; };
    const Ref<Actor> source = Make();
    const Ref<Actor> actor = Make();
    Kavrin::Util::BaseLib::NDelegate<> delegate;
    actor->SafeSubscribe(Ref<IEventDispatcher>(source), Actor::Moved, count);
    actor->SafeSubscribe(delegate, count);
    // The delays of 0.3 s and the animation's 0.4 s outlast the single frame before the first
    // count, so only the event and the delegate make up the 2.
    actor->InvokeAfterSeconds(0.3, count);
    actor->Repeat(0.3, count);
    actor->AddAnimation([](float) {}, EasingFunctions::Linear, 0, 1, 0.4f, 0, 0, NAnimator::AnimationType::Once, count);
    EXPECT_TRUE(actor->HasActiveAnimations());
    Step();
    source->Dispatch(Actor::Moved);
    delegate.Dispatch();
    EXPECT_EQ(calls, 2);

    Destroy(actor);
    // One second would be enough for the timer, the repeat and the end of the animation to fire.
    // The source and the delegate live on and are dispatched again for the same reason.
    Step(10);
    source->Dispatch(Actor::Moved);
    delegate.Dispatch();
    EXPECT_EQ(calls, 2);
}

TEST_F(BehaviourProxyTest, AlsoWhatOneStartedThatWasNeverShown) {
    static int calls;
    calls = 0;
    const auto count = [] { ++calls; };
    const Ref<SceneObject> hidden = SceneObject::Create("Hidden");
    // Deactivated before the component is added, so the component has never been active when it
    // starts its work.
    hidden->SetActive(false);
    const Ref<Actor> actor = hidden->AddComponent<Actor>();
    actor->SafeSubscribe(NEngineEvents::Update(), count);
    actor->Repeat(0.1, count);
    actor->AddAnimation([](float) { ++calls; }, EasingFunctions::Linear, 0, 1, 1);
    Step(2);
    // Being hidden does not stop the work; without this check the zero at the end would prove
    // nothing.
    EXPECT_GT(calls, 3);

    Destroy(hidden);
    // Gives the destruction a frame to take effect before counting starts anew.
    Step();
    calls = 0;
    Step(10);
    EXPECT_EQ(calls, 0);
}

TEST_F(BehaviourProxyTest, TweensFollowCurvesAndMayBeginLater) {
    const Ref<Actor> actor = Make();
    const auto move = Bind<&Actor::Move>(actor);
    // Its first key lies at 0.15 s.
    actor->AddAnimation(move, AnimationCurve::Linear(0.15f, 5, 0.55f, 9));
    Step();
    EXPECT_EQ(actor->X(), 0);
    Step(2);
    // 7 is halfway between the keys' values, 5 and 9.
    EXPECT_NEAR(actor->X(), 7, 0.001);
    Step(4);
    EXPECT_NEAR(actor->X(), 9, 0.001);

    actor->AddAnimationDelayed(move, EasingFunctions::Linear, 0, 10, 0.4f);
    Step();
    // A delayed animation leaves the first frame alone, so x still holds 9. The next frame is 0.1
    // s of 0.4 s into it, a quarter of the way to 10.
    EXPECT_NEAR(actor->X(), 9, 0.001);
    Step();
    EXPECT_NEAR(actor->X(), 2.5, 0.001);
    actor->AddAnimationDelayed(move, EasingFunctions::Linear, 0, 10, 0.4f);
    // Destroyed while a delayed animation is still waiting; that must not leave a line in the log.
    Destroy(actor);
    Step(5);
    EXPECT_EQ(log.Lines().size(), 0u);
}

TEST_F(BehaviourProxyTest, WhatIsGoneIsSortedFirst) {
    const Ref<BehaviourProxy> gone = Make();
    const Ref<BehaviourProxy> alive = Make();
    DestroyImmediate(gone);
    EXPECT_EQ(BehaviourProxy::CompareForNull(gone, alive), -1);
    EXPECT_EQ(BehaviourProxy::CompareForNull(alive, gone), 1);
    // A destroyed object counts as null and so equals a null reference, although the reference
    // once pointed to something.
    EXPECT_EQ(BehaviourProxy::CompareForNull(gone, nullptr), 0);
    EXPECT_FALSE(BehaviourProxy::CompareForNull(alive, alive));
}

TEST_F(BehaviourProxyTest, AWaitForAnEventLeavesNoSubscription) {
    const Ref<Actor> source = Make();
    const Ref<Actor> actor = Make();
    const RoutineHandle wait = actor->StartRoutine(actor->WaitForEvent(Ref<IEventDispatcher>(source), Actor::Moved));
    Step(3);
    EXPECT_TRUE(wait.IsRunning());
    source->Dispatch(Actor::Moved);
    // The routine goes on in a frame after the event, so it needs this step to finish.
    Step();
    EXPECT_FALSE(wait.IsRunning());
}

} // namespace
