#include "match/ball/BallPhysics.h"

#include "platform/physics/PhysicsWorld.h"
#include "platform/scene/Layers.h"
#include "platform/scene/SceneObject.h"

DESCRIBE(BallPhysics) {
    type.Base<DataAsset>()
        FIELDS(BallPhysics, gravity, gravityAfterTouch, mass, drag, grass, post, goalkeeper, wall, speedAfterSave,
               speedAfterWall);
}

void BallPhysics::ApplyTo(RigidBody& ball) const {
    PhysicsWorld::SetGravity({0, -gravity, 0});
    ball.SetMass(mass);
    ball.SetDrag(drag);
    for (const Ref<Collider>& collider : FindAll<Collider>(true))
        ApplyTo(*collider);
    // Where two touch, their values are multiplied: what it touches decides.
    ball.GetComponent<Collider>()->SetMaterial({.bounce = 1, .friction = 1});
}

void BallPhysics::ApplyTo(Collider& collider) const {
    const SceneObject& object = collider.GetSceneObject();
    if (object.Tag() == "Post")
        collider.SetMaterial(post);
    else if (object.Layer() == Layers::Find("GoalkeeperCollider"))
        collider.SetMaterial(goalkeeper);
    else if (object.Layer() == Layers::Find("PlayerCollider"))
        collider.SetMaterial(wall);
    else
        collider.SetMaterial(grass);
}
