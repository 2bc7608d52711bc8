#include "MatchTest.h"

#include "match/level/BallWatcher.h"
#include "match/level/LevelControllerHelper.h"
#include "match/level/TXRandom.h"
#include "match/rules/MatchModelUtil.h"
#include "platform/math/Random.h"

namespace {

WallPlayers MakeWall(const Vector3& ball, int shot, float heightOffset = 0) {
    return LevelControllerHelper::GenerateWallPlayers(ball, shot, 3, 7, 20, 100, heightOffset);
}

} // namespace

TEST(TXRandom, DrawsTheSameNumbersFromTheSameSeed) {
    TXRandom::Initialize(0);
    EXPECT_FLOAT_EQ(TXRandom::GetSeededRandom(0.0f, 1.0f), 49297.0f / 233280);
    EXPECT_FLOAT_EQ(TXRandom::GetSeededRandom(10.0f, 20.0f), 10 + 10 * (458560694 % 233280 / 233280.0f));
    for (const int seed : {-1, 2147483647, 1234567}) {
        TXRandom::Initialize(seed);
        for (int i = 0; i < 1000; ++i) {
            const int draw = TXRandom::GetSeededRandom(0, 3);
            EXPECT_TRUE(draw >= 0 && draw < 3);
        }
    }
}

TEST(Level, ZonesSayWhereTheBallLies) {
    LevelInfo level;
    level.distance = {.minValue = 17, .maxValue = 25};
    struct Case {
        ZoneType zone;
        Vector3 min;
        Vector3 max;
    };
    const Case cases[] = {{ZoneType::CentralLeft, {-20, 0, -25}, {0, 0, -17}},
                          {ZoneType::CentralRight, {0, 0, -25}, {20, 0, -17}},
                          {ZoneType::Left45, {-25, 0, -25}, {-17, 0, -17}},
                          {ZoneType::Right45, {17, 0, -25}, {25, 0, -17}},
                          {ZoneType::CornerLeft, {-25, 0, -20}, {-17, 0, -10}},
                          {ZoneType::CornerRight, {17, 0, -20}, {25, 0, -10}},
                          {ZoneType::Goalkeeper, {}, {}}};
    for (const Case& zone : cases) {
        SCOPED_TRACE(ToText(zone.zone));
        Vector3 least = Vector3::One * 100;
        Vector3 most = Vector3::One * -100;
        TXRandom::Initialize(5);
        for (int i = 0; i < 500; ++i) {
            const Vector3 place = MatchModelUtil::ChooseBallPosition(zone.zone, level);
            least = Min(least, place);
            most = Max(most, place);
        }
        // The whole range is used, and nothing beyond it.
        EXPECT_EQ(Min(least, zone.min), zone.min);
        EXPECT_EQ(Max(most, zone.max), zone.max);
        EXPECT_LT(Distance(least, zone.min) + Distance(most, zone.max), 0.5f);
    }

    // x is drawn first.
    TXRandom::Initialize(7);
    const float x = TXRandom::GetSeededRandom(0.0f, 20.0f);
    const float z = TXRandom::GetSeededRandom(17.0f, 25.0f);
    TXRandom::Initialize(7);
    EXPECT_EQ(MatchModelUtil::ChooseBallPosition(ZoneType::CentralRight, level), (Vector3{x, 0, -z}));
}

TEST(Level, TheWallGrowsFromTheNearPostsLine) {
    struct Case {
        const char* name;
        Vector3 ball;
        int shot;
        std::size_t players;
        float side; // on whose post's line it begins
    };
    // From 20 m the two lines are 4.37 m apart where the wall stands.
    const Case cases[] = {{"before it grows", {0, 0, -20}, 1, 2, 1},
                          {"half grown", {0, 0, -20}, 5, 5, 1},
                          {"grown", {0, 0, -20}, 7, 8, 1},
                          {"and no further", {0, 0, -20}, 100, 8, 1},
                          {"from the left", {-10, 0, -20}, 7, 6, -1},
                          {"from the right", {10, 0, -20}, 7, 6, 1}};
    for (const Case& wall : cases) {
        SCOPED_TRACE(wall.name);
        const std::vector<WallPlayerDefinition> players = MakeWall(wall.ball, wall.shot).players;
        ASSERT_EQ(players.size(), wall.players);
        const Vector3 toPost = Normalized(Vector3{3.7f * wall.side, 0, 0} - wall.ball);
        EXPECT_EQ(players[0].position, wall.ball + toPost * 12);
        for (std::size_t i = 1; i < players.size(); ++i) {
            EXPECT_NEAR(Distance(players[i].position, players[i - 1].position), 0.6f, 1e-4);
            EXPECT_GT((players[i - 1].position.x - players[i].position.x) * wall.side, 0);
        }
    }
    const auto wallOfTutorial = [](int shot, float coverage) {
        return LevelControllerHelper::GenerateWallPlayers({0, 0, -20}, shot, 1, 1, coverage, coverage, 0).players.size();
    };
    EXPECT_EQ(wallOfTutorial(1, 40), 3);
    EXPECT_EQ(wallOfTutorial(1, 0), 0);
    EXPECT_EQ(wallOfTutorial(1, 0.1f), 1);
}

class WallTest : public ShotTest {
protected:
    WallTest() { level = Clone(*AssetStore::Get().Load<SceneObject>("match/level"))->GetComponent<LevelController>(); }

    Ref<LevelController> level;
};

TEST_F(WallTest, StandsInTheWayUnlessTheBallDisablesIt) {
    const Vector3 spot{0, 0, -20};
    const std::string swipe = "0.1 swipe 0.5 0.2 to 0.5 0.5 in 0.5";
    const auto shootAtWall = [&](const BallInfo& ballInfo) {
        TXRandom::Initialize(3);
        level->OnScenarioStarted(MakeWall(spot, 7), spot, ballInfo, true);
        return Shoot(spot, swipe);
    };

    const ShotDiary blocked = shootAtWall({});
    EXPECT_GT(blocked.wallHits, 0);
    EXPECT_FALSE(blocked.goal);

    BallInfo wallbreaker;
    wallbreaker.matchInfluenceInfo.disablesWall = true;
    const ShotDiary free = shootAtWall(wallbreaker);
    EXPECT_EQ(free.wallHits, 0);
    EXPECT_TRUE(free.goal);
    EXPECT_EQ(FindAll<WallPlayerController>().size(), 8);

    level->OnScenarioFinished(ScenarioOutcomes::Goal);
    Step();
    EXPECT_TRUE(FindAll<WallPlayerController>().empty());
}

TEST_F(WallTest, ItsPlayersFaceTheBallInSizesOfTheMatch) {
    const Vector3 spot{10, 0, -17};
    std::vector<float> sizes[2];
    for (std::vector<float>& found : sizes) {
        TXRandom::Initialize(11);
        level->OnScenarioStarted(MakeWall(spot, 7, 0.1f), spot, {}, true);
        Step();
        for (const Ref<WallPlayerController>& player : FindAll<WallPlayerController>()) {
            const Transform& transform = player->GetTransform();
            found.push_back(transform.LocalScale().y);
            EXPECT_TRUE(found.back() >= 1.05f && found.back() < 1.15f);
            EXPECT_LT(Angle(transform.Forward(), spot - transform.Position()), 0.1f);
        }
    }
    EXPECT_GT(sizes[0].size(), 3);
    EXPECT_EQ(sizes[0], sizes[1]);
}

TEST_F(WallTest, ItsPlayersWatchTheBallUntilItComesClose) {
    const Vector3 spot{0, 0, -20};
    // The largest angle between where one of them looks and the ball.
    const auto mostAside = [this] {
        float most = 0;
        for (const Ref<BallWatcher>& man : FindAll<BallWatcher>()) {
            const Ref<Animator> animator = man->GetSceneObject().GetComponentInParent<Animator>();
            const std::vector<Joint>& joints = animator->Controller()->GetSkeleton()->joints;
            const auto head = std::find_if(joints.begin(), joints.end(), [](const Joint& each) { return each.name == "head"; });
            const Matrix4x4& bone = man->BoneMatrices()[std::size_t(head - joints.begin())];
            const Vector3 eyes = bone.TransformPoint(Inverse(head->inverseBind).Position());
            const Vector3 toBall = animator->GetTransform().InverseTransformPoint(ball->GetTransform().Position()) - eyes;
            most = std::max(most, Angle(bone.TransformDirection(Vector3::Forward), toBall));
        }
        return most;
    };
    // Whichever way each of them waits.
    for (const std::uint32_t seed : {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12}) {
        SCOPED_TRACE(seed);
        TXRandom::Initialize(3);
        Random::Shared() = Random(seed);
        ball->OnScenarioStarted({4, 0, -16});
        level->OnScenarioStarted(MakeWall(spot, 7), spot, {}, true);
        for (int i = 0; i < 3; ++i) {
            Step(40);
            EXPECT_LT(mostAside(), 5);
        }
    }
    std::optional<float> atHit;
    ball->OnWallHit += Bind(this, [&] { atHit = atHit.value_or(mostAside()); });
    Shoot(spot, "0.1 swipe 0.5 0.2 to 0.5 0.5 in 0.5");
    EXPECT_GT(atHit.value_or(0), 40);
}
