#include "MatchTest.h"

#include "match/level/TXRandom.h"
#include "match/targets/SpecialTargetSpawnController.h"
#include "match/targets/TargetController.h"
#include "settings/game/SimulationSettings.h"

namespace {

using Definitions = std::vector<TargetDefinition>;

PostTarget MakePostTarget(TargetPosition position, float size = 1) {
    return {.value = 10, .position = position, .sizeMultiplier = size};
}

TargetDefinition Frame(TargetPosition position, int value = 10, bool combo = false) {
    return {7, position, {}, MakePostTarget(position), value, combo};
}

MovingTarget MakeMovingTarget() {
    return {.minSize = 0.5f, .maxSize = 1, .shootNumberWhenMinIsShown = 3, .shootNumberWhenMaxIsReached = 7,
            .speedX = 1, .speedY = 0.5f, .meshType = CircleTargetMeshType::ProgressiveColor};
}

TargetDefinition Circle(const MovingTarget& info, int value = 15,
                        TargetPosition position = TargetPosition::CircleTargetWithPoints) {
    return {8, position, info, {}, value, false};
}

} // namespace

class TargetTest : public MatchTest {
protected:
    TargetTest() {
        controller = Clone(*AssetStore::Get().Load<SceneObject>("match/targets"))->GetComponent<TargetController>();
        Step();
    }

    void StartMatch(const std::vector<PostTarget>& postTargets, bool withCircles = true) {
        controller->TickStart(postTargets);
        controller->OnMatchStart(!postTargets.empty(), withCircles);
    }
    void StartShot(const Definitions& definitions, int shot = 3, bool wall = false, bool goalkeeper = false,
                   bool ballOnLeft = true) {
        controller->OnScenarioStarted(shot, definitions, wall, goalkeeper, ballOnLeft);
    }

    Ref<TargetRenderer> Find(TargetPosition position) const {
        for (const Ref<TargetRenderer>& target : controller->Targets())
            if (target->TargetType() == position)
                return target;
        return nullptr;
    }
    bool IsShown(TargetPosition position) const {
        return Find(position) && Find(position)->GetSceneObject().IsActiveInHierarchy();
    }
    std::string Banner() const {
        const Ref<SceneObject> banner = SceneObject::Find("Banner");
        return banner ? banner->GetComponent<SpriteRenderer>()->Sprite()->Name() : "";
    }

    Ref<TargetController> controller;
};

TEST_F(TargetTest, LineTheGoalsFrame) {
    struct Case {
        TargetPosition position;
        Vector2 min;
        Vector2 max;
    };
    const Case cases[] = {{TargetPosition::PostLeft, {-3.7f, 0}, {-3, 1.59f}},
                          {TargetPosition::CornerLeft, {-3.7f, 1.59f}, {-2.85f, 2.44f}},
                          {TargetPosition::Top, {-2.85f, 1.59f}, {2.85f, 2.44f}},
                          {TargetPosition::CornerRight, {2.85f, 1.59f}, {3.7f, 2.44f}},
                          {TargetPosition::PostRight, {3, 0}, {3.7f, 1.59f}}};
    std::vector<PostTarget> all;
    for (const Case& target : cases)
        all.push_back(MakePostTarget(target.position));
    StartMatch(all);
    for (const Case& target : cases) {
        SCOPED_TRACE(ToText(target.position));
        const TargetRenderer::TransformInformation& shape = Find(target.position)->TransformInfo();
        const Vector2 half{shape.width / 2, shape.height / 2};
        const Vector2 middle{shape.position.x, shape.position.y};
        EXPECT_LT(Distance(middle - half, target.min) + Distance(middle + half, target.max), 0.001f);
        // It is seen where it is hit.
        const Bounds seen = Find(target.position)->MeshRenderer()->GetBounds();
        EXPECT_LT(Distance(seen.center, Vector3{middle.x, middle.y, seen.center.z}), 0.05f);
    }
}

TEST_F(TargetTest, AFrameTargetThatAShotGoesWithoutIsGone) {
    StartMatch({MakePostTarget(TargetPosition::PostLeft), MakePostTarget(TargetPosition::Top, 0.5f)});
    EXPECT_FALSE(IsShown(TargetPosition::CornerLeft));
    EXPECT_FLOAT_EQ(Find(TargetPosition::Top)->TransformInfo().width, 2.85f);

    StartShot({Frame(TargetPosition::PostLeft, 25), Frame(TargetPosition::Top)});
    EXPECT_EQ(Find(TargetPosition::PostLeft)->AmountText()->Text(), "25");
    EXPECT_EQ(Find(TargetPosition::PostLeft)->TargetId, 7);
    StartShot({Frame(TargetPosition::Top)});
    StartShot({Frame(TargetPosition::PostLeft), Frame(TargetPosition::Top)});
    EXPECT_FALSE(IsShown(TargetPosition::PostLeft));
    EXPECT_TRUE(IsShown(TargetPosition::Top));
}

TEST_F(TargetTest, CirclesComeFromTheMatchsSeed) {
    const float frame = SimulationSettings::I()->PostTargetsAreaWidth;
    struct Case {
        const char* name;
        bool wall;
        bool goalkeeper;
        bool ballOnLeft;
        bool postTargets;
        int draws;
        float x; // where the rules alone decide
        float left;
        float right;
    };
    const float anywhere = NAN;
    const Case cases[] = {{"free", false, false, true, false, 4, anywhere, -3.2f, 3.2f},
                          {"with a goalkeeper", false, true, true, false, 4, anywhere, -3.2f, 3.2f},
                          {"behind a wall, from the left", true, true, true, false, 3, 3.2f, 0, 3.2f},
                          {"behind a wall, from the right", true, false, false, false, 3, -3.2f, -3.2f, 0},
                          {"inside the frame's", true, true, true, true, 3, 3.2f - frame, 0, 3.2f - frame}};
    for (const Case& shot : cases) {
        SCOPED_TRACE(shot.name);
        StartMatch(shot.postTargets ? std::vector{MakePostTarget(TargetPosition::Top)} : std::vector<PostTarget>{});
        TXRandom::Initialize(99);
        const float firstDraw = TXRandom::GetSeededRandom(0.0f, 1.0f);
        TXRandom::Initialize(99);
        StartShot({Circle(MakeMovingTarget())}, 3, shot.wall, shot.goalkeeper, shot.ballOnLeft);
        const float next = TXRandom::GetSeededRandom(0.0f, 1.0f);
        TXRandom::Initialize(99);
        for (int i = 0; i < shot.draws; ++i)
            TXRandom::GetSeededRandom(0.0f, 1.0f);
        EXPECT_EQ(next, TXRandom::GetSeededRandom(0.0f, 1.0f));

        const Ref<TargetRenderer> circle = Find(TargetPosition::CircleTargetWithPoints);
        const Vector3 start = circle->TransformInfo().position;
        const float top = 1.94f - (shot.postTargets ? frame : 0);
        EXPECT_NEAR(start.y, 0.5f + (top - 0.5f) * firstDraw, 0.001f);
        if (!std::isnan(shot.x)) {
            EXPECT_NEAR(start.x, shot.x, 0.001f);
        }

        float least = 10;
        float most = -10;
        for (int i = 0; i < 900; ++i) {
            Step();
            controller->TickUpdate();
            const Vector3 place = circle->TransformInfo().position;
            least = std::min(least, place.x);
            most = std::max(most, place.x);
            EXPECT_EQ(place, circle->GetTransform().Position());
            EXPECT_TRUE(place.y > 0.48f && place.y < top + 0.02f);
        }
        EXPECT_NEAR(least, shot.left, 0.03f);
        EXPECT_NEAR(most, shot.right, 0.03f);
    }
}

TEST_F(TargetTest, CirclesShrinkAndChangeColour) {
    StartMatch({});
    MovingTarget info = MakeMovingTarget();
    StartShot({Circle(info)}, 2);
    EXPECT_FALSE(Find(TargetPosition::CircleTargetWithPoints));
    for (const auto& [shot, size] : {std::pair{3, 1.0f}, {5, 0.75f}, {7, 0.5f}, {50, 0.5f}}) {
        StartShot({Circle(info)}, shot);
        EXPECT_FLOAT_EQ(Find(TargetPosition::CircleTargetWithPoints)->TransformInfo().width, size);
    }
    EXPECT_EQ(controller->Targets().size(), 6);

    const Ref<SimulationSettings> settings = SimulationSettings::I();
    const std::tuple<int, TargetPosition, CircleTargetMeshType> looks[] = {
        {settings->PointsForBlueTarget - 1, TargetPosition::CircleTargetWithPoints, CircleTargetMeshType::TargetGreen},
        {settings->PointsForBlueTarget, TargetPosition::CircleTargetWithPoints, CircleTargetMeshType::TargetBlue},
        {settings->PointsForRedTarget, TargetPosition::CircleTargetWithPoints, CircleTargetMeshType::TargetRed},
        {500, TargetPosition::ExtraLife, CircleTargetMeshType::TargetLife}};
    for (const auto& [points, position, look] : looks) {
        StartShot({Circle(info, points, position)});
        const Ref<TargetRenderer> circle = Find(position);
        EXPECT_EQ(circle->MeshType, look);
        EXPECT_EQ(dynamic_cast<SkinnedMeshRenderer&>(*circle->MeshRenderer()).SharedMesh()->Name(), ToText(look));
        EXPECT_EQ(circle->AmountText()->GetSceneObject().IsActiveInHierarchy(), position != TargetPosition::ExtraLife);
    }

    info.startPosition = {1, 1.2f, 0};
    TXRandom::Initialize(4);
    StartShot({Circle(info)});
    EXPECT_EQ(Find(TargetPosition::CircleTargetWithPoints)->TransformInfo().position, info.startPosition);
}

TEST_F(TargetTest, TheWordOverTheGoalFollowsTheFirstTargetHit) {
    StartMatch({MakePostTarget(TargetPosition::PostLeft), MakePostTarget(TargetPosition::CornerLeft),
                MakePostTarget(TargetPosition::Top)});
    const Definitions definitions{Frame(TargetPosition::PostLeft), Frame(TargetPosition::CornerLeft),
                                  Frame(TargetPosition::Top), Circle(MakeMovingTarget(), 1000)};
    const auto wordFor = [&](std::initializer_list<TargetPosition> hits) {
        StartShot(definitions);
        EXPECT_EQ(Banner(), "");
        std::vector<Ref<TargetRenderer>> targetsHit;
        for (const TargetPosition position : hits)
            targetsHit.push_back(Find(position));
        controller->OnGoalScored(targetsHit);
        return Banner();
    };
    EXPECT_THAT(wordFor({}), testing::EndsWith("banner_regular"));
    EXPECT_THAT(wordFor({TargetPosition::PostLeft}), testing::EndsWith("banner_wow"));
    EXPECT_THAT(wordFor({TargetPosition::CornerLeft}), testing::EndsWith("banner_amazing"));
    EXPECT_THAT(wordFor({TargetPosition::Top, TargetPosition::CircleTargetWithPoints}),
                testing::EndsWith("banner_nice"));
    EXPECT_THAT(wordFor({TargetPosition::CircleTargetWithPoints}), testing::EndsWith("banner_amazing"));
}

TEST_F(TargetTest, ShowWhatAStreakAndAHitBring) {
    StartMatch({MakePostTarget(TargetPosition::PostLeft), MakePostTarget(TargetPosition::Top)});
    StartShot({Frame(TargetPosition::PostLeft), Frame(TargetPosition::Top, 40, true), Circle(MakeMovingTarget())});
    const Ref<TargetRenderer> top = Find(TargetPosition::Top);
    const Ref<TargetRenderer> circle = Find(TargetPosition::CircleTargetWithPoints);
    const auto glows = [](const Ref<TargetRenderer>& target) {
        return target->GoldGlow()->GetSceneObject().IsActiveInHierarchy();
    };
    EXPECT_TRUE(glows(top));
    EXPECT_EQ(top->AmountTextGold()->Text(), "40");
    EXPECT_FALSE(glows(Find(TargetPosition::PostLeft)));
    EXPECT_FLOAT_EQ(circle->TintAlpha(), 0.3f);

    circle->IsHit = true;
    controller->OnGoalScored({circle});
    EXPECT_EQ(circle->TintAlpha(), 1);
    EXPECT_EQ(circle->AmountText()->GetColor().a, 1);
    EXPECT_EQ(circle->GetAnimator()->CurrentState().name, "Start");
    EXPECT_EQ(top->GetAnimator()->CurrentState().name, "Reset");
    Step(11);
    EXPECT_TRUE(glows(top));
    Step(3);
    EXPECT_FALSE(glows(top));
}

TEST_F(TargetTest, FrameTargetsFadeAfterTheIntroUntilAShot) {
    StartMatch({MakePostTarget(TargetPosition::PostLeft), MakePostTarget(TargetPosition::Top)});
    StartShot({Frame(TargetPosition::PostLeft), Frame(TargetPosition::Top)});
    const Ref<TargetRenderer> top = Find(TargetPosition::Top);
    const float full = top->TintAlpha();
    controller->ShowPostIndicators();
    Step(2);
    EXPECT_EQ(top->GetAnimator()->CurrentState().name, "Start");

    const std::function<void()> ends[] = {nullptr, [this] { controller->OnGoalScored({}); }, [this] { controller->OnBallShot(); }};
    for (const std::function<void()>& end : ends) {
        controller->HidePostIndicators();
        Step(58);
        EXPECT_FLOAT_EQ(top->TintAlpha(), full);
        Step(22);
        EXPECT_LT(top->TintAlpha(), full / 2);
        EXPECT_LT(top->AmountText()->GetColor().a, 0.5f);
        if (end)
            end();
        Step(end ? 1 : 12);
        EXPECT_FLOAT_EQ(top->TintAlpha(), full);
        EXPECT_EQ(top->AmountText()->GetColor().a, 1);
    }
}

TEST_F(ShotTest, SpecialTargetsTellOfTheBallOnly) {
    const Ref<SpecialTargetSpawnController> spawner =
        Clone(*AssetStore::Get().Load<SceneObject>("match/special_targets"))->GetComponent<SpecialTargetSpawnController>();
    int points = 0;
    spawner->OnSpecialTargetHit += Bind(this, [&points](SpecialTargetInfo info) { points += info.Points; });
    spawner->OnScenarioStarted({{{7.6f, 0.4f, 0.4f}, SpecialTargetType::Crossbar, 100},
                                {{1, 1, 1}, SpecialTargetType::SkyRing, 7}});
    EXPECT_EQ(FindAll<SpecialTargetController>().size(), 1);

    const auto flyThrough = [this](RigidBody& body) {
        body.GetTransform().SetPosition({2, 2.1f, -3});
        Step();
        body.SetVelocity({0, 1, 20});
        Step(20);
    };
    flyThrough(*ball->GetComponent<RigidBody>());
    EXPECT_EQ(points, 100);
    const Ref<SphereCollider> bird = AddCollider<SphereCollider>("Bird", {2, 8, -3});
    bird->SetRadius(0.1f);
    flyThrough(*bird->GetSceneObject().AddComponent<RigidBody>());
    EXPECT_EQ(points, 100);

    spawner->OnScenarioFinished();
    Step();
    EXPECT_TRUE(FindAll<SpecialTargetController>().empty());
}
