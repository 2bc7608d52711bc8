#include "platform/base/Json.h"
#include "platform/math/AnimationCurve.h"
#include "platform/math/Color.h"
#include "platform/math/Rect.h"
#include "platform/math/Vector3.h"

#include <gtest/gtest.h>

namespace {

struct Flare {
    Vector3 place;
    Color color;
    Color32 tint;
    Rect area;
    AnimationCurve brightness;

    REFLECT(Flare, place, color, tint, area, brightness);
};

TEST(StoredTypes, ComeBackFromJson) {
    Flare flare{{1, 2, 3}, {0.5f, 0, 1, 0.25f}, {1, 2, 3, 4}, {5, 6, 7, 8}, AnimationCurve::EaseInOut(0, 0, 2, 1)};
    flare.brightness.SetPostWrapMode(WrapMode::PingPong);

    const Flare read = ReadJson<Flare>(WriteRecordJson(flare));
    EXPECT_EQ(read.place, flare.place);
    EXPECT_EQ(read.color, flare.color);
    EXPECT_EQ(read.tint, flare.tint);
    EXPECT_EQ(read.area, flare.area);
    EXPECT_FLOAT_EQ(read.brightness.Evaluate(2.5f), flare.brightness.Evaluate(1.5f));
    EXPECT_EQ(ReadJson<Flare>(R"({"place":{"y":4}})").place, (Vector3{0, 4, 0}));

    const auto straight = ReadJson<AnimationCurve>(R"({"points":[{"x":2,"y":10},{"x":1,"y":4},{"x":4,"y":0}]})");
    EXPECT_FLOAT_EQ(straight.Evaluate(1.25f), 5.5f);
    EXPECT_FLOAT_EQ(straight.Evaluate(3.5f), 2.5f);
}

} // namespace
