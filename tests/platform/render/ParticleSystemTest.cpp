#include "platform/app/EngineHost.h"
#include "platform/render/ParticleSystem.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Transform.h"

#include <gtest/gtest.h>

class ParticleSystemTest : public testing::Test {
protected:
    ParticleSystemTest() {
        particles = SceneObject::Create("Particles")->AddComponent<ParticleSystem>();
        particles->Settings().lifetime = {100, 100};
        particles->Settings().speed = {0, 0};
        particles->Settings().rateOverTime = {0, 0};
        host.Step();
    }

    EngineHost host{{}};
    Ref<ParticleSystem> particles;
};

TEST_F(ParticleSystemTest, EmitsOverTimeDistanceAndInBursts) {
    particles->Settings().rateOverTime = {30, 30};
    host.Step(60);
    EXPECT_NEAR(particles->ParticleCount(), 30, 1);

    particles->Clear();
    particles->Settings().rateOverTime = {0, 0};
    particles->Settings().rateOverDistance = {4, 4};
    for (int i = 1; i <= 50; ++i) {
        particles->GetTransform().SetPosition({float(i) / 10, 0, 0});
        host.Step();
    }
    EXPECT_NEAR(particles->ParticleCount(), 20, 1);

    particles->Clear();
    particles->Settings().bursts = {{0.5f, 7}};
    particles->Settings().loops = false;
    particles->Play();
    host.Step(25);
    EXPECT_EQ(particles->ParticleCount(), 0);
    host.Step(600);
    EXPECT_EQ(particles->ParticleCount(), 7);
    EXPECT_FALSE(particles->IsPlaying()) << "it doesn't loop";

    particles->Settings().emits = false;
    particles->Play();
    host.Step(60);
    EXPECT_EQ(particles->ParticleCount(), 7);
}

TEST_F(ParticleSystemTest, ForceMovesThemAndTheyEnd) {
    particles->Settings().lifetime = {1, 1};
    particles->Settings().force = {0, -10, 0};
    particles->Settings().shape = ParticleShape::Point;
    particles->Emit(3);
    host.Step(30);
    EXPECT_NEAR(particles->GetBounds().center.y, -10 * 0.25f / 2, 0.1f);
    host.Step(31);
    EXPECT_EQ(particles->ParticleCount(), 0);
}
