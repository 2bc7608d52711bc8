#pragma once

#include "platform/math/Quaternion.h"
#include "platform/math/Ray.h"

#include <functional>
#include <memory>
#include <optional>
#include <variant>
#include <vector>

struct SphereShape {
    float radius = 0.5f;
};
struct BoxShape {
    Vector3 size{1, 1, 1};
};
// A tube with round ends. The height counts them in.
struct CapsuleShape {
    float radius = 0.5f;
    float height = 2;
    int axis = 1; // 0 x, 1 y, 2 z
};
// Triangles as they are; round a free body the hull of their corners.
struct MeshShape {
    std::vector<Vector3> corners;
    std::vector<int> triangles;
};
using PhysicsShape = std::variant<SphereShape, BoxShape, CapsuleShape, MeshShape>;

enum class BodyMotion {
    Fixed,  // stands where it is put
    Driven, // follows its owner and pushes what is in the way
    Free,   // flies, falls and bounces
};

struct BodySettings {
    PhysicsShape shape;
    BodyMotion motion = BodyMotion::Fixed;
    bool isTrigger = false;
    // Of two bodies that touch, both bounces are multiplied, and both frictions.
    float bounce = 1;
    float friction = 1;
    // Of free bodies.
    float mass = 1;
    float drag = 0;
    float angularDrag = 0;
};

struct BodyPose {
    Vector3 position;
    Quaternion rotation;
};

class PhysicsBody;
class PhysicsNet;

struct BodyRayHit {
    PhysicsBody* body = nullptr;
    Vector3 point;
    Vector3 normal;
    float distance = 0;
};

// Rigid bodies that push each other, in steps of a fixed length. It knows nothing of scenes. The same calls give the
// same flight, bit for bit, whatever happened before.
class PhysicsSimulation {
public:
    static constexpr float StepTime = 0.02f;

    PhysicsSimulation();
    ~PhysicsSimulation();
    PhysicsSimulation(const PhysicsSimulation&) = delete;

    // The body is in the world as long as it lives. The order in which bodies are made counts for the outcome.
    std::unique_ptr<PhysicsBody> Add(const BodySettings& settings, const BodyPose& pose);

    // Catches free bodies until it is removed.
    void Add(PhysicsNet& net);
    void Remove(PhysicsNet& net);

    const Vector3& Gravity() const { return gravity; }
    void SetGravity(const Vector3& value);

    void Step();

    // Pairs that touch since the last step and didn't before it, in a fixed order.
    using Contact = std::pair<PhysicsBody*, PhysicsBody*>;
    const std::vector<Contact>& NewContacts() const;

    // The nearest body on the way that the filter lets pass. Triggers are none.
    std::optional<BodyRayHit> Cast(const Ray& ray, float maxDistance,
                                   const std::function<bool(const PhysicsBody&)>& filter) const;

private:
    friend class PhysicsBody;
    struct World;

    void StepNets(float time);

    Vector3 gravity{0, -9.81f, 0};
    std::unique_ptr<World> world;
    std::vector<PhysicsNet*> nets;
};

class PhysicsBody {
public:
    // Radians per second. Faster spin is cut down to it.
    static constexpr float MaxAngularVelocity = 7;

    ~PhysicsBody();
    PhysicsBody(const PhysicsBody&) = delete;

    void* owner = nullptr; // whose body it is, for those who get it from a contact or a ray

    // Takes new values while it runs. The place and the velocity stay.
    void Change(const BodySettings& settings);

    // A jump: touches nothing on the way and forgets pending impulses.
    void Place(const BodyPose& pose);
    // A driven body gets there during the next step.
    void MoveTo(const BodyPose& pose);

    BodyPose Pose() const;
    // Between the last step's beginning, 0, and its end, 1.
    BodyPose PoseWithinStep(float part) const;

    Vector3 Velocity() const;
    void SetVelocity(const Vector3& value);
    Vector3 AngularVelocity() const;
    void SetAngularVelocity(const Vector3& value);
    // A change of momentum. It acts from the next step on; until then the velocity reads as before.
    void AddImpulse(const Vector3& value) { pendingImpulse += value; }

private:
    friend class PhysicsSimulation;
    struct Parts;

    PhysicsBody(PhysicsSimulation::World& world, const BodySettings& settings, const BodyPose& pose);

    void BeginStep();
    void Drive(float partOfStep);
    void EndInnerStep();

    PhysicsSimulation::World& world;
    std::unique_ptr<Parts> parts;
    BodyPose start;  // of the last step
    BodyPose target; // of a driven body
    Vector3 pendingImpulse;
};
