/*
 * Tests the physics world directly, without scene objects. Most tests set up a Pitch, which holds
 * a world with ground, a post and a free ball, then place or push bodies, step the world by hand
 * and compare velocities, places and contacts with values worked out from the materials. A step
 * lasts 0.02 s, as the driven arm shows: 0.08 m in each step makes 4 m/s. Several checks compare
 * exact values, since the same throw has to give the same bits again.
 */
#include "platform/physics/PhysicsSimulation.h"

#include "platform/math/Random.h"

#include <gtest/gtest.h>

#include <cstring>

namespace {

constexpr float BallRadius = 0.11f;
constexpr float PostRadius = 0.06f;
constexpr float PostBounce = 0.6f;
constexpr float PostFriction = 0.1f;

using Body = std::unique_ptr<PhysicsBody>;

// A goal's post on grass, and a ball.
struct Pitch {
    // Declared before the bodies, because their initializers call it, and members are destroyed in
    // reverse, so the bodies go before their world.
    PhysicsSimulation world;
    // The box is 2 m high with its middle at -1, so its top lies at height 0 and a resting ball's
    // middle at BallRadius.
    Body grass = world.Add({.shape = BoxShape{{200, 2, 200}}, .bounce = 0.55f, .friction = 0.1f}, {{0, -1, 0}, {}});
    Body post = world.Add({.shape = CapsuleShape{PostRadius, 3}, .bounce = PostBounce, .friction = PostFriction},
                          {{0, 1.2f, 0}, {}});
    Body ball = world.Add({.shape = SphereShape{BallRadius}, .motion = BodyMotion::Free}, {{0, BallRadius, -5}, {}});

    Pitch() { world.SetGravity({0, -4.5f, 0}); }

    std::vector<Vector3> Throw(const Vector3& from, const Vector3& velocity, int steps) {
        // Place comes first, as it drops impulses that still wait; called after AddImpulse it
        // would undo the throw. Giving the velocity as an impulse takes a mass of 1 for granted.
        ball->Place({from, {}});
        ball->SetVelocity({});
        ball->SetAngularVelocity({});
        ball->AddImpulse(velocity);
        std::vector<Vector3> path;
        for (int i = 0; i < steps; ++i) {
            world.Step();
            path.push_back(ball->Pose().position);
        }
        return path;
    }

    int StepAndCountContacts(int steps) {
        int contacts = 0;
        for (int i = 0; i < steps; ++i) {
            world.Step();
            // NewContacts is read after each step, so a contact that lasts must not turn up in it
            // again.
            contacts += int(world.NewContacts().size());
        }
        return contacts;
    }
};

// What the materials make of a ball that hits the post this far from its middle, not counting the spin it gets.
float SpeedAfterPost(float speed, float offset) {
    // The offset over the sum of the radii is the sine of the angle between the flight and the
    // line through both middles, so the offset may not exceed 0.17. At 50 m/s and 0.085 the sine
    // is 0.5: 43.3 m/s go along the line and 25 across. The bounce leaves 26.0, friction takes 0.1
    // * 1.6 * 43.3 = 6.9 off the 25, and the result is about 31.7 m/s.
    const float sine = offset / (BallRadius + PostRadius);
    const float along = speed * std::sqrt(1 - sine * sine);
    const float across = speed * std::abs(sine);
    // Friction can stop the sliding but not turn it round, hence the limit.
    const float braking = std::min(PostFriction * (1 + PostBounce) * along, across);
    return std::hypot(PostBounce * along, across - braking);
}

bool IsSameFlight(const std::vector<Vector3>& a, const std::vector<Vector3>& b) {
    // Compares the bits, so a difference in the last digit counts. The sizes are compared first,
    // which keeps memcmp inside both vectors.
    return a.size() == b.size() && std::memcmp(a.data(), b.data(), a.size() * sizeof(Vector3)) == 0;
}

} // namespace

TEST(PhysicsSimulation, FastBallsBounceOffAPostWithTheSpeedOfTheMaterials) {
    Pitch pitch;
    pitch.world.SetGravity({0, 0, 0});
    Random random(1);
    float slowest = 10;
    for (int i = 0; i < 1000; ++i) {
        const float offset = random.Range(-0.08f, 0.08f);
        // At 50 m/s the ball covers 1 m in a step, far more than ball and post are thick together.
        // Looking only at the places after each step would miss the post; a velocity turned back
        // shows that it was hit.
        pitch.Throw({offset, 1, random.Range(-4.0f, -3.0f)}, {0, 0, 50}, 10);
        const Vector3 velocity = pitch.ball->Velocity();
        ASSERT_LT(velocity.z, 0) << "throw " << i << ", " << offset << " m beside the middle";
        slowest = std::min(slowest, Length(velocity) / SpeedAfterPost(50, offset));
    }
    RecordProperty("slowest", std::to_string(slowest));
    EXPECT_GT(slowest, 0.9f);
}

TEST(PhysicsSimulation, TheSameThrowGivesTheSameFlightWhateverHappenedBefore) {
    // Aimed at the post: over the 6 m to it the ball drifts by 6 * 0.3 / 21, to about 0.136 beside
    // its middle, which is less than the 0.17 of both radii.
    const Vector3 from(0.05f, BallRadius, -6);
    const Vector3 velocity(0.3f, 2, 21);
    Pitch pitch;
    const auto first = pitch.Throw(from, velocity, 200);

    Pitch other;
    // Gives this world another past: a body that comes and goes, one that stays, a changed post
    // and other throws. None of it may show in the flight that follows.
    Body early = other.world.Add({.shape = BoxShape{{1, 1, 1}}}, {{3, 0.5f, -3}, {}});
    other.Throw({1, 1, -3}, {9, 2, 3}, 77);
    early.reset();
    Body wall = other.world.Add({.shape = CapsuleShape{0.25f, 1.8f}, .motion = BodyMotion::Driven}, {{8, 0.9f, -2}, {}});
    other.post->Change({.shape = SphereShape{1}});
    other.Throw({0.2f, 1, -3}, {0, 0, 30}, 50);
    // Change takes a whole new description, so bounce and friction are given again along with the
    // shape.
    other.post->Change({.shape = CapsuleShape{PostRadius, 3}, .bounce = PostBounce, .friction = PostFriction});

    EXPECT_TRUE(IsSameFlight(first, other.Throw(from, velocity, 200)));
    EXPECT_TRUE(IsSameFlight(first, other.Throw(from, velocity, 200)));
    // A millimetre per second more must be noticed, which shows that the comparison can fail.
    EXPECT_FALSE(IsSameFlight(first, other.Throw(from, velocity + Vector3{0.001f, 0, 0}, 200)));
}

TEST(PhysicsSimulation, BallsBounceAsHighAsTheMaterialsSayAndComeToRest) {
    const PhysicsShape grounds[] = {
        BoxShape{{200, 2, 200}},
        MeshShape{{{-50, 1, -50}, {-50, 1, 50}, {50, 1, 50}, {50, 1, -50}}, {0, 1, 2, 0, 2, 3}},
    };
    // The mesh lies at 1 above the body's middle, which is at -1, so both grounds have their
    // surface at height 0.
    for (const PhysicsShape& ground : grounds) {
        for (const float bounce : {0.25f, 0.55f}) {
            Pitch pitch;
            pitch.grass->Change({.shape = ground, .bounce = bounce, .friction = 0.1f});
            const auto path = pitch.Throw({1, 1 + BallRadius, -1}, {}, 600);
            // Falling 1 m at 4.5 m/s² takes about 0.67 s, or 33 steps, so the search may skip the
            // first 30. The height is measured from 2 steps after the landing, to leave out the
            // fall.
            const auto landing = std::find_if(path.begin() + 30, path.end(), [](const Vector3& p) { return p.y < 0.15f; });
            float highest = 0;
            for (auto p = landing + 2; p != path.end(); ++p)
                highest = std::max(highest, p->y - BallRadius);
            // The speed shrinks by the bounce and the height by its square: from 1 m, 0.25 gives
            // 0.0625 m and 0.55 gives 0.3025 m.
            EXPECT_NEAR(highest, bounce * bounce, 0.01f);
            EXPECT_NEAR(path.back().y, BallRadius, 0.001f);
            EXPECT_LT(Length(pitch.ball->Velocity()), 0.01f);
        }
    }
}

TEST(PhysicsSimulation, AnImpulseActsFromTheNextStepOnAndAJumpForgetsIt) {
    Pitch pitch;
    pitch.world.SetGravity({0, 0, 0});
    pitch.ball->Change({.shape = SphereShape{BallRadius}, .motion = BodyMotion::Free, .mass = 2});

    // The impulse waits for the next step and does not show in Velocity until then. With a mass of
    // 2 it adds 8 / 2 = 4 m/s to whatever velocity is set in between.
    pitch.ball->AddImpulse({0, 8, 0});
    pitch.ball->SetVelocity(pitch.ball->Velocity() + Vector3{1, 0, 0});
    EXPECT_EQ(pitch.ball->Velocity(), Vector3(1, 0, 0));
    pitch.world.Step();
    EXPECT_EQ(pitch.ball->Velocity(), Vector3(1, 4, 0));

    // From one side of the post to the other.
    pitch.ball->AddImpulse({0, 8, 0});
    pitch.ball->SetVelocity({});
    pitch.ball->Place({{0, 1, -1}, {}});
    pitch.world.Step();
    // The jump crosses the post at z = 0 but is no movement, so nothing is touched.
    // PoseWithinStep(0) must give the new place too, or the ball would be drawn on its way between
    // the two.
    pitch.ball->Place({{0, 1, 1}, {}});
    EXPECT_EQ(pitch.StepAndCountContacts(1), 0);
    EXPECT_EQ(pitch.ball->Velocity(), Vector3::Zero);
    EXPECT_EQ(pitch.ball->Pose().position, Vector3(0, 1, 1));
    EXPECT_EQ(pitch.ball->PoseWithinStep(0).position, Vector3(0, 1, 1));

    pitch.ball->SetAngularVelocity({0, 100, 0});
    // Spin is limited to a length of 7, and its direction is kept.
    EXPECT_EQ(pitch.ball->AngularVelocity(), Vector3(0, 7, 0));
}

TEST(PhysicsSimulation, ContactsAreToldOnceAndTriggersPushNothing) {
    Pitch pitch;
    const Body ring = pitch.world.Add({.shape = BoxShape{{1, 1, 0.2f}}, .isTrigger = true}, {{2, 0.5f, -2}, {}});
    pitch.ball->Place({{2, BallRadius, -4}, {}});
    EXPECT_EQ(pitch.StepAndCountContacts(50), 1) << "lies on the grass";

    pitch.ball->SetVelocity({0, 0, 10});
    // The trigger is told as a contact, while the grass, touched all along, is not told again.
    // Ending beyond z = 2 shows that the ring did not hold the ball back.
    EXPECT_EQ(pitch.StepAndCountContacts(50), 1) << "rolls through the ring";
    EXPECT_GT(pitch.ball->Pose().position.z, 2);
}

TEST(PhysicsSimulation, DrivenBodiesPushWhatTheyMeetButNotWhenTheyArePutElsewhere) {
    Pitch pitch;
    const Body arm = pitch.world.Add({.shape = SphereShape{0.5f}, .motion = BodyMotion::Driven, .bounce = 0}, {{2, 0.5f, -2}, {}});
    pitch.ball->Place({{2, 0.5f, -1}, {}});
    pitch.world.SetGravity({0, 0, 0});
    for (int i = 1; i <= 10; ++i) {
        arm->MoveTo({{2, 0.5f, -2 + i * 0.08f}, {}});
        pitch.world.Step();
    }
    // The ball takes on the arm's 4 m/s and no more, because the arm has a bounce of 0.
    EXPECT_NEAR(pitch.ball->Velocity().z, 4, 0.1f);

    pitch.ball->SetVelocity({});
    pitch.ball->Place({{2, 0.5f, -1}, {}});
    // The arm stands at -1.2, overlapping the ball, and goes 3.8 m away in one move. Such a leap
    // counts as putting it elsewhere, with neither contact nor push.
    arm->MoveTo({{2, 0.5f, -5}, {}});
    EXPECT_EQ(pitch.StepAndCountContacts(5), 0);
    EXPECT_EQ(pitch.ball->Velocity(), Vector3::Zero);
}

TEST(PhysicsSimulation, RaysFindTheNearestBodyThatTheFilterLetsPass) {
    Pitch pitch;
    const Ray ray({0, 1, -10}, {0, 0, 1});
    pitch.ball->Place({{0, 1, -5}, {}});
    const Body ring = pitch.world.Add({.shape = BoxShape{{1, 1, 1}}, .isTrigger = true}, {{0, 1, -8}, {}});

    // The ring lies in front of the ball, but rays pass through triggers. The hit is on the ball's
    // near side, at 5 - 0.11 = 4.89 m, so the ray of 4 m at the end finds nothing.
    const auto ball = pitch.world.Cast(ray, 100, {});
    ASSERT_TRUE(ball);
    EXPECT_EQ(ball->body, pitch.ball.get());
    EXPECT_NEAR(ball->distance, 5 - BallRadius, 0.001f);
    EXPECT_LT(ball->normal.z, -0.99f);

    const auto post = pitch.world.Cast(ray, 100, [&](const PhysicsBody& body) { return &body != pitch.ball.get(); });
    ASSERT_TRUE(post);
    EXPECT_EQ(post->body, pitch.post.get());
    EXPECT_FALSE(pitch.world.Cast(ray, 4, {}));
}
