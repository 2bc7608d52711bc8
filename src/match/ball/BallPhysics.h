#pragma once

#include "engine/singletons/SingletonDataAsset.h"
#include "platform/physics/RigidBody.h"

// How the ball flies, and how it leaves what it touches: assets/DataAssetSingletons/BallPhysics.data.
class BallPhysics final : public Kavrin::Util::Singleton::SingletonDataAssetResources<BallPhysics> {
    REFLECTED(BallPhysics);

public:
    float gravity = 0;
    float gravityAfterTouch = 0; // once somebody or something has stopped its flight
    float mass = 1;
    float drag = 0;
    PhysicsMaterial grass; // and everything that isn't named below
    PhysicsMaterial post;
    PhysicsMaterial goalkeeper;
    PhysicsMaterial wall;
    float speedAfterSave = 1; // the share that the goalkeeper's hands leave, before they push the ball
    float speedAfterWall = 1; // the share that a man in the wall leaves

    // To the world, the ball and everything else in the scene.
    void ApplyTo(RigidBody& ball) const;
    // To something that the ball may touch.
    void ApplyTo(Collider& collider) const;
};
