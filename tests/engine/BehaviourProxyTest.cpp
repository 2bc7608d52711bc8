#include "EngineTest.h"

#include "engine/components/BehaviourProxy.h"
#include "platform/base/Log.h"

using namespace Kavrin::Util::EngineLib;
using namespace Kavrin::Util::EventManagement;
using Kavrin::Util::Easing::EasingFunctions;
using testing::ElementsAre;

namespace {

class Actor : public BehaviourProxyEventDispatcher {
public:
    inline static const EventType Moved = EventManager::CreateEventType("Moved");

    std::vector<std::string> log;

    void Note() { log.push_back("event"); }
    void Move(float x) { GetTransform().SetLocalPosition({x, 0, 0}); }
};

class BehaviourProxyTest : public EngineTest {
protected:
    Ref<Actor> Make() { return BehaviourProxy::CreateRootSceneObject<Actor>(); }
};

TEST_F(BehaviourProxyTest, WhatAComponentStartedEndsWithIt) {
    static int calls;
    calls = 0;
    const auto count = [] { ++calls; };
    const Ref<Actor> source = Make();
    const Ref<Actor> actor = Make();
    Kavrin::Util::BaseLib::NDelegate<> delegate;
    actor->SafeSubscribe(Ref<IEventDispatcher>(source), Actor::Moved, count);
    actor->SafeSubscribe(delegate, count);
    actor->InvokeAfterSeconds(0.3, count);
    actor->Repeat(0.3, count);
    actor->AddAnimation([](float) {}, EasingFunctions::Linear, 0, 1, 0.4f, 0, 0, NAnimator::AnimationType::Once, count);
    EXPECT_TRUE(actor->HasActiveAnimations());
    Step();
    source->Dispatch(Actor::Moved);
    delegate.Dispatch();
    EXPECT_EQ(calls, 2);

    Destroy(actor);
    Step(10);
    source->Dispatch(Actor::Moved);
    delegate.Dispatch();
    EXPECT_EQ(calls, 2);
}

TEST_F(BehaviourProxyTest, AWaitForAnEventLeavesNoSubscription) {
    const Ref<Actor> source = Make();
    const Ref<Actor> actor = Make();
    const RoutineHandle wait = actor->StartRoutine(actor->WaitForEvent(Ref<IEventDispatcher>(source), Actor::Moved));
    Step(3);
    EXPECT_TRUE(wait.IsRunning());
    source->Dispatch(Actor::Moved);
    Step();
    EXPECT_FALSE(wait.IsRunning());
}

} // namespace
