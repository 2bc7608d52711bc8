#include "platform/animation/Animator.h"

#include "SmallModel.h"
#include "platform/animation/JointFollower.h"
#include "platform/assets/AssetStore.h"
#include "platform/base/Clock.h"
#include "platform/base/Log.h"
#include "platform/physics/PhysicsWorld.h"
#include "platform/physics/RigidBody.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Transform.h"

#include <gtest/gtest.h>

#include <fstream>

#include <unistd.h>

namespace {

struct Tint {
    float alpha = 0.5f;

    REFLECT(Tint, alpha);
};

class Lamp final : public Component {
public:
    void Blink(const std::string& text) { blinks.push_back(text); }

    Tint tint;
    int told = 0;
    std::vector<std::string> blinks;

protected:
    void HandleFieldsAnimated() override { ++told; }

    REFLECTED(Lamp);
};

DESCRIBE(Lamp) { type.Base<Component>().Field("tint", &Lamp::tint).Method<&Lamp::Blink>("Blink"); }

class AnimatorTest : public testing::Test {
protected:
    AnimatorTest() {
        Clock::StepByHand();
        FrameLoop::RunFrame();
        controller.SetName("Figure");
        figure = SceneObject::Create("Figure");
        lamp = SceneObject::Create("Lamp", &figure->GetTransform())->AddComponent<Lamp>();
    }

    void Play(std::vector<AnimatorState> states, std::vector<AnimationClip> clips = {}) {
        controller.model = model.get();
        controller.states = std::move(states);
        controller.clips = std::move(clips);
        animator = figure->AddComponent<Animator>();
        animator->SetController(&controller);
    }

    void Run(double seconds) {
        const int frames = int(std::round(seconds * 50));
        for (int i = 0; i < frames; ++i) {
            Clock::Advance(0.02);
            FrameLoop::RunFrame();
        }
    }

    // Of a point of the skin that stands at the arm's end, 1 m above its joint, when nothing moves.
    Vector3 Hand() const { return animator->BoneMatrices()[1].TransformPoint({0, 2, 0}); }
    float LampHeight() const { return lamp->GetTransform().LocalPosition().y; }

    std::unique_ptr<Model> model = MakeSmallModel();
    AnimatorController controller;
    Ref<SceneObject> figure;
    Ref<Lamp> lamp;
    Ref<Animator> animator;
};

AnimationClip LampClip(const std::string& name, const std::string& field, std::vector<float> values) {
    const std::string component = field.starts_with("tint") ? "Lamp" : "Transform";
    return {.name = name, .values = {{"Lamp", component, field, {0, 1}, std::move(values)}}};
}

} // namespace

TEST_F(AnimatorTest, TriggersLeadToStatesWhichFadeInOverWhatPlayed) {
    Play({{.name = "still"}, {.name = "up", .triggers = {"Raise", "Lift"}, .clip = "raise", .fade = 0.2f}});
    Run(0.5);
    EXPECT_EQ(Hand(), Vector3(0, 2, 0));
    EXPECT_EQ(animator->CurrentState().name, "still");

    animator->SetTrigger("Lift");
    Run(0.1);
    const float half = animator->BoneMatrices()[1].Rotation().EulerAngles().z;
    EXPECT_NEAR(half, 4.5f, 0.1f) << "half of the 9 degrees that the clip has come to";
    Run(2);
    EXPECT_LT(Distance(Hand(), {-1, 1, 0}), 0.001f) << "stays at the clip's end";
    EXPECT_EQ(animator->CurrentState().name, "up");

    LogCollector log;
    animator->SetTrigger("up");
    EXPECT_TRUE(log.Contains("No state has the trigger \"up\""));
}

TEST_F(AnimatorTest, AParameterMixesClips) {
    Play({{.name = "step", .parameter = "side", .blend = {{"still", -1}, {"walk", 0}, {"raise", 1}}}});
    Run(0.5);
    struct Case {
        float side;
        float forward;
        float left;
    };
    for (const Case& expected : {Case{-2, 0, 0}, Case{-0.5f, 0.5f, 0}, Case{0, 1, 0}, Case{1, 0, 0.7071f}}) {
        animator->SetFloat("side", expected.side);
        EXPECT_NEAR(Hand().z, expected.forward, 0.01f) << expected.side;
        EXPECT_NEAR(-Hand().x, expected.left, 0.01f) << expected.side;
    }
}

TEST_F(AnimatorTest, ItPlaysAtItsSpeedFromWhereItIsToldAndStartsAgainWhenItWasHidden) {
    Play({{.name = "still"}, {.name = "walk"}});
    animator->Play("walk", 0.25f);
    EXPECT_NEAR(Hand().z, 0.5f, 0.001f);
    EXPECT_EQ(animator->CurrentState().length, 1);

    animator->SetSpeed(1.5f);
    Run(0.2);
    EXPECT_NEAR(animator->CurrentState().progress, 0.55f, 0.001f);
    animator->SetRootWay({1, 1, 0.5f});
    EXPECT_NEAR(Hand().z, 0.55f, 0.001f);

    animator->SetEnabled(false);
    Run(0.2);
    animator->SetEnabled(true);
    EXPECT_NEAR(animator->CurrentState().progress, 0.55f, 0.001f);

    figure->SetActive(false);
    animator->SetTrigger("walk");
    figure->SetActive(true);
    EXPECT_EQ(animator->CurrentState().name, "still");
}

TEST_F(AnimatorTest, ClipsMoveFieldsAndLeaveThemAsTheyWere) {
    Play({{.name = "still"},
          {.name = "rise", .fade = 0.2f, .next = "still"},
          {.name = "glow", .next = "still"},
          {.name = "turn", .loops = true}},
         {LampClip("rise", "position.y", {0, 4}), LampClip("glow", "tint.alpha", {0, 1}),
          LampClip("turn", "rotation.z", {0, 360})});
    Run(0.1);
    EXPECT_EQ(lamp->told, 0);

    animator->SetTrigger("rise");
    Run(0.5);
    EXPECT_NEAR(LampHeight(), 2, 0.001f);
    Run(0.6);
    EXPECT_EQ(LampHeight(), 0);

    animator->SetTrigger("glow");
    Run(0.2);
    EXPECT_NEAR(lamp->tint.alpha, 0.2f, 0.001f);
    EXPECT_EQ(lamp->told, 10);
    Run(1);
    EXPECT_EQ(lamp->tint.alpha, 0.5f);

    animator->SetTrigger("turn");
    Run(1.8);
    EXPECT_NEAR(lamp->GetTransform().LocalEulerAngles().z, 288, 0.1f);
}

TEST_F(AnimatorTest, EventsCallOperationsOncePerPass) {
    const AnimationClip clip{
        .name = "beat", .length = 0.5f, .events = {{0, "Blink", "first"}, {0.3f, "Blink", "second"}, {0.3f, "Gone", ""}}};
    lamp->GetSceneObject().SetActive(false);
    const Ref<Lamp> own = figure->AddComponent<Lamp>();
    LogCollector log;
    Play({{.name = "still"}, {.name = "once", .clip = "beat"}, {.name = "ever", .clip = "beat", .loops = true}}, {clip});

    animator->SetTrigger("once");
    Run(2);
    EXPECT_EQ(own->blinks, (std::vector<std::string>{"first", "second"}));
    EXPECT_TRUE(log.Contains("Gone"));

    own->blinks.clear();
    animator->SetTrigger("ever");
    Run(1.4);
    EXPECT_EQ(own->blinks, (std::vector<std::string>{"first", "second", "first", "second", "first", "second"}));
}

TEST_F(AnimatorTest, MissingNamesAreErrorsThatSayWhatIsMissing) {
    struct Case {
        std::vector<AnimatorState> states;
        std::vector<AnimationClip> clips;
        std::string message;
    };
    const Case cases[] = {
        {{{.name = "fly"}}, {}, "Figure: there is no clip \"fly\""},
        {{{.name = "still", .next = "fly"}}, {}, "the missing state \"fly\""},
        {{{.name = "a"}}, {{.name = "a", .values = {{"Sun", "Lamp", "tint", {0}, {0}}}}}, "has no \"Sun\""},
        {{{.name = "a"}}, {LampClip("a", "tint.gamma", {0, 0})}, "Lamp has no field \"tint.gamma\""},
        {{{.name = "a"}}, {LampClip("a", "tint", {0, 0})}, "\"tint\" is no number"},
    };
    for (const Case& broken : cases) {
        AnimatorController other;
        other.SetName("Figure");
        other.model = model.get();
        other.states = broken.states;
        other.clips = broken.clips;
        try {
            figure->AddComponent<Animator>()->SetController(&other);
            ADD_FAILURE() << broken.message;
        } catch (const Exception& error) {
            EXPECT_NE(error.Message().find(broken.message), std::string::npos) << error.Message();
        }
    }
}

TEST_F(AnimatorTest, ControllersAreDataFiles) {
    const auto folder = std::filesystem::temp_directory_path() / ("animator_" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    WriteSmallModel(folder / "arm.glb");
    std::ofstream(folder / "figure.data") << R"(AnimatorController
    model=arm
    states=[
        {name=step parameter=side blend=[(still 0) (walk 1)] loops=true}
        {name=shine fade=0.1 next=step}
    ]
    clips=[
        {name=shine values=[{object=Lamp component=Lamp field=tint.alpha times=[0 1] values=[0 1]}]
            events=[{time=0.5 method=Blink text="half way"}]}
    ]
)";
    AssetStore::SetFolder(folder);
    const Ref<AnimatorController> loaded = AssetStore::Get().Load<AnimatorController>("figure");
    ASSERT_TRUE(loaded);
    animator = figure->AddComponent<Animator>();
    animator->SetController(loaded);
    animator->SetFloat("side", 1);
    Run(0.5);
    EXPECT_NEAR(Hand().z, 1, 0.01f);
    animator->SetTrigger("shine");
    Run(0.4);
    EXPECT_NEAR(lamp->tint.alpha, 0.4f, 0.001f);
    std::filesystem::remove_all(folder);
}

TEST_F(AnimatorTest, BodiesOnAJointPushWithTheSpeedOfTheMove) {
    PhysicsWorld::SetGravity({0, 0, 0});
    Play({{.name = "still"}, {.name = "walk"}});
    const Ref<SceneObject> arm = SceneObject::Create("Arm", &figure->GetTransform());
    arm->AddComponent<SphereCollider>()->SetRadius(0.3f);
    arm->AddComponent<RigidBody>()->SetKinematic(true);
    arm->AddComponent<JointFollower>()->SetJointName("arm");

    const Ref<SceneObject> ball = SceneObject::Create("Ball");
    ball->GetTransform().SetPosition({0, 1, 1});
    ball->AddComponent<SphereCollider>()->SetRadius(0.11f);
    const Ref<RigidBody> body = ball->AddComponent<RigidBody>();

    Run(0.1);
    EXPECT_EQ(arm->GetTransform().Position(), Vector3(0, 1, 0));
    animator->SetTrigger("walk");
    // Frames that don't match the steps.
    for (int i = 0; i < 45; ++i) {
        Clock::Advance(1.0 / 60);
        FrameLoop::RunFrame();
    }
    EXPECT_NEAR(arm->GetTransform().Position().z, 1.5f, 0.001f);
    EXPECT_NEAR(body->Velocity().z, 2, 0.01f);
}
