/*
 * Moves rigid bodies with the Bullet library, in such a way that the same calls repeat the same
 * flight. Each step is cut into inner steps: driven bodies go a part of their way, the library
 * finds and solves contacts, spin is limited, and then the nets may change the speed of free
 * bodies. Between finding and solving, the world sorts the contacts by the numbers of their
 * bodies, chooses which bounce and notes the new ones. Bodies enter the world in their constructor
 * and leave it in their destructor, so they have to be gone before the simulation is.
 */
#include "platform/physics/PhysicsSimulation.h"

#include "platform/physics/PhysicsNet.h"

#include <BulletCollision/CollisionDispatch/btSimulationIslandManager.h>
#include <btBulletDynamicsCommon.h>

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr int InnerSteps = 10;
// 0.02 / 10 = 0.002 seconds. At 30 units a second a body goes 0.06 units in it.
constexpr float InnerStepTime = PhysicsSimulation::StepTime / InnerSteps;
// A driven body that would have to be faster than this was put elsewhere, and pushes nothing on the way.
constexpr float FastestDrive = 50;

// Half the edge of the cube that the broadphase covers. Twice this is also the longest ray.
constexpr float WorldReach = 1000;
constexpr int MaxBodies = 8192;

// Only free bodies touch others.
constexpr int StandingGroup = 1;
constexpr int FreeGroup = 2;

btVector3 ToBullet(const Vector3& v) { return {v.x, v.y, v.z}; }
btTransform ToBullet(const BodyPose& pose) {
    const Quaternion& q = pose.rotation;
    return btTransform(btQuaternion(q.x, q.y, q.z, q.w), ToBullet(pose.position));
}
Vector3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
// The library keeps the rotation as a matrix, so the quaternion that comes back can have the
// opposite sign of the one put in. It's the same rotation.
BodyPose FromBullet(const btTransform& transform) {
    const btQuaternion q = transform.getRotation();
    return {FromBullet(transform.getOrigin()), {q.x(), q.y(), q.z(), q.w()}};
}

BodyPose Between(const BodyPose& from, const BodyPose& to, float part) {
    return {Lerp(from.position, to.position, part), Slerp(from.rotation, to.rotation, part)};
}

// A drag of 1 takes speed away as fast as it is. The library wants the share lost in a second.
btScalar Damping(float drag) { return 1 - std::exp(-std::max(drag, 0.0f)); }

// Compares squares, so that a short vector costs no root and a zero vector is never normalized.
Vector3 Limited(const Vector3& v, float length) {
    return SquaredLength(v) > length * length ? Normalized(v) * length : v;
}

PhysicsBody* BodyOf(const btCollisionObject* object) { return static_cast<PhysicsBody*>(object->getUserPointer()); }

} // namespace

// What the library needs for one body. The rigid body points to its shape and a mesh shape to its
// triangles, so the order of the members matters: they are destroyed from the last to the first.
struct PhysicsBody::Parts {
    BodySettings settings;
    // Stays the same through a change of settings, so a changed body keeps its place among the
    // contacts.
    int number = 0; // in the order in which they were made
    std::unique_ptr<btTriangleMesh> triangles;
    std::unique_ptr<btCollisionShape> shape;
    std::unique_ptr<btRigidBody> body;

    // How a ball is turned. The library's ball never is, so that this changes nothing of its flight, not in the last bit.
    Quaternion turn;

    bool IsFree() const { return settings.motion == BodyMotion::Free; }
    bool IsBall() const { return std::holds_alternative<SphereShape>(settings.shape); }

    // Splits a pose into what the library gets and what is kept here. It overwrites the turn, so
    // each pose given to the rigid body has to come through it; otherwise Pose() would join a new
    // rotation with an old turn. Normalizing keeps rounding errors from growing as a ball rolls.
    btTransform WithoutTurn(const BodyPose& pose) {
        turn = IsBall() ? Normalized(pose.rotation) : Quaternion::Identity;
        return ToBullet({pose.position, IsBall() ? Quaternion::Identity : pose.rotation});
    }

    // Builds everything anew from the settings. The body must be out of the world meanwhile, and
    // has no speed and no user pointer afterwards; the callers see to both.
    void Make(const BodyPose& pose) {
        // The user goes before what it uses: body, shape, triangles.
        body.reset();
        shape.reset();
        triangles.reset();
        std::visit([this](const auto& from) { MakeShape(from); }, settings.shape);

        // The library takes a mass of 0 for a body that no force moves.
        const btScalar mass = IsFree() ? settings.mass : 0;
        btVector3 inertia(0, 0, 0);
        if (IsFree())
            shape->calculateLocalInertia(mass, inertia);
        btRigidBody::btRigidBodyConstructionInfo info(mass, nullptr, shape.get(), inertia);
        info.m_startWorldTransform = WithoutTurn(pose);
        info.m_linearDamping = Damping(settings.drag);
        info.m_angularDamping = Damping(settings.angularDrag);
        info.m_restitution = settings.bounce;
        info.m_friction = settings.friction;
        body = std::make_unique<btRigidBody>(info);

        // Replaces the static flag that the library sets for a mass of 0. The trigger flag below
        // is added instead, so that a driven trigger stays driven.
        if (settings.motion == BodyMotion::Driven)
            body->setCollisionFlags(btCollisionObject::CF_KINEMATIC_OBJECT);
        if (settings.isTrigger)
            body->setCollisionFlags(body->getCollisionFlags() | btCollisionObject::CF_NO_CONTACT_RESPONSE);
        // A sleeping body would miss a change of gravity, which the library hands to active bodies
        // only.
        if (settings.motion != BodyMotion::Fixed)
            body->setActivationState(DISABLE_DEACTIVATION);
        if (IsFree())
            StopAtFirstTouch();
    }

private:
    void MakeShape(const SphereShape& sphere) { shape = std::make_unique<btSphereShape>(sphere.radius); }

    // The library measures a box from its middle, hence the half.
    void MakeShape(const BoxShape& box) { shape = std::make_unique<btBoxShape>(ToBullet(box.size / 2)); }

    void MakeShape(const CapsuleShape& capsule) {
        // The library counts the height between the centers of the two round ends: a height of 2
        // with a radius of 0.5 leaves 1. A capsule lower than it is wide becomes a ball.
        const float tube = std::max(capsule.height - 2 * capsule.radius, 0.0f);
        if (capsule.axis == 0)
            shape = std::make_unique<btCapsuleShapeX>(capsule.radius, tube);
        else if (capsule.axis == 1)
            shape = std::make_unique<btCapsuleShape>(capsule.radius, tube);
        else
            shape = std::make_unique<btCapsuleShapeZ>(capsule.radius, tube);
    }

    void MakeShape(const MeshShape& mesh) {
        // Without a whole triangle there is nothing to touch, but the body still needs a shape.
        if (mesh.triangles.size() < 3) {
            shape = std::make_unique<btEmptyShape>();
            return;
        }
        // The library's triangle mesh is for bodies that don't fly, so a free one gets a hull. All
        // corners count for it, even those that no triangle uses.
        if (IsFree()) {
            auto hull = std::make_unique<btConvexHullShape>();
            for (const Vector3& corner : mesh.corners)
                hull->addPoint(ToBullet(corner), false);
            // Once for all points, as adding them left the bounds alone.
            hull->recalcLocalAabb();
            shape = std::move(hull);
            return;
        }
        triangles = std::make_unique<btTriangleMesh>();
        // An index out of range throws here instead of reading past the corners.
        const auto corner = [&mesh](int index) { return ToBullet(mesh.corners.at(std::size_t(index))); };
        // Leaves out an unfinished triangle at the end: of 7 indices, the first 6 make two
        // triangles.
        for (std::size_t i = 0; i + 2 < mesh.triangles.size(); i += 3)
            triangles->addTriangle(corner(mesh.triangles[i]), corner(mesh.triangles[i + 1]), corner(mesh.triangles[i + 2]));
        shape = std::make_unique<btBvhTriangleMeshShape>(triangles.get(), true);
    }

    // However fast it is, the body stops its inner step where it touches something, and bounces in the next one.
    void StopAtFirstTouch() {
        btVector3 low, high;
        shape->getAabb(btTransform::getIdentity(), low, high);
        // Half the size along each axis. The smallest gives a sphere that fits inside: a box of 1
        // by 2 by 4 gets a radius of 0.5, and is swept once it moves more than 0.05 in an inner
        // step. The nets take the same radius for the body's size.
        const btVector3 extent = (high - low) / 2;
        const btScalar radius = extent[extent.minAxis()];
        body->setCcdSweptSphereRadius(radius);
        body->setCcdMotionThreshold(radius / 10);
    }
};

namespace {

// A base class, listed before the library's world, so that these parts exist when that world is
// built on them and outlive it.
struct WorldParts {
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    bt32BitAxisSweep3 broadphase{btVector3(-WorldReach, -WorldReach, -WorldReach),
                                 btVector3(WorldReach, WorldReach, WorldReach), MaxBodies};
    btSequentialImpulseConstraintSolver solver;
};

} // namespace

// The library's world, with the order of contacts and their bounce in our own hands.
struct PhysicsSimulation::World final : WorldParts, btDiscreteDynamicsWorld {
    std::vector<PhysicsBody*> bodies;
    int nextNumber = 0;
    std::vector<Contact> touching;
    std::vector<Contact> newContacts;

    World() : btDiscreteDynamicsWorld(&dispatcher, &broadphase, &solver, &configuration) {
        // Bounds are then updated for active bodies only. Fixed ones get theirs on entering, which
        // is why Place() takes a body out and puts it back.
        setForceUpdateAllAabbs(false);
        dispatcher.setNearCallback(TestPair);
        // Hands all contacts to the solver at once, in the dispatcher's order. Split into islands,
        // they would be regrouped and the sorting lost.
        getSimulationIslandManager()->setSplitIslands(false);
        getDispatchInfo().m_allowedCcdPenetration = 0.001f;
        // What pushes bodies out of each other adds nothing to their speed.
        getSolverInfo().m_splitImpulsePenetrationThreshold = 1e9f;
    }

    // A pair is tested if the group of each is in the mask of the other. Two standing bodies give
    // 1 & 2 = 0 and are left out; two free ones give 2 & 3 = 2 and are tested. A free body also
    // gets the world's gravity here.
    void Enter(const PhysicsBody& body) {
        btRigidBody* entering = body.parts->body.get();
        if (body.parts->IsFree())
            addRigidBody(entering, FreeGroup, FreeGroup | StandingGroup);
        else
            addRigidBody(entering, StandingGroup, FreeGroup);
    }

    void Leave(const PhysicsBody& body) { removeRigidBody(body.parts->body.get()); }

    // For a body that is destroyed or jumps. It shortens the list that NewContacts() returns, so
    // whoever goes through that list while bodies may vanish needs a copy.
    void ForgetContacts(const PhysicsBody& body) {
        const auto concerns = [&body](const Contact& contact) {
            return contact.first == &body || contact.second == &body;
        };
        std::erase_if(touching, concerns);
        std::erase_if(newContacts, concerns);
    }

    // With 0 substeps the library moves on by just this time, once, and carries no remainder over
    // to the next call.
    void InnerStep() { stepSimulation(InnerStepTime, 0); }

private:
    static int NumberOf(const btCollisionObject* object) { return BodyOf(object)->parts->number; }

    // Which of the two comes first must not depend on what was in the world before.
    static void TestPair(btBroadphasePair& pair, btCollisionDispatcher& dispatcher, const btDispatcherInfo& info) {
        auto* first = static_cast<btCollisionObject*>(pair.m_pProxy0->m_clientObject);
        auto* second = static_cast<btCollisionObject*>(pair.m_pProxy1->m_clientObject);
        // The algorithm is made for this order and kept with the pair. As numbers don't change,
        // the order holds for as long as the pair does.
        if (NumberOf(second) < NumberOf(first))
            std::swap(first, second);
        if (!dispatcher.needsCollision(first, second))
            return;
        const btCollisionObjectWrapper a(nullptr, first->getCollisionShape(), first, first->getWorldTransform(), -1, -1);
        const btCollisionObjectWrapper b(nullptr, second->getCollisionShape(), second, second->getWorldTransform(), -1, -1);
        if (!pair.m_algorithm)
            pair.m_algorithm = dispatcher.findAlgorithm(&a, &b, nullptr, BT_CONTACT_POINT_ALGORITHMS);
        if (!pair.m_algorithm)
            return;
        btManifoldResult result(&a, &b);
        pair.m_algorithm->processCollision(&a, &b, info, &result);
    }

    // The sweep of fast bodies does better than contacts foretold, which cost them speed.
    void createPredictiveContacts(btScalar) override {}

    // The order counts. SetBounce() sets the distance of points about to touch to 0, which
    // NoteContacts() then takes for a touch. Triggers are emptied last, so that their contacts are
    // noted but push nobody.
    void performDiscreteCollisionDetection() override {
        btDiscreteDynamicsWorld::performDiscreteCollisionDetection();
        SortContacts();
        for (int i = 0; i < dispatcher.getNumManifolds(); ++i)
            SetBounce(*dispatcher.getManifoldByIndexInternal(i));
        NoteContacts();
        // The solver doesn't ask whether a contact is with a trigger.
        for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
            btPersistentManifold& contact = *dispatcher.getManifoldByIndexInternal(i);
            if (!dispatcher.needsResponse(contact.getBody0(), contact.getBody1()))
                contact.clearManifold();
        }
    }

    // The solver goes through them in this order, which otherwise depends on what met earlier.
    void SortContacts() {
        btPersistentManifold** contacts = dispatcher.getInternalManifoldPointer();
        const int count = dispatcher.getNumManifolds();
        std::sort(contacts, contacts + count, [](const btPersistentManifold* a, const btPersistentManifold* b) {
            return std::pair(NumberOf(a->getBody0()), NumberOf(a->getBody1())) <
                   std::pair(NumberOf(b->getBody0()), NumberOf(b->getBody1()));
        });
        // The dispatcher finds a manifold by this index when it removes it. Left as it was before
        // sorting, it would make it drop another one.
        for (int i = 0; i < count; ++i)
            contacts[i]->m_index1a = i;
    }

    // Points are found shortly before they touch. Those that would touch during this step bounce now, with all their
    // speed; the others not yet.
    static void SetBounce(btPersistentManifold& contact) {
        const btRigidBody& a = *btRigidBody::upcast(contact.getBody0());
        const btRigidBody& b = *btRigidBody::upcast(contact.getBody1());
        for (int i = 0; i < contact.getNumContacts(); ++i) {
            btManifoldPoint& point = contact.getContactPoint(i);
            // Already touching, so the bounce stays as the library worked it out.
            if (point.m_distance1 <= 0)
                continue;
            const btVector3 velocity =
                a.getVelocityInLocalPoint(point.getPositionWorldOnA() - a.getWorldTransform().getOrigin()) -
                b.getVelocityInLocalPoint(point.getPositionWorldOnB() - b.getWorldTransform().getOrigin());
            // The normal points from b to a, so the minus gives the speed of approach. At 5 units
            // a second they come 0.01 closer in an inner step: a point 0.008 away bounces now, one
            // 0.02 away waits without bounce.
            if (-velocity.dot(point.m_normalWorldOnB) * InnerStepTime >= point.m_distance1)
                point.m_distance1 = 0;
            else
                point.m_combinedRestitution = 0;
        }
    }

    // A contact begins when two bodies touch and ends when they are clearly apart.
    void NoteContacts() {
        std::vector<Contact> near;
        for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
            const btPersistentManifold& manifold = *dispatcher.getManifoldByIndexInternal(i);
            if (manifold.getNumContacts() == 0)
                continue;
            const Contact contact(BodyOf(manifold.getBody0()), BodyOf(manifold.getBody1()));
            // A known pair stays while it has any point, even one with a gap, so that a body
            // trembling on the ground isn't told of again and again. The search heeds the order of
            // the two, and relies on TestPair() to keep it.
            const bool isKnown = std::find(touching.begin(), touching.end(), contact) != touching.end();
            if (!isKnown && !Touches(manifold))
                continue;
            near.push_back(contact);
            if (!isKnown)
                newContacts.push_back(contact);
        }
        // Pairs that were not near this time drop out, and count as new when they next touch.
        touching = std::move(near);
    }

    static bool Touches(const btPersistentManifold& manifold) {
        for (int i = 0; i < manifold.getNumContacts(); ++i)
            if (manifold.getContactPoint(i).m_distance1 <= 0)
                return true;
        return false;
    }
};

// The library starts with a gravity of its own, so ours has to be handed over even if nobody sets
// one.
PhysicsSimulation::PhysicsSimulation() : world(std::make_unique<World>()) { SetGravity(gravity); }

PhysicsSimulation::~PhysicsSimulation() = default;

std::unique_ptr<PhysicsBody> PhysicsSimulation::Add(const BodySettings& settings, const BodyPose& pose) {
    return std::unique_ptr<PhysicsBody>(new PhysicsBody(*world, settings, pose));
}

void PhysicsSimulation::SetGravity(const Vector3& value) {
    gravity = value;
    world->setGravity(ToBullet(value));
}

// Contacts gather over all inner steps, so they are cleared just once, at the start. Counting from
// 1 to 10 gives driven bodies the parts 0.1 to 1, so that the last inner step ends at their
// target.
void PhysicsSimulation::Step() {
    world->newContacts.clear();
    for (PhysicsBody* body : world->bodies)
        body->BeginStep();
    for (int i = 1; i <= InnerSteps; ++i) {
        for (PhysicsBody* body : world->bodies)
            body->Drive(float(i) / InnerSteps);
        world->InnerStep();
        for (PhysicsBody* body : world->bodies)
            body->EndInnerStep();
        if (!nets.empty())
            StepNets(InnerStepTime);
    }
}

// Not owned: a net has to be removed before it is destroyed.
void PhysicsSimulation::Add(PhysicsNet& net) { nets.push_back(&net); }

void PhysicsSimulation::Remove(PhysicsNet& net) { std::erase(nets, &net); }

// Free bodies of any shape pass for balls here, triggers left out. The two lists run in parallel,
// so that each speed finds its way back to its body. The nets take turns on one list, and a later
// net sees what an earlier one changed.
void PhysicsSimulation::StepNets(float time) {
    std::vector<PhysicsBody*> free;
    std::vector<PhysicsNet::Ball> balls;
    for (PhysicsBody* body : world->bodies) {
        if (!body->parts->IsFree() || body->parts->settings.isTrigger)
            continue;
        free.push_back(body);
        balls.push_back({body->Pose().position, body->Velocity(), body->parts->body->getCcdSweptSphereRadius(),
                         body->parts->settings.mass});
    }
    for (PhysicsNet* net : nets)
        net->Step(time, balls);
    for (std::size_t i = 0; i < free.size(); ++i)
        free[i]->SetVelocity(balls[i].velocity);
}

const std::vector<PhysicsSimulation::Contact>& PhysicsSimulation::NewContacts() const { return world->newContacts; }

std::optional<BodyRayHit> PhysicsSimulation::Cast(const Ray& ray, float maxDistance,
                                                  const std::function<bool(const PhysicsBody&)>& filter) const {
    struct Nearest : btCollisionWorld::ClosestRayResultCallback {
        using ClosestRayResultCallback::ClosestRayResultCallback;
        const std::function<bool(const PhysicsBody&)>* filter = nullptr;

        // Replaces the library's test of groups, so that standing and free bodies are both found.
        // It is asked before the exact test of the shape, so the filter may also see bodies that
        // the ray then misses. An empty filter lets all pass.
        bool needsCollision(btBroadphaseProxy* proxy) const override {
            const auto* object = static_cast<const btCollisionObject*>(proxy->m_clientObject);
            return object->hasContactResponse() && (!*filter || (*filter)(*BodyOf(object)));
        }
    };
    const btVector3 from = ToBullet(ray.origin);
    // Callers may ask for the greatest float there is, which would overflow in the library's sums.
    // 2000 units is the limit.
    const btVector3 to = ToBullet(ray.PointAt(std::min(maxDistance, 2 * WorldReach)));
    Nearest nearest(from, to);
    nearest.filter = &filter;
    world->rayTest(from, to, nearest);
    if (!nearest.hasHit())
        return {};
    const Vector3 point = FromBullet(nearest.m_hitPointWorld);
    return BodyRayHit{BodyOf(nearest.m_collisionObject), point, FromBullet(nearest.m_hitNormalWorld),
                      Distance(ray.origin, point)};
}

PhysicsBody::PhysicsBody(PhysicsSimulation::World& world, const BodySettings& settings, const BodyPose& pose)
    : world(world), parts(std::make_unique<Parts>()), start(pose), target(pose) {
    parts->settings = settings;
    parts->number = world.nextNumber++;
    parts->Make(pose);
    // Contacts and rays find their way from the library's object to this body by it, so it has to
    // be set before the next step or cast.
    parts->body->setUserPointer(this);
    world.bodies.push_back(this);
    world.Enter(*this);
}

PhysicsBody::~PhysicsBody() {
    world.Leave(*this);
    world.ForgetContacts(*this);
    std::erase(world.bodies, this);
}

// The new rigid body starts at rest, hence the speeds are saved and put back, which has an effect
// only if it is free now. Known contacts are kept on purpose: a body that goes on touching isn't
// reported as new.
void PhysicsBody::Change(const BodySettings& settings) {
    const BodyPose pose = Pose();
    const Vector3 velocity = Velocity();
    const Vector3 angularVelocity = AngularVelocity();
    world.Leave(*this);
    parts->settings = settings;
    parts->Make(pose);
    parts->body->setUserPointer(this);
    world.Enter(*this);
    SetVelocity(velocity);
    SetAngularVelocity(angularVelocity);
}

void PhysicsBody::Place(const BodyPose& pose) {
    pendingImpulse = {};
    // Both ends, so that PoseWithinStep() doesn't show a flight between the places and a driven
    // body doesn't go back to its old target.
    start = target = pose;
    btRigidBody& body = *parts->body;
    world.Leave(*this);
    world.ForgetContacts(*this);
    body.setWorldTransform(parts->WithoutTurn(pose));
    // The library works out the speed of a driven body from how far it is from this transform.
    // Left behind, a jump of 3 units would count as 3 / 0.002 = 1500 units a second.
    body.setInterpolationWorldTransform(body.getWorldTransform());
    world.Enter(*this);
}

void PhysicsBody::MoveTo(const BodyPose& pose) { target = pose; }

BodyPose PhysicsBody::Pose() const {
    const BodyPose pose = FromBullet(parts->body->getWorldTransform());
    // For a ball, the library's rotation is what the current inner step added; for other shapes
    // the turn is the identity and changes nothing.
    return {pose.position, pose.rotation * parts->turn};
}

BodyPose PhysicsBody::PoseWithinStep(float part) const { return Between(start, Pose(), part); }

Vector3 PhysicsBody::Velocity() const { return FromBullet(parts->body->getLinearVelocity()); }

void PhysicsBody::SetVelocity(const Vector3& value) {
    if (parts->IsFree())
        parts->body->setLinearVelocity(ToBullet(value));
}

Vector3 PhysicsBody::AngularVelocity() const { return FromBullet(parts->body->getAngularVelocity()); }

void PhysicsBody::SetAngularVelocity(const Vector3& value) {
    if (parts->IsFree())
        parts->body->setAngularVelocity(ToBullet(Limited(value, MaxAngularVelocity)));
}

void PhysicsBody::BeginStep() {
    start = Pose();
    // Taking the impulse also clears it, so that it acts once. An impulse of 3 on a mass of 2 adds
    // 1.5 to the speed.
    if (parts->IsFree())
        parts->body->applyCentralImpulse(ToBullet(std::exchange(pendingImpulse, {})));
    else if (Distance(start.position, target.position) > FastestDrive * PhysicsSimulation::StepTime)
        Place(target);
}

// The library gets the speed with which the body pushes from the change of pose: 0.1 units in a
// step are 0.01 in an inner step, or 5 units a second.
void PhysicsBody::Drive(float partOfStep) {
    if (parts->settings.motion == BodyMotion::Driven)
        parts->body->setWorldTransform(parts->WithoutTurn(Between(start, target, partOfStep)));
}

void PhysicsBody::EndInnerStep() {
    if (!parts->IsFree())
        return;
    // Contacts can speed up the spin in any inner step, and the setter cuts it down.
    SetAngularVelocity(AngularVelocity());
    // Moves the rotation of this inner step into the turn. At 7 radians a second that is 0.014
    // each time, 0.14 after ten.
    if (parts->IsBall())
        parts->body->setWorldTransform(parts->WithoutTurn(Pose()));
}
