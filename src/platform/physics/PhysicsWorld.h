#pragma once

#include "platform/base/Callback.h"
#include "platform/math/Ray.h"

#include <limits>
#include <memory>
#include <optional>

class Collider;
class PhysicsBody;
class PhysicsNet;
struct BodyPose;
struct BodySettings;

struct RayHit {
    Ref<Collider> collider;
    Vector3 point;
    Vector3 normal;
    float distance = 0;
};

// The physics of all loaded scenes.
class PhysicsWorld {
public:
    static const Vector3& Gravity();
    static void SetGravity(const Vector3& value);

    // The nearest collider on the way, triggers left out. Bit n of the layers lets layer n pass.
    static std::optional<RayHit> Cast(const Ray& ray, float maxDistance = std::numeric_limits<float>::max(),
                                      unsigned layers = ~0u);

    // Called before each step, once its time has come, to move what kinematic bodies follow.
    static void AddStepPreparation(Callback<void()> callback);

private:
    friend class Collider;
    friend class SoftNet;
    struct State;

    static State& GetState();
    static std::unique_ptr<PhysicsBody> Add(Collider& collider, const BodySettings& settings, const BodyPose& pose);
    static void Remove(Collider& collider);
    static void Add(PhysicsNet& net);
    static void Remove(PhysicsNet& net);

    static void Step();
    static void MoveObjects();
};
