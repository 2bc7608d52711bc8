/*
 * Joins the colliders of the scenes to one shared simulation, run by two stages of the frame loop.
 * The step stage calls the preparations, has each collider follow its object, moves the simulation
 * on and tells both sides of each new contact. The other stage has the colliders move their
 * objects to a place between the last two steps. Bodies lead back to their colliders through the
 * owner pointer that is set when they are added.
 */
#include "platform/physics/PhysicsWorld.h"

#include "platform/base/CallbackList.h"
#include "platform/physics/Collider.h"
#include "platform/scene/ComponentCalls.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"

#include <vector>

// The simulation is never told how much time has passed, so a different length in the loop would
// make everything run too fast or too slow.
static_assert(PhysicsSimulation::StepTime == Time::FixedDelta);

namespace {

Collider& ColliderOf(const PhysicsBody& body) { return *static_cast<Collider*>(body.owner); }

// Looks at both anew for each call, as the side told first may have destroyed either. One trigger
// is enough to make it a trigger contact for both.
void Tell(const Ref<Collider>& told, const Ref<Collider>& other) {
    if (!told || !other)
        return;
    if (told->IsTrigger() || other->IsTrigger())
        ComponentCalls::TriggerEnter(told->GetSceneObject(), *other);
    else
        ComponentCalls::CollisionEnter(told->GetSceneObject(), *other);
}

} // namespace

struct PhysicsWorld::State {
    PhysicsSimulation simulation;
    std::vector<Collider*> colliders;
    CallbackList<> stepPreparations;

    State() {
        FrameLoop::Add(FrameStage::PhysicsStep, Bind<&PhysicsWorld::Step>());
        FrameLoop::Add(FrameStage::Physics, Bind<&PhysicsWorld::MoveObjects>());
    }
};

// Made on first use, which also enters it in the frame loop. It is never deleted, so that
// colliders destroyed at exit can still take themselves out.
PhysicsWorld::State& PhysicsWorld::GetState() {
    static State& state = *new State;
    return state;
}

const Vector3& PhysicsWorld::Gravity() { return GetState().simulation.Gravity(); }

void PhysicsWorld::SetGravity(const Vector3& value) { GetState().simulation.SetGravity(value); }

std::optional<RayHit> PhysicsWorld::Cast(const Ray& ray, float maxDistance, unsigned layers) {
    State& state = GetState();
    for (Collider* collider : state.colliders)
        collider->FollowObject();
    const auto hit = state.simulation.Cast(ray, maxDistance, [layers](const PhysicsBody& body) {
        // Layer 3 passes if bit 3 is set: 8 >> 3 & 1 = 1. Layers have to be from 0 to 31.
        return (layers >> ColliderOf(body).GetSceneObject().Layer() & 1) != 0;
    });
    if (!hit)
        return {};
    return RayHit{&ColliderOf(*hit->body), hit->point, hit->normal, hit->distance};
}

void PhysicsWorld::AddStepPreparation(Callback<void()> callback) {
    GetState().stepPreparations.Add(std::move(callback));
}

void PhysicsWorld::Step() {
    State& state = GetState();
    state.stepPreparations.Tell();
    for (Collider* collider : state.colliders)
        collider->FollowObject();
    state.simulation.Step();

    // Whoever is told may destroy any of them.
    std::vector<std::pair<Ref<Collider>, Ref<Collider>>> contacts;
    // A copy, because a destroyed body is erased from the simulation's own list, which would upset
    // a loop over it.
    for (const auto& [first, second] : state.simulation.NewContacts())
        contacts.emplace_back(&ColliderOf(*first), &ColliderOf(*second));
    for (const auto& [first, second] : contacts) {
        Tell(first, second);
        Tell(second, first);
    }
}

void PhysicsWorld::MoveObjects() {
    // Rid of what adding up the time leaves in the last digits, so that a flight looks the same whenever it is repeated.
    constexpr float Parts = 600;
    // 0.50004 * 600 = 300.024 is rounded to 300, which gives 0.5.
    const float partOfStep = Round(Time::FixedRemainder() * Parts) / Parts;
    for (Collider* collider : GetState().colliders)
        collider->MoveObject(partOfStep);
}

// The list holds a bare pointer, so the collider must call Remove() before it is gone. The body
// leaves the simulation separately, when its owner lets go of it.
std::unique_ptr<PhysicsBody> PhysicsWorld::Add(Collider& collider, const BodySettings& settings, const BodyPose& pose) {
    State& state = GetState();
    state.colliders.push_back(&collider);
    auto body = state.simulation.Add(settings, pose);
    body->owner = &collider;
    return body;
}

void PhysicsWorld::Remove(Collider& collider) { std::erase(GetState().colliders, &collider); }

void PhysicsWorld::Add(PhysicsNet& net) { GetState().simulation.Add(net); }

void PhysicsWorld::Remove(PhysicsNet& net) { GetState().simulation.Remove(net); }
