#include "platform/base/Clock.h"
#include "platform/base/Log.h"
#include "platform/base/Reflect.h"
#include "platform/scene/ComponentCalls.h"
#include "platform/scene/ComponentClass.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

std::vector<std::string> events;

void RunFrames(int count = 1) {
    Clock::StepByHand();
    for (int i = 0; i < count; ++i) {
        Clock::Advance(1.0 / 60);
        FrameLoop::RunFrame();
    }
}

std::vector<std::string> TakeEvents() {
    return std::exchange(events, {});
}

struct INamed {
    virtual ~INamed() = default;
};

struct Shared {
    int number = 0;
    Ref<SceneObject> owner;

    REFLECT(Shared, number, owner);
};

class Holder : public Component {
    REFLECTED(Holder);

public:
    Ptr<Shared> shared;
    std::map<std::string, Ref<SceneObject>> byName;
    std::optional<Shared> maybe;
};

DESCRIBE(Holder) {
    type.Base<Component>().Field("shared", &Holder::shared).Field("byName", &Holder::byName).Field("maybe", &Holder::maybe);
}

class Recorder : public Component, public INamed {
    REFLECTED(Recorder);

public:
    Ref<SceneObject> target;
    Ref<Recorder> other;
    std::vector<Ref<Transform>> list;
    int number = 0;
    std::string failsIn;

    void Receive(const std::string& text) { Note("received " + text); }

protected:
    void HandleWake() override { Note("wake"); }
    void HandleEnable() override { Note("enable"); }
    void HandleDisable() override { Note("disable"); }
    void HandleStart() override { Note("start"); }
    void HandleUpdate() override { Note("update"); }
    void HandleLateUpdate() override { Note("late"); }
    void HandleDestroy() override { Note("destroy"); }

private:
    void Note(const std::string& what) {
        events.push_back(Name() + " " + what);
        if (failsIn == what)
            throw InvalidOperationException("on purpose");
    }
};

DESCRIBE(Recorder) {
    type.Base<Component>()
        .Field("target", &Recorder::target)
        .Field("other", &Recorder::other)
        .Field("list", &Recorder::list)
        .Field("number", &Recorder::number)
        .Method<&Recorder::Receive>("Receive");
}

TEST(SceneObject, ComponentLivesThroughItsCallbacksInOrder) {
    const Ref<SceneObject> object = SceneObject::Create("A");
    object->AddComponent<Recorder>();
    EXPECT_THAT(TakeEvents(), ElementsAre("A wake", "A enable"));
    RunFrames();
    EXPECT_THAT(TakeEvents(), ElementsAre("A start", "A update", "A late"));

    object->SetActive(false);
    RunFrames();
    EXPECT_THAT(TakeEvents(), ElementsAre("A disable"));
    object->SetActive(true);
    RunFrames();
    EXPECT_THAT(TakeEvents(), ElementsAre("A enable", "A update", "A late"));

    Destroy(object);
    EXPECT_TRUE(object);
    EXPECT_EQ(SceneObject::Find("A"), object);
    RunFrames();
    EXPECT_FALSE(object);
    EXPECT_THAT(TakeEvents(), ElementsAre("A update", "A late", "A disable", "A destroy"));
    EXPECT_THROW(object->Name(), MissingReferenceException);
    RunFrames();
    EXPECT_TRUE(TakeEvents().empty());
}

TEST(SceneObject, ObjectsWakeFromTheTopDownBeforeAnythingStarts) {
    const Ref<SceneObject> parent = SceneObject::Create("Parent");
    parent->SetActive(false);
    const Ref<SceneObject> child = SceneObject::Create("Child", &parent->GetTransform());
    child->AddComponent<Recorder>();
    parent->AddComponent<Recorder>();
    RunFrames();
    EXPECT_TRUE(TakeEvents().empty());
    parent->SetActive(true);
    EXPECT_THAT(TakeEvents(), ElementsAre("Parent wake", "Parent enable", "Child wake", "Child enable"));
}

TEST(SceneObject, FailuresStayWithTheirComponent) {
    LogCollector log;
    const Ref<SceneObject> object = SceneObject::Create("A");
    object->SetActive(false);
    const Ref<Recorder> broken = object->AddComponent<Recorder>();
    broken->failsIn = "wake";
    object->AddComponent<Recorder>()->failsIn = "update";
    object->AddComponent<Recorder>();
    object->SetActive(true);
    EXPECT_TRUE(broken);
    EXPECT_FALSE(broken->IsEnabled());
    TakeEvents();
    RunFrames();
    EXPECT_THAT(TakeEvents(), ElementsAre("A start", "A start", "A update", "A update", "A late", "A late"));
    EXPECT_EQ(log.Count(LogLevel::Exception), 2);
}

TEST(SceneObject, ADestroyedComponentMakesRoomInTheSameFrame) {
    const Ref<SceneObject> object = SceneObject::Create("A");
    const Ref<Recorder> old = object->AddComponent<Recorder>();
    Destroy(old);
    EXPECT_TRUE(old);
    EXPECT_FALSE(object->GetComponent<Recorder>());
    const Ref<Recorder> fresh = object->AddComponent<Recorder>();
    EXPECT_EQ(object->GetComponent<INamed>(), fresh.As<INamed>());
    RunFrames();
    EXPECT_FALSE(old);
    EXPECT_EQ(object->GetComponents<Component>().size(), 2u);
}

TEST(SceneObject, ImmediateDestructionReadsAsNoneAtOnceAndRunsItsCallbacksOnce) {
    const Ref<SceneObject> parent = SceneObject::Create("Parent");
    const Ref<SceneObject> child = SceneObject::Create("Child", &parent->GetTransform());
    const Ref<Recorder> recorder = child->AddComponent<Recorder>();
    Recorder* const address = recorder.Get();
    TakeEvents();
    Destroy(child);
    DestroyImmediate(parent);
    EXPECT_THAT(TakeEvents(), ElementsAre("Child disable", "Child destroy"));
    EXPECT_FALSE(child);
    EXPECT_FALSE(recorder);
    EXPECT_EQ(address->number, 0); // calls under way still find the memory
    RunFrames();
    EXPECT_TRUE(TakeEvents().empty());
    Destroy(recorder);
}

TEST(SceneObject, ACloneRefersToItself) {
    const Ref<SceneObject> outside = SceneObject::Create("Outside");
    const Ref<SceneObject> original = SceneObject::Create("Original");
    const Ref<SceneObject> child = SceneObject::Create("Child", &original->GetTransform());
    child->GetTransform().SetLocalPosition({1, 2, 3});
    child->SetLayer(7);
    const Ref<Recorder> inside = child->AddComponent<Recorder>();
    const Ref<Recorder> recorder = original->AddComponent<Recorder>();
    recorder->target = outside;
    recorder->other = inside;
    recorder->list = {&child->GetTransform(), &outside->GetTransform()};
    recorder->number = 42;
    inside->target = original;
    TakeEvents();

    const Ref<SceneObject> copy = Clone(*original);
    EXPECT_EQ(copy->Name(), "Original(Clone)");
    EXPECT_THAT(TakeEvents(), ElementsAre("Original(Clone) wake", "Original(Clone) enable", "Child wake", "Child enable"));
    const Ref<Recorder> copied = copy->GetComponent<Recorder>();
    const Ref<SceneObject> copiedChild(&copy->GetTransform().Child(0).GetSceneObject());
    EXPECT_EQ(copied->number, 42);
    EXPECT_EQ(copied->target, outside);
    EXPECT_EQ(copied->other, copiedChild->GetComponent<Recorder>());
    EXPECT_EQ(copied->list[0], &copiedChild->GetTransform());
    EXPECT_EQ(copied->list[1], &outside->GetTransform());
    EXPECT_EQ(copied->other->target, copy);
    EXPECT_EQ(copiedChild->Layer(), 7);
    EXPECT_EQ(copiedChild->GetTransform().LocalPosition(), Vector3(1, 2, 3));
    EXPECT_EQ(recorder->other, inside);

    const Ref<Recorder> byComponent = CloneComponent(*inside, &outside->GetTransform());
    EXPECT_EQ(byComponent->GetSceneObject().Name(), "Child(Clone)");
    EXPECT_EQ(outside->GetTransform().ChildCount(), 1);
}

TEST(SceneObject, ACloneHasDataOfItsOwn) {
    const Ref<SceneObject> original = SceneObject::Create("Original");
    const Ref<Holder> holder = original->AddComponent<Holder>();
    holder->shared = MakePtr<Shared>(7, original);
    holder->byName["self"] = original;
    holder->maybe = Shared{8, original};

    const Ref<SceneObject> copy = Clone(*original);
    const Ref<Holder> copied = copy->GetComponent<Holder>();
    EXPECT_NE(copied->shared, holder->shared);
    EXPECT_EQ(copied->shared->number, 7);
    EXPECT_EQ(copied->shared->owner, copy);
    EXPECT_EQ(copied->byName["self"], copy);
    EXPECT_EQ(copied->maybe->owner, copy);
    EXPECT_EQ(holder->shared->owner, original);
}

TEST(SceneObject, IsFoundByPathNameAndType) {
    const Ref<SceneObject> root = SceneObject::Create("_Singletons");
    const Ref<SceneObject> hub = SceneObject::Create("Hub", &root->GetTransform());
    const Ref<Recorder> recorder = hub->AddComponent<Recorder>();
    TakeEvents();
    EXPECT_EQ(SceneObject::Find("/_Singletons/Hub"), hub);
    EXPECT_EQ(SceneObject::Find("/_Singletons"), root);
    EXPECT_EQ(SceneObject::Find("Hub"), hub);
    EXPECT_FALSE(SceneObject::Find("/Hub"));
    EXPECT_EQ(FindAll<INamed>().size(), 1u);
    EXPECT_EQ(recorder->GetSceneObject().GetComponentInParent<Recorder>(), recorder);

    EXPECT_TRUE(SceneObject::SendMessage("Hub", "Receive", "42$text"));
    EXPECT_FALSE(SceneObject::SendMessage("Hub", "Unknown", ""));
    EXPECT_FALSE(SceneObject::SendMessage("Nobody", "Receive", ""));
    EXPECT_THAT(TakeEvents(), ElementsAre("Hub received 42$text"));

    hub->SetActive(false);
    EXPECT_FALSE(SceneObject::Find("Hub"));
    EXPECT_TRUE(FindAll<Recorder>().empty());
    EXPECT_EQ(FindAll<Recorder>(true).size(), 1u);
}

class Guest : public Recorder {
protected:
    void HandleWake() override { DestroyImmediate(this); }
};

TEST(SceneObject, WhoLeavesWhileWakingKeepsNobodyAsleep) {
    const Ref<SceneObject> object = SceneObject::Create("A");
    object->SetActive(false);
    object->AddComponent<Guest>();
    object->AddComponent<Recorder>();
    object->SetActive(true);
    EXPECT_THAT(TakeEvents(), ElementsAre("A destroy", "A wake", "A enable"));
    RunFrames();
    EXPECT_THAT(TakeEvents(), ElementsAre("A start", "A update", "A late"));
}

// Puts the first child elsewhere while it is destroyed, or itself.
class Rescuer : public Component {
public:
    Ref<Transform> refuge;
    bool savesItself = false;

protected:
    void HandleDestroy() override {
        (savesItself ? GetTransform() : GetTransform().Child(0)).SetParent(refuge.Get());
    }
};

TEST(SceneObject, AChildThatIsPutElsewhereWhileItsParentIsDestroyedLivesOn) {
    const Ref<SceneObject> refuge = SceneObject::Create("Refuge");
    const Ref<SceneObject> parent = SceneObject::Create("Parent");
    parent->AddComponent<Rescuer>()->refuge = &refuge->GetTransform();
    const Ref<SceneObject> child = SceneObject::Create("Child", &parent->GetTransform());
    child->AddComponent<Recorder>();
    RunFrames();
    TakeEvents();
    DestroyImmediate(parent);
    RunFrames();
    EXPECT_FALSE(parent);
    EXPECT_THAT(TakeEvents(), ElementsAre("Child disable", "Child enable", "Child update", "Child late"));

    // Who has been told that it ends can't be saved.
    LogCollector log;
    const Ref<Rescuer> late = SceneObject::Create("Late", &child->GetTransform())->AddComponent<Rescuer>();
    late->refuge = &refuge->GetTransform();
    late->savesItself = true;
    DestroyImmediate(child);
    EXPECT_FALSE(late);
    EXPECT_EQ(refuge->GetTransform().ChildCount(), 0);
    EXPECT_TRUE(log.Contains("Late is being destroyed"));
}

class Hub : public Recorder {
    REFLECTED(Hub);
};

DESCRIBE(Hub) {
    type.Mark<RunsAroundOthers>().Base<Recorder>();
}

TEST(SceneObject, TheHubRunsAroundTheOthers) {
    SceneObject::Create("A")->AddComponent<Recorder>();
    SceneObject::Create("Hub")->AddComponent<Hub>();
    RunFrames();
    TakeEvents();
    RunFrames();
    EXPECT_THAT(TakeEvents(), ElementsAre("Hub update", "A update", "A late", "Hub late"));
}

} // namespace
