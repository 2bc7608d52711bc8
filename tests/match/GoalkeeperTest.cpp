#include "MatchTest.h"

#include "match/keeper/GoalkeeperController.h"
#include "platform/physics/PhysicsWorld.h"

namespace {

constexpr Vector3 Spot{0, 0, -20};

Ptr<Player> MakeGoalkeeper(float stats) {
    const auto card = MakePtr<PlayerMessage>();
    card->playerInfo.levelInfo.stats = {{StatType::Reflex, stats}, {StatType::Reach, stats}};
    return MakePtr<Player>(card);
}

} // namespace

class GoalkeeperTest : public ShotTest {
protected:
    GoalkeeperTest() {
        keeper = Clone(*AssetStore::Get().Load<SceneObject>("match/goalkeeper"))->GetComponent<GoalkeeperController>();
        Step();
        ball->OnHitGoalkeeper += Bind(this, [this] { ++touches; });
    }

    void StartWith(float stats, const Vector3& spot = Spot) {
        keeper->TickStart(MakeGoalkeeper(stats), settings);
        keeper->OnScenarioStarted(true, spot);
    }

    std::string PlayedMove() const { return keeper->GetComponent<Animator>()->CurrentState().name; }

    // Lets the ball fly so that it would come to this place in the goal, and the keeper do his work.
    void ShootAt(const Vector3& place, const Vector3& spot, float seconds) {
        touches = 0;
        ball->OnScenarioStarted(spot);
        Step();
        const Vector3 start = ball->GetTransform().Position();
        ball->GetComponent<RigidBody>()->SetVelocity((place - start) / seconds -
                                                     PhysicsWorld::Gravity() * (seconds / 2));
        keeper->OnBallShot(start);
        for (int frame = 0; frame < 120 && touches == 0; ++frame) {
            Step();
            keeper->TickUpdate(ball->GetTransform().Position(), ball->Velocity(), {});
        }
    }

    MatchSettings settings{.goalkeeperReactionTimeWorst = 0.3f,
                           .goalkeeperReactionTimeBest = 0.45f,
                           .evalTimeWorst = 0.7f,
                           .evalTimeBest = 0.2f};
    Ref<GoalkeeperController> keeper;
    int touches = 0;
};

TEST_F(GoalkeeperTest, ChoosesTheSaveAndTouchesTheBallInTime) {
    struct Case {
        Vector3 place;
        const char* save;
    };
    const Case cases[] = {{{0.3f, 0.3f}, "closeLowLeft"},       {{-0.3f, 0.3f}, "closeLowRight"},
                          {{1.2f, 0.3f}, "divingLowLeft"},      {{-1.2f, 0.3f}, "divingLowRight"},
                          {{2.2f, 0.5f}, "divingMidLeft"},      {{-1.95f, 1}, "divingMidRight"},
                          {{2.9f, 0.4f}, "divingMidLeftLong"},  {{-2.9f, 0.4f}, "divingMidRightLong"},
                          {{0.25f, 1}, "closeMidLeft"},         {{-0.25f, 1}, "closeMidRight"},
                          {{1, 1}, "jumpMidLeft"},              {{-1, 1}, "jumpMidRight"},
                          {{0.2f, 1.6f}, "closeHighCenter"},    {{-0.2f, 2.2f}, "closeOverCenter"},
                          {{1, 1.7f}, "closeHighLeft"},         {{-1, 1.7f}, "closeHighRight"},
                          {{2.4f, 1.7f}, "divingHighLeft"},     {{-2.4f, 1.7f}, "divingHighRight"}};
    for (const Case& shot : cases) {
        SCOPED_TRACE(shot.save);
        StartWith(100);
        ShootAt(shot.place, Spot, 1);
        EXPECT_EQ(PlayedMove(), shot.save);
        EXPECT_GT(touches, 0);
    }
}

TEST_F(GoalkeeperTest, ABeginnerNeitherDucksNorJumpsAwayWhenTheBallFliesAtHisChest) {
    for (int shot = 0; shot < 12; ++shot) {
        StartWith(40);
        ShootAt({0, 1.1f}, Spot, 1);
        const std::string move = PlayedMove();
        EXPECT_TRUE(move.starts_with("closeMid") || move.starts_with("closeHigh")) << move;
    }
}

TEST_F(GoalkeeperTest, ABeginnerDoesntJumpAwayFromABallThatPassesCloseBesideHim) {
    for (const auto& [x, otherSide] : {std::pair(0.75f, "Right"), std::pair(-0.75f, "Left")})
        for (int shot = 0; shot < 12; ++shot) {
            StartWith(40);
            ShootAt({x, 1.1f}, Spot, 1);
            EXPECT_THAT(PlayedMove(), testing::Not(testing::HasSubstr(otherSide)));
        }
}

// Else he would still jump when it is in the net, and anywhere.
TEST_F(GoalkeeperTest, ABeginnerJumpsBeforeASlowBallHasFlownPastHisHead) {
    for (const auto& [x, side] : {std::pair(0.85f, "Left"), std::pair(-0.85f, "Right")})
        for (int shot = 0; shot < 12; ++shot) {
            StartWith(40);
            ShootAt({x, 2}, Spot, 1.4f);
            EXPECT_THAT(PlayedMove(), testing::AnyOf(testing::HasSubstr(side), testing::HasSubstr("Center")));
        }
}

TEST_F(GoalkeeperTest, IsDrawnWithAHandAtTheBall) {
    const Ref<Animator> animator = keeper->GetComponent<Animator>();
    const Ref<GoalkeeperReach> drawn = keeper->GetComponentInChildren<GoalkeeperReach>();
    const std::vector<Joint>& joints = animator->Controller()->GetSkeleton()->joints;
    // Across the ball's way, as the player sees it.
    const auto distanceToHand = [&](const ISkeletonPose& pose, const Transform& place) {
        float nearest = std::numeric_limits<float>::infinity();
        for (std::size_t i = 0; i < joints.size(); ++i) {
            const Vector3 joint = pose.BoneMatrices()[i].TransformPoint(Inverse(joints[i].inverseBind).Position());
            const Vector3 way = place.TransformPoint(joint) - ball->GetTransform().Position();
            if (joints[i].name.starts_with("hand_"))
                nearest = std::min(nearest, Length(Vector2{way.x, way.y}));
        }
        return nearest;
    };
    for (const Vector3& place : {Vector3{-0.7f, 1.4f}, Vector3{-1.8f, 1.2f}, Vector3{0.6f, 1.5f}}) {
        SCOPED_TRACE(place.x);
        StartWith(100);
        ShootAt(place, Spot, 1);
        EXPECT_GT(distanceToHand(*animator, animator->GetTransform()), 0.35f);
        EXPECT_LT(distanceToHand(*drawn, drawn->GetTransform()), 0.25f);
        for (int frame = 0; frame < 60; ++frame) {
            Step();
            keeper->TickUpdate(ball->GetTransform().Position(), ball->Velocity(), {});
        }
        EXPECT_EQ(drawn->GetTransform().LocalPosition(), Vector3());
    }
}

// From nearby one sees that his arms' bodies reach farther than he does.
TEST_F(GoalkeeperTest, ParriesTheBallWithTheHandThatIsSeen) {
    const Ref<GoalkeeperReach> drawn = keeper->GetComponentInChildren<GoalkeeperReach>();
    const std::vector<Joint>& joints = keeper->GetComponent<Animator>()->Controller()->GetSkeleton()->joints;
    const auto distanceToHand = [&](const Vector3& place) {
        float nearest = std::numeric_limits<float>::infinity();
        for (std::size_t i = 0; i < joints.size(); ++i)
            if (joints[i].name.starts_with("hand_"))
                nearest = std::min(nearest, Distance(place, drawn->GetTransform().TransformPoint(drawn->BoneMatrices()[i].TransformPoint(
                                                                Inverse(joints[i].inverseBind).Position()))));
        return nearest;
    };
    for (const Vector3& place : {Vector3{-1.8f, 1.2f}, Vector3{1.4f, 0.3f}}) {
        SCOPED_TRACE(place.x);
        StartWith(100);
        ShootAt(place, Spot, 0.8f);
        EXPECT_GT(distanceToHand(ball->GetTransform().Position()), 0.25f);
        float nearest = std::numeric_limits<float>::infinity();
        for (int frame = 0; frame < 20; ++frame) {
            ASSERT_FALSE(keeper->HoldBall(true));
            ball->MeetHand(keeper->ParryingHand().value());
            keeper->TickUpdate(ball->GetTransform().Position(), ball->Velocity(), {});
            nearest = std::min(nearest, distanceToHand(ball->SeenPlace()));
            Step();
        }
        EXPECT_LT(nearest, 0.15f);
        EXPECT_LT(Distance(ball->SeenPlace(), ball->GetTransform().Position()), 0.01f);
    }
}

TEST_F(GoalkeeperTest, GetsUpOrBeatsTheGrassWhereHeLanded) {
    const Ref<Animator> animator = keeper->GetComponent<Animator>();
    const std::vector<Joint>& joints = animator->Controller()->GetSkeleton()->joints;
    const auto hips = [&] {
        const auto joint = std::find_if(joints.begin(), joints.end(), [](const Joint& each) { return each.name == "hips"; });
        return animator->BoneMatrices()[std::size_t(joint - joints.begin())].TransformPoint(
            Inverse(joint->inverseBind).Position());
    };
    struct Case {
        Vector3 place;
        const char* afterSave;
        const char* afterGoal;
    };
    const Case cases[] = {{{1.2f, 0.3f}, "divingLowUpLeft", "divingLowBeatLeft"},
                          {{-2.2f, 0.5f}, "divingMidUpRight", "divingMidBeatRight"},
                          {{2.9f, 0.4f}, "divingMidLongUpLeft", "divingMidLongBeatLeft"},
                          {{-1, 1}, "jumpMidUpRight", "jumpMidBeatRight"},
                          {{2.4f, 1.7f}, "divingHighUpLeft", "divingHighBeatLeft"},
                          {{0.3f, 0.3f}, "nod", "nod"},
                          {{0.25f, 1}, "nod", "nod"}};
    for (const Case& shot : cases)
        for (const bool isGoal : {false, true}) {
            const std::string next = isGoal ? shot.afterGoal : shot.afterSave;
            SCOPED_TRACE(next);
            StartWith(100);
            ShootAt(shot.place, Spot, 1);
            keeper->OnShotDecided(isGoal);
            for (int frame = 0; frame < 90 && PlayedMove() != next; ++frame)
                Step();
            EXPECT_EQ(PlayedMove(), next);
            const float landed = hips().x;
            Step(55);
            EXPECT_NEAR(hips().x, landed, 0.3f);
            EXPECT_EQ(hips().y > 0.7f, next.find("Beat") == std::string::npos) << hips().y;
        }
}

TEST_F(GoalkeeperTest, StandsBetweenTheBallAndTheGoal) {
    const auto standsAt = [](const Vector3& ball, const Vector3& place) {
        EXPECT_LT(Distance(GoalkeeperController::GetGoalkeeperInitialPosition(ball), place), 0.01f);
    };
    standsAt({0, 0.11f, -20}, {});
    standsAt({-10, 0.11f, -20}, {-0.74f, 0, -1.48f});
    standsAt({10, 0.11f, -20}, {0.74f, 0, -1.48f});

    StartWith(50, {-10, 0, -20});
    EXPECT_LT(Angle(keeper->GetTransform().Forward(), Vector3{-7, 0, -20} - keeper->GetTransform().Position()), 0.1f);
    keeper->OnScenarioStarted(true, Spot, Vector3{1, 0, -1});
    EXPECT_EQ(keeper->GetTransform().Position(), (Vector3{1, 0, -1}));
}

TEST_F(GoalkeeperTest, WearsWhatHeIsWorth) {
    const std::pair<float, const char*> kits[] = {{66, "easy"}, {67, "medium"}, {84, "medium"}, {85, "hard"}};
    const Ref<SkinnedMeshRenderer> body = keeper->GetComponentInChildren<SkinnedMeshRenderer>();
    for (const auto& [rating, kit] : kits) {
        StartWith(rating);
        EXPECT_EQ(body->SharedMaterial(),
                  AssetStore::Get().Load<Material>("materials/footballer/kit_keeper_" + std::string(kit)));
        EXPECT_EQ(body->SharedMaterials().size(), 3);
    }
}

TEST_F(GoalkeeperTest, StepsAsideAndStopsOnHisPoint) {
    settings.sidestepSpeedWorst = settings.sidestepSpeedBest = 2;
    settings.evalTimeWorst = 0;
    settings.goalkeeperReactionTimeWorst = 0;
    StartWith(40);
    keeper->OnBallShot({0, 1, -20});
    Step(2);
    const Ref<Animator> animator = keeper->GetComponent<Animator>();
    for (int frame = 1; frame < 50; ++frame) {
        // Comes to x = 1 in a hundred frames.
        const float part = float(frame) / 100;
        Step();
        keeper->TickUpdate({part, 1, -20 + 20 * part}, {0.6f, 0, 12}, {});
        if (frame == 20) {
            EXPECT_NEAR(keeper->GetTransform().Position().x, 2 * 19 / 60.0f, 0.05f);
            EXPECT_EQ(animator->GetFloat("idleToSideStep"), 1);
        }
    }
    EXPECT_NEAR(keeper->GetTransform().Position().x, 1, 0.01f);
    EXPECT_EQ(animator->GetFloat("idleToSideStep"), 0);
    EXPECT_EQ(PlayedMove(), "idle");

    // Nobody can say where a ball crosses his line that flies along it.
    for (const Vector3& place : {Vector3{3, 1, -1}, Vector3{2.9f, 1, -1}, Vector3{2.8f, 1, -1}})
        keeper->TickUpdate(place, {-6, 0, 0.0001f}, {});
    EXPECT_LE(std::fabs(keeper->GetTransform().Position().x), 3.7f);
}

TEST_F(GoalkeeperTest, WaitsForABallThatMayBendBackToHim) {
    settings.evalTimeBest = 0.4f;
    settings.goalkeeperSpinCorrection = 2.5f;
    constexpr float Bend = -16;
    // Speeds to the side at the kick: both fly past the goal at first, and come back to 1.5 m beside him, and into the corner.
    for (const auto& [aside, save] : {std::pair(7.0f, "jumpMidLeft"), std::pair(8.0f, "divingMidLeftLong")}) {
        SCOPED_TRACE(save);
        StartWith(100);
        keeper->OnBallShot(Spot);
        for (int frame = 1; frame < 57 && PlayedMove() == "idle"; ++frame) {
            Step();
            const float time = float(frame) / 60;
            const float bent = std::max(time - 0.15f, 0.0f);
            const Vector3 velocity{aside + Bend * bent, -PhysicsWorld::Gravity().y * 0.23f, 21};
            keeper->TickUpdate({aside * time + Bend / 2 * bent * bent, 1, -20 + 21 * time}, velocity, {Bend, 0, 0});
        }
        EXPECT_EQ(PlayedMove(), save);
    }
}

TEST_F(GoalkeeperTest, ReactsToTheRunningShotOnly) {
    StartWith(40);
    keeper->OnBallShot(Spot);
    Step(20);
    StartWith(40);
    Step(60);
    // Anybody who followed the ball would dive.
    const auto comesNear = [this] { keeper->TickUpdate({0, 1, -1}, {0, 0, 20}, {}); };
    comesNear();
    EXPECT_EQ(PlayedMove(), "idle");

    keeper->OnBallShot(Spot);
    Step(40);
    comesNear();
    EXPECT_EQ(PlayedMove(), "idle");
    Step(5);
    comesNear();
    EXPECT_NE(PlayedMove(), "idle");

    keeper->OnScenarioStarted(false, Spot);
    EXPECT_FALSE(keeper->GetSceneObject().IsActiveInHierarchy());
    keeper->OnBallShot(Spot);
    Step(60);
    StartWith(40);
    comesNear();
    EXPECT_EQ(PlayedMove(), "idle");
}
