/*
 * Drags a simulated finger across an area and watches what the momentum controllers report during
 * the drag and after the finger has lifted. The controllers pass each movement to one callback,
 * which adds it up in moved, so growth after the release is momentum alone. The calculator behind
 * a glide is also tested by itself, with frames of known length.
 */
#include "TouchTest.h"

#include "platform/input/InputFeed.h"
#include "ui/input/DragMomentum.h"

namespace {

using namespace Kavrin::EngineUtil::Momentum;

class Gliding : public TouchTest {
protected:
    void Drag(const std::vector<Vector2>& places, int restingFrames = 0) {
        InputFeed::PressFinger(0, places.front());
        Step(2);
        // Begins with the place already pressed, so the first move covers no distance.
        for (const Vector2& place : places) {
            InputFeed::MoveFinger(0, place);
            Step();
        }
        Step(restingFrames);
        InputFeed::LiftFinger(0);
        Step();
    }

    Ref<NComponent> area = AddButton(page, "Area", 0, 0, 800, 1400);
    Vector2 moved;
    PlaneDragMomentumController::MoveAction move = Bind(this, [this](const Vector2& way) { moved += way; });
};

TEST_F(Gliding, GoesOnAfterTheFingerAndIsCaught) {
    const PlaneDragMomentumController controller(move, area);
    Drag({{200, 700}, {230, 700}, {330, 700}, {430, 700}, {530, 700}});
    const float atRelease = moved.x;
    Step(3);
    EXPECT_GT(moved.x, atRelease + 10);
    InputFeed::PressFinger(0, {400, 400});
    // A new press catches the glide, and nothing may move while that finger rests.
    Step();
    const float caught = moved.x;
    Step(10);
    EXPECT_FLOAT_EQ(moved.x, caught);
    InputFeed::LiftFinger(0);
    Step(2);

    // A finger that rests first lets go of something that rests.
    moved = {};
    Drag({{200, 700}, {230, 700}, {330, 700}}, 15);
    const float resting = moved.x;
    Step(30);
    EXPECT_NEAR(moved.x, resting, 1e-3f);
}

TEST_F(Gliding, TurnsAroundTheCentre) {
    const RadialDragMomentumController controller(move, area);
    // Over the negative x axis, where the angle jumps.
    Drag({{100, 760}, {100, 730}, {100, 700}, {100, 660}});
    // Around the centre at 400, 700 the finger turns by about 0.33 radians. If the jump of the
    // angle weren't evened out, nearly 6.28 would be added and break the upper bound.
    EXPECT_LT(std::abs(moved.x), 1);
    EXPECT_GT(std::abs(moved.x), 0.1f);
    EXPECT_EQ(moved.y, 0);
}

TEST_F(Gliding, LosesWhatItHadWhenItTurns) {
    MomentumCalculator momentum(100, 0);
    momentum.AddMomentum(400);
    EXPECT_FLOAT_EQ(momentum.Duration(), 2);
    momentum.AddMomentum(-30);
    // Momentum the other way replaces the old instead of being added, which would leave 370.
    EXPECT_FLOAT_EQ(momentum.CurrentMomentum(), -30);
    Step(1, 0.1);
    momentum.DampMomentum();
    // At 100 a second, 0.1 s takes 10 off. The 0.3 s that follow would take 30 from the remaining
    // 20, but it stops at zero and doesn't change sign.
    EXPECT_FLOAT_EQ(momentum.CurrentMomentum(), -20);
    Step(1, 0.3);
    momentum.DampMomentum();
    EXPECT_FLOAT_EQ(momentum.CurrentMomentum(), 0);
}

} // namespace
