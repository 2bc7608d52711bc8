#include "MatchTest.h"

#include "platform/base/Json.h"
#include "platform/math/Scalar.h"
#include "records/match/MatchSettings.h"
#include "records/squad/PlayerRecords.h"

#include <cstring>
#include <fstream>

namespace {

constexpr Vector3 Spot{0, 0, -20};

// Up by a third of the screen, at so many screen heights per second.
std::string Swipe(float speed, float degreesToTheRight = 0) {
    const float aside = 0.33f * std::tan(degreesToTheRight * DegreesToRadians) * 16 / 9;
    return FormatInvariant("0.1 swipe 0.5 0.2 to {0:0.0000} 0.53 in {1:0.0000}", 0.5f + aside, 0.33f / speed);
}

bool IsSame(const ShotDiary& one, const ShotDiary& other) {
    return one.path.size() == other.path.size() &&
           std::memcmp(one.path.data(), other.path.data(), one.path.size() * sizeof(Vector3)) == 0;
}

} // namespace

TEST_F(ShotTest, StraightSwipesAreOnTargetAtEverySpeedAndPower) {
    for (const float power : {22.0f, 26.0f, 30.0f})
        for (const float speed : {0.3f, 0.8f, 2.0f, 3.0f}) {
            SCOPED_TRACE("power " + std::to_string(power) + ", speed " + std::to_string(speed));
            shotPower = power;
            const ShotDiary shot = Shoot(Spot, Swipe(speed), 2.5);
            ASSERT_TRUE(shot.goal);
            EXPECT_NEAR(shot.goal->x, 0, 0.01);
            EXPECT_GE(shot.goal->y, 0.1f);
        }
}

TEST_F(ShotTest, CornersCanBeAimedAt) {
    struct Case {
        const char* name;
        float speed;
        float degrees;
        float minHeight;
        float maxHeight;
    };
    for (const Case& corner : {Case{"high", 2.5f, 28, 1.5f, 2.4f}, Case{"low", 0.5f, -38, 0.1f, 1.4f}}) {
        SCOPED_TRACE(corner.name);
        const ShotDiary shot = Shoot(Spot, Swipe(corner.speed, corner.degrees) + "; 0.8 release", 2);
        ASSERT_TRUE(shot.goal);
        EXPECT_GT(shot.goal->x * Sign(corner.degrees), 2.7f);
        EXPECT_GT(shot.goal->y, corner.minHeight);
        EXPECT_LT(shot.goal->y, corner.maxHeight);
    }
}

TEST_F(ShotTest, TheFingerBendsTheFlight) {
    const std::string kick = "0.1 press 0.5 0.2; 0.2 move 0.5 0.4; ";
    // By a tenth of the screen's height, soon after the kick.
    const ShotDiary bent = Shoot(Spot, kick + "0.3 move 0.678 0.4; 1 release", 2);
    ASSERT_TRUE(bent.goal);
    EXPECT_GT(bent.goal->x, 1.5f);
    EXPECT_LT(bent.goal->x, 2.3f);
    // Upwards it changes nothing.
    const ShotDiary straight = Shoot(Spot, kick + "0.3 move 0.5 0.6; 1 release", 2);
    ASSERT_TRUE(straight.goal);
    EXPECT_NEAR(straight.goal->y, bent.goal->y, 0.01);
    EXPECT_NEAR(straight.goal->x, 0, 0.01);
}

// With the values of all matches, and the card that every player has from the beginning.
TEST_F(ShotTest, EachLevelOfACardIsFelt) {
    const auto read = [](const std::string& name) {
        std::ifstream file("server/data/world/" + name + ".json");
        return Json::Parse(std::string(std::istreambuf_iterator<char>(file), {}));
    };
    const auto settings = read("arenas")["matches"][std::size_t(0)]["matchSettings"].As<MatchSettings>();
    const Json card = read("cards")["cards"][std::size_t(0)];
    int framesBefore = 1000;
    float bendBefore = 0;
    for (const Json& level : card["levels"].Items()) {
        const auto info = level["nextLevelInfo"].As<PlayerLevelInfo>();
        SCOPED_TRACE(info.level);
        const auto stat = [&](StatType type) {
            return std::find_if(info.stats.begin(), info.stats.end(), [&](const Stat& one) { return one.typeId == type; })->NormalizedValue();
        };
        shotPower = LerpUnclamped(settings.minShootPower, settings.maxShootPower, stat(StatType::ShootPower));
        curvePower = LerpUnclamped(settings.minCurvePower, settings.maxCurvePower, stat(StatType::CurvePower));
        const std::string kick = "0.1 press 0.5 0.2; 0.2 move 0.5 0.4; ";
        const ShotDiary straight = Shoot(Spot, kick + "1 release", 2);
        const ShotDiary bent = Shoot(Spot, kick + "0.3 move 0.59 0.4; 1 release", 2);
        ASSERT_TRUE(straight.goal && bent.goal);
        const int frames = int(std::find_if(straight.path.begin(), straight.path.end(), [](const Vector3& place) { return place.z > 0; }) - straight.path.begin());
        EXPECT_LT(frames, framesBefore);
        EXPECT_GT(bent.goal->x, bendBefore);
        framesBefore = frames;
        bendBefore = bent.goal->x;
    }
}

TEST_F(ShotTest, TheSameSwipeGivesTheSameShot) {
    AddCollider<SphereCollider>("Somebody", {0.2f, 1, -8})->SetRadius(0.4f);
    const std::string swipe = "0.1 swipe 0.5 0.2 to 0.56 0.7 in 0.3 curve 0.2";
    const ShotDiary first = Shoot(Spot, swipe);
    Shoot({5, 0, -17}, Swipe(1));
    EXPECT_GT(first.path.size(), 100);
    EXPECT_TRUE(IsSame(first, Shoot(Spot, swipe)));
}

TEST_F(ShotTest, WhatTheBallTouchesEndsItsSpin) {
    struct Case {
        const char* layer;
        const char* tag;
        int ShotDiary::*hits;
    };
    const Case cases[] = {{"PlayerCollider", "", &ShotDiary::wallHits},
                          {"GoalkeeperCollider", "", &ShotDiary::goalkeeperHits},
                          {"Default", "Post", &ShotDiary::postHits}};
    const Ref<BoxCollider> obstacle = AddCollider<BoxCollider>("Obstacle", {0, 1, -6});
    obstacle->SetSize({8, 6, 0.5f});
    for (const Case& kind : cases) {
        SCOPED_TRACE(kind.layer + std::string(kind.tag));
        obstacle->GetSceneObject().SetLayer(Layers::Find(kind.layer));
        obstacle->GetSceneObject().SetTag(kind.tag);
        const ShotDiary shot = Shoot(Spot, "0.1 press 0.5 0.2; 0.2 move 0.5 0.4; 0.3 move 0.55 0.4; 0.4 release", 2);
        EXPECT_EQ(shot.*kind.hits, 1);
        EXPECT_EQ(shot.postHits + shot.wallHits + shot.goalkeeperHits, 1);
        EXPECT_EQ(ball->ConstantCurveForce(), Vector3::Zero);
        EXPECT_FALSE(shot.goal);
    }
}

TEST_F(ShotTest, WideShotsAreOut) {
    const ShotDiary wide = Shoot(Spot, Swipe(1, 44), 2);
    ASSERT_TRUE(wide.out);
    EXPECT_GT(wide.out->x, 3.6f);
    EXPECT_FALSE(wide.goal);

    // Or far beside the pitch.
    EXPECT_FALSE(Shoot({-39.9f, 0, -10}, "", 0.1).out);
    EXPECT_TRUE(Shoot({-40.1f, 0, -10}, "", 0.1).out);
}

TEST_F(ShotTest, WhatIsSeenOfItRollsAsFarAsItMoves) {
    const Ref<Transform> picture = ball->GetTransform().Find("Picture");
    Step(2);
    ball->GetComponent<RigidBody>()->SetVelocity({0, 0, 0.5f});
    const Vector3 place = ball->GetTransform().Position();
    const Vector3 top = picture->Up();
    Step(15);
    const float way = Distance(ball->GetTransform().Position(), place);
    EXPECT_GT(way, 0.05f);
    EXPECT_NEAR(Angle(picture->Up(), top), way / BallController::BallRadius * RadiansToDegrees, 3);
    EXPECT_GT(picture->Up().z, 0); // forwards
}
