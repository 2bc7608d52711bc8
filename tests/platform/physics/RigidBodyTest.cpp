/*
 * Tests rigid bodies and colliders as components of scene objects, driven by whole frames. The
 * fixture moves the clock by hand, turns gravity off and makes a ball at the origin; RunFrames
 * advances the clock before each frame, so the physics sees exactly the time a test gives it.
 * Frames and physics steps have different lengths, and several tests depend on how the two fit
 * together.
 */
#include "platform/physics/RigidBody.h"

#include "platform/base/Clock.h"
#include "platform/physics/PhysicsWorld.h"
#include "platform/render/Mesh.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"
#include "platform/scene/Transform.h"

#include <gtest/gtest.h>

#include <cstring>

namespace {

// Writes down which colliders its object touches or enters, in order. Entering "Trap" destroys the
// object from within the callback, so the line is added first, and the diary may not be read after
// that.
class ContactDiary final : public Component {
public:
    std::vector<std::string> lines;

protected:
    void HandleCollisionEnter(Collider& other) override { lines.push_back("touched " + other.Name()); }
    void HandleTriggerEnter(Collider& other) override {
        lines.push_back("entered " + other.Name());
        if (other.Name() == "Trap")
            DestroyImmediate(&GetSceneObject());
    }

    REFLECTED(ContactDiary);
};

DESCRIBE(ContactDiary) { type.Base<Component>(); }

class RigidBodyTest : public testing::Test {
protected:
    RigidBodyTest() {
        // The clock and the gravity are shared by the whole process, so they are set again for
        // each test.
        Clock::StepByHand();
        PhysicsWorld::SetGravity({0, 0, 0});
        ball = SceneObject::Create("Ball");
        sphere = ball->AddComponent<SphereCollider>();
        sphere->SetRadius(0.11f);
        sphere->SetMaterial({1, 1});
        body = ball->AddComponent<RigidBody>();
    }

    template <class T>
    Ref<T> Add(const std::string& name, const Vector3& place) {
        const Ref<SceneObject> object = SceneObject::Create(name);
        object->GetTransform().SetPosition(place);
        return object->AddComponent<T>();
    }

    void RunFrames(int count, double length = 1.0 / 60) {
        for (int i = 0; i < count; ++i) {
            Clock::Advance(length);
            FrameLoop::RunFrame();
        }
    }

    Vector3 BallPlace() const { return ball->GetTransform().Position(); }

    Ref<SceneObject> ball;
    Ref<SphereCollider> sphere;
    Ref<RigidBody> body;
};

} // namespace

TEST_F(RigidBodyTest, TheObjectMovesEvenlyFromFrameToFrame) {
    // An impulse of 6 gives the ball 6 m/s, or 0.1 m in a frame of 1/60 s. Physics steps of 0.02 s
    // would move it by 0.12 m in some frames and not at all in others, so the shown place has to
    // be blended between steps.
    body->AddImpulse({0, 0, 6});
    RunFrames(5);
    for (int i = 0; i < 20; ++i) {
        const float before = BallPlace().z;
        RunFrames(1);
        EXPECT_NEAR(BallPlace().z - before, 0.1f, 0.001f);
    }

    // A second of frames is now worth 0.00001 s, in which the ball moves 0.00006 m. Its velocity
    // stays as it was.
    Time::SetScale(0.00001f);
    const float before = BallPlace().z;
    RunFrames(60);
    EXPECT_NEAR(BallPlace().z, before, 0.001f);
    EXPECT_EQ(body->Velocity(), Vector3(0, 0, 6));
}

TEST_F(RigidBodyTest, ARepeatedThrowIsInTheSamePlacesInEveryFrame) {
    Add<BoxCollider>("Wall", {0.3f, 0, 3});
    RunFrames(6);
    std::vector<Vector3> first;
    // The pauses are multiples of 6 frames, which is 0.1 s or five steps of 0.02 s, so each throw
    // begins at the same point between two steps. The longest adds 500 s, which shows whether a
    // growing clock costs precision.
    for (const int pause : {0, 6 * 70, 6 * 5000}) {
        RunFrames(pause);
        ball->GetTransform().SetPosition({});
        body->SetVelocity({});
        body->SetAngularVelocity({});
        body->AddImpulse({1, 0.5f, 21});
        std::vector<Vector3> path;
        for (int i = 0; i < 60; ++i) {
            RunFrames(1);
            // Changes the velocity between steps too, as a script would in each frame; this must
            // repeat to the bit as well.
            body->SetVelocity(body->Velocity() + Vector3{0.3f, 0, 0} * Time::Delta());
            path.push_back(BallPlace());
        }
        if (first.empty())
            first = path;
        EXPECT_EQ(std::memcmp(first.data(), path.data(), path.size() * sizeof(Vector3)), 0) << pause;
    }
}

TEST_F(RigidBodyTest, PuttingTheObjectSomewhereForgetsTheImpulsesBeforeItButNotThoseAfter) {
    const auto wall = Add<BoxCollider>("Wall", {0, 0, 2});
    body->AddImpulse({5, 0, 0});
    // Setting the position drops the impulse of 5 that still waits, and the jump past the wall is
    // no collision. Only the later impulse counts, so the velocity is exactly 3 along z.
    ball->GetTransform().SetPosition({0, 0, 4});
    body->AddImpulse({0, 0, 3});
    RunFrames(3);
    EXPECT_EQ(body->Velocity(), Vector3(0, 0, 3));

    // The wall comes to the ball, and grows.
    wall->GetTransform().SetPosition({0, 0, 8});
    wall->GetTransform().SetLocalScale({1, 1, 4});
    // Four times as deep, the wall now begins at z = 6. Without it the ball would get from about
    // 4.15 to 7.15 in this second.
    RunFrames(60);
    EXPECT_LT(BallPlace().z, 6);
    EXPECT_GT(BallPlace().z, 4);
}

TEST_F(RigidBodyTest, BothSidesAreToldOfAContactAndMayEndIt) {
    const Ref<ContactDiary> diary = ball->AddComponent<ContactDiary>();
    const auto wall = Add<BoxCollider>("Wall", {0, 0, 2});
    const Ref<ContactDiary> wallDiary = wall->GetSceneObject().AddComponent<ContactDiary>();
    Add<BoxCollider>("Ring", {0, 0, -2})->SetTrigger(true);
    Add<BoxCollider>("Trap", {0, 0, -5})->SetTrigger(true);

    RunFrames(2);
    body->SetVelocity({0, 0, 8});
    RunFrames(30);
    EXPECT_EQ(diary->lines, std::vector<std::string>{"touched Wall"});
    EXPECT_EQ(wallDiary->lines, std::vector<std::string>{"touched Ball"});

    body->SetVelocity({0, 0, -8});
    RunFrames(25);
    EXPECT_EQ(diary->lines.back(), "entered Ring");
    RunFrames(60);
    // The trap destroyed the ball while a contact was being told, and the reference to it now
    // reads as empty.
    EXPECT_FALSE(ball);
}

TEST_F(RigidBodyTest, CollidersAreSwitchedAndResizedWhileTheGameRuns) {
    const auto keeper = Add<CapsuleCollider>("Keeper", {1, 0, 2});
    // Each roll starts afresh at the origin. At 10 m/s, 30 frames carry the ball 5 m, so ending
    // short of 3 means that the keeper stood in the way.
    const auto roll = [&] {
        ball->GetTransform().SetPosition({0, 0, 0});
        body->SetVelocity({0, 0, 10});
        RunFrames(30);
        return BallPlace().z > 3;
    };
    EXPECT_TRUE(roll());
    // The keeper stands 1 m beside the path, so a radius of 1.5 reaches across it.
    keeper->SetRadius(1.5f);
    EXPECT_FALSE(roll());
    keeper->SetEnabled(false);
    EXPECT_TRUE(roll());
    keeper->SetEnabled(true);
    EXPECT_FALSE(roll());
    keeper->GetSceneObject().SetActive(false);
    EXPECT_TRUE(roll());
}

TEST_F(RigidBodyTest, AKinematicBodyPushesOnItsWay) {
    const auto arm = Add<SphereCollider>("Arm", {0, 0, -2});
    arm->GetSceneObject().AddComponent<RigidBody>()->SetKinematic(true);
    RunFrames(2);
    for (int i = 1; i <= 20; ++i) {
        arm->GetTransform().SetPosition({0, 0, -2 + i * 0.1f});
        // The frame is as long as a physics step, so each step gets one move of 0.1 m, which makes
        // 5 m/s.
        RunFrames(1, 0.02);
    }
    EXPECT_NEAR(body->Velocity().z, 5, 0.1f);
}

TEST_F(RigidBodyTest, RaysAskForLayers) {
    const auto wall = Add<BoxCollider>("Wall", {0, 0, 2});
    wall->GetSceneObject().SetLayer(3);
    const Ray ray({0, 0, 5}, {0, 0, -1});
    // The ray runs from z = 5 towards the origin and meets the wall before the ball. The mask in
    // the next call has all bits but that of layer 3, which lets the ray through to the ball.
    EXPECT_EQ(PhysicsWorld::Cast(ray)->collider, wall);
    EXPECT_EQ(PhysicsWorld::Cast(ray, 100, ~(1u << 3))->collider, sphere);
    EXPECT_FALSE(PhysicsWorld::Cast(ray, 1));
}
