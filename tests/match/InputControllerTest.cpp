#include "MatchTest.h"

#include "platform/input/InputFeed.h"
#include "platform/render/Screen.h"

namespace {

using InputData = InputController::InputData;

class InputControllerTest : public MatchTest {
protected:
    InputControllerTest() {
        input = SceneObject::Create("Input")->AddComponent<InputController>();
        input->OnInputReadyForKick += Bind(this, [this](InputData& data) { kicks.push_back(data); });
        input->OnInputReadyForCurve += Bind(this, [this](InputData& data) { curves.push_back(data); });
    }

    // Presses, goes to each place in a frame of a tenth of a second, and lifts the finger. In screen heights.
    void Drag(const std::vector<Vector2>& places) {
        const float height = float(Screen::Height());
        InputFeed::PressFinger(1, places.front() * height);
        Tick();
        for (std::size_t i = 1; i < places.size(); ++i) {
            InputFeed::MoveFinger(1, places[i] * height);
            Tick();
        }
        InputFeed::LiftFinger(1);
        Tick();
    }
    void Tick(bool isBallInAir = false, bool isPlaying = true) {
        host.Step(1, secondsPerFrame);
        input->TickUpdate(isBallInAir, isPlaying);
    }

    double secondsPerFrame = 0.1;
    Ref<InputController> input;
    std::vector<InputData> kicks;
    std::vector<InputData> curves;
};

} // namespace

TEST_F(InputControllerTest, SwipesUpwardsKick) {
    struct Case {
        const char* name;
        std::vector<Vector2> places;
        std::optional<Vector2> kick; // the way that counts
        float time = 0;
    };
    const Vector2 start{0.3f, 0.3f};
    const Case cases[] = {
        {"a long flick counts as far as the threshold", {start, {0.3f, 0.6f}}, Vector2{0, 0.17f}, 0.1f * 0.17f / 0.3f},
        {"and keeps its direction", {start, {0.36f, 0.38f}, {0.48f, 0.54f}}, Vector2{0.102f, 0.136f}, 0.2f * 0.17f / 0.3f},
        {"a short one counts when the finger is lifted", {start, {0.3f, 0.35f}, {0.3f, 0.4f}}, Vector2{0, 0.1f}, 0.2f},
        {"a tap", {start, {0.3f, 0.349f}}, std::nullopt},
        {"downwards, and then up", {start, {0.3f, 0.1f}, {0.3f, 0.6f}}, std::nullopt},
        {"too slow",
         {start, {0.3f, 0.31f}, {0.3f, 0.32f}, {0.3f, 0.33f}, {0.3f, 0.34f}, {0.3f, 0.35f}, {0.3f, 0.36f}, {0.3f, 0.37f},
          {0.3f, 0.38f}, {0.3f, 0.39f}, {0.3f, 0.4f}, {0.3f, 0.41f}, {0.3f, 0.42f}},
         std::nullopt}};
    for (const Case& swipe : cases) {
        SCOPED_TRACE(swipe.name);
        kicks.clear();
        Drag(swipe.places);
        ASSERT_EQ(kicks.size(), swipe.kick ? 1 : 0);
        if (!swipe.kick)
            continue;
        EXPECT_NEAR(kicks[0].DeltaPosition.x, swipe.kick->x, 1e-5);
        EXPECT_NEAR(kicks[0].DeltaPosition.y, swipe.kick->y, 1e-5);
        EXPECT_NEAR(kicks[0].DeltaTime, swipe.time, 1e-5);
    }
}

TEST_F(InputControllerTest, SwipesWithinOneFrameCount) {
    const float height = float(Screen::Height());
    for (const double seconds : {1 / 60.0, 1 / 13.0}) {
        secondsPerFrame = seconds;
        InputFeed::PressFinger(1, Vector2{0.3f, 0.3f} * height);
        InputFeed::MoveFinger(1, Vector2{0.3f, 0.6f} * height);
        InputFeed::LiftFinger(1);
        Tick();
        Tick();
        ASSERT_EQ(kicks.size(), 1);
        EXPECT_NEAR(std::exchange(kicks, {})[0].DeltaPosition.y, 0.17f, 1e-5);
    }
    ASSERT_EQ(curves.size(), 1) << "only where frames are slow";
    EXPECT_NEAR(curves[0].DeltaPositionFromLastFrame.y, 0.3f, 1e-5);
}

TEST_F(InputControllerTest, TheFingerGoesOnBendingTheFlight) {
    Drag({{0.3f, 0.3f}, {0.3f, 0.5f}, {0.35f, 0.5f}, {0.35f, 0.45f}});
    ASSERT_EQ(curves.size(), 4);
    EXPECT_NEAR(curves[0].DeltaPositionFromLastFrame.y, 0.2f, 1e-5);
    EXPECT_NEAR(curves[1].DeltaPositionFromLastFrame.x, 0.05f, 1e-5);
    EXPECT_NEAR(curves[2].DeltaPositionFromLastFrame.y, -0.05f, 1e-5);

    int swipes = 0;
    input->OnSwipeBegan += Bind(&*input, [&] { ++swipes; });
    InputFeed::PressFinger(1, {100, 100});
    Tick(true);
    Tick(true);
    EXPECT_EQ(swipes, 1);
    EXPECT_TRUE(curves.back().WasBallInAirWhenSwipeStarted);
}

TEST_F(InputControllerTest, ReadsNothingWhileTheMatchStandsStill) {
    input->SetEnable(false);
    Drag({{0.3f, 0.3f}, {0.3f, 0.6f}});
    input->SetEnable(true);
    EXPECT_TRUE(kicks.empty() && curves.empty());

    InputFeed::PressFinger(1, {100, 100});
    Tick(false, false);
    InputFeed::MoveFinger(1, {100, 900});
    Tick(false, false);
    EXPECT_TRUE(kicks.empty() && curves.empty());
    InputFeed::LiftFinger(1);
    Tick(false, false);

    // A finger that rests through a pause shoots neither then nor afterwards.
    InputFeed::PressFinger(1, {100, 900});
    Tick();
    Tick(false, false);
    Tick();
    InputFeed::LiftFinger(1);
    Tick();
    EXPECT_TRUE(kicks.empty());

    // Nor does a swipe that is broken off, once the player is back.
    const float height = float(Screen::Height());
    InputFeed::PressFinger(1, Vector2{0.3f, 0.3f} * height);
    Tick();
    InputFeed::MoveFinger(1, Vector2{0.3f, 0.4f} * height);
    Tick();
    input->SetEnable(false);
    Tick();
    input->SetEnable(true);
    InputFeed::LiftFinger(1);
    Tick();
    EXPECT_TRUE(kicks.empty());

    // Nor does the tap on "Continue" bend the ball that is in the air.
    input->SetEnable(false);
    InputFeed::PressFinger(1, {100, 900});
    Tick(true);
    input->SetEnable(true);
    curves.clear();
    InputFeed::LiftFinger(1);
    Tick(true);
    ASSERT_EQ(curves.size(), 1);
    EXPECT_EQ(curves[0].DeltaPositionFromLastFrame, Vector2());
}
