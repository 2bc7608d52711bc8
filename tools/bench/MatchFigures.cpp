#include "Figure.h"

#include "engine/startup/AppInitializer.h"
#include "match/ball/BallController.h"
#include "match/ball/BallTrailRenderer.h"
#include "match/pitch/PitchDemonstration.h"
#include "platform/animation/JointFollower.h"
#include "platform/app/EngineHost.h"
#include "platform/base/Clock.h"
#include "platform/physics/RigidBody.h"
#include "platform/physics/SoftNet.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneManager.h"
#include "platform/scene/SceneObject.h"

#include <chrono>
#include <thread>

namespace {

// Recorded shots on the pitch, without a window.
class Pitch {
public:
    explicit Pitch(std::vector<RecordedShot> shots) : demonstration(std::move(shots)) {
        Kavrin::Util::AppInitialization::AppInitializer::Start();
        PitchController::TakeOver(MatchMode::Single, 1);
        SceneManager::Load("NewBattle");
    }

    void Play() {
        demonstration.Feed();
        host.Step();
    }

private:
    EngineHost host{EngineHost::Options{}};
    PitchDemonstration demonstration;
};

PhysicsShape ShapeOf(const Collider& collider) {
    const float scale = collider.GetTransform().WorldScale().y;
    if (const auto* const sphere = dynamic_cast<const SphereCollider*>(&collider))
        return SphereShape{sphere->Radius() * scale};
    if (const auto* const capsule = dynamic_cast<const CapsuleCollider*>(&collider))
        return CapsuleShape{capsule->Radius() * scale, capsule->Height() * scale, int(capsule->Axis())};
    return BoxShape{dynamic_cast<const BoxCollider&>(collider).Size() * scale};
}

// The bodies of the loaded scene once more, with nothing of the game around them.
class BareBodies {
public:
    BareBodies() {
        for (const Ref<Collider>& collider : FindAll<Collider>()) {
            const Ref<RigidBody> rigidBody = collider->GetComponent<RigidBody>();
            const BodyMotion motion = !rigidBody                 ? BodyMotion::Fixed
                                      : rigidBody->IsKinematic() ? BodyMotion::Driven
                                                                 : BodyMotion::Free;
            const BodyPose pose{collider->GetTransform().Position(), collider->GetTransform().Rotation()};
            bodies.push_back({simulation.Add({.shape = ShapeOf(*collider),
                                              .motion = motion,
                                              .isTrigger = collider->IsTrigger(),
                                              .bounce = collider->Material().bounce,
                                              .friction = collider->Material().friction},
                                             pose),
                              pose, motion});
        }
    }

    // The ball flies for 0.8 s, then again, and the driven bodies move all the time.
    void Step() {
        constexpr int StepsOfFlight = 40;
        for (const Body& one : bodies) {
            if (one.motion == BodyMotion::Driven)
                one.body->MoveTo({one.pose.position + Vector3{0, 0.001f * float(steps % StepsOfFlight), 0}, one.pose.rotation});
            if (one.motion == BodyMotion::Free && steps % StepsOfFlight == 0) {
                one.body->Place(one.pose);
                one.body->SetVelocity({0, 3, 20});
            }
        }
        simulation.Step();
        ++steps;
    }

private:
    struct Body {
        std::unique_ptr<PhysicsBody> body;
        BodyPose pose;
        BodyMotion motion;
    };

    PhysicsSimulation simulation;
    std::vector<Body> bodies;
    int steps = 0;
};

// The game's own work in a frame in which a ball flies over a wall. So little time passes that the physics don't step, and
// nothing asks for the figures' poses.
const FigureRegistration frameOfShot("match-frame", [] {
    const std::vector<RecordedShot>& shots = RecordedShots::I()->shots;
    const auto shot = std::find_if(shots.begin(), shots.end(), [](const RecordedShot& one) { return one.name == "Over a large wall"; });
    const auto pitch = std::make_shared<Pitch>(std::vector{*shot});
    const Ref<BallController> ball = (pitch->Play(), FindAny<BallController>());
    while (!ball->IsBallInAir())
        pitch->Play();
    for (int frame = 0; frame < 20; ++frame)
        pitch->Play();
    const auto bodies = std::make_shared<BareBodies>();
    for (const Ref<JointFollower>& follower : FindAll<JointFollower>())
        follower->SetEnabled(false);
    const Ref<BallTrailRenderer> trail = FindAny<BallTrailRenderer>();
    return Figure{.ours =
                      [pitch, trail, frame = 0]() mutable {
                          // No trail is longer than a flight.
                          if (++frame % 60 == 0)
                              trail->Reset();
                          Clock::Advance(1e-7);
                          FrameLoop::RunFrame();
                      },
                  .reference = [bodies] { bodies->Step(); },
                  .mostRatio = 1,
                  .referenceText = "a physics step with the same bodies"};
});

const FigureRegistration headlessShots("headless-shots", [] {
    std::vector<RecordedShot> shots;
    for (int round = 0; round < 20; ++round)
        shots.insert(shots.end(), RecordedShots::I()->shots.begin(), RecordedShots::I()->shots.end());
    const auto pitch = std::make_shared<Pitch>(std::move(shots));
    return Figure{.ours =
                      [pitch] {
                          for (int frame = 0; frame < 60; ++frame)
                              pitch->Play();
                      },
                  .reference = [] { std::this_thread::sleep_for(std::chrono::milliseconds(10)); },
                  .mostRatio = 1,
                  .referenceText = "a hundredth of the time that a player needs for them"};
});

} // namespace
