/*
 * Checks easing functions at chosen points, the table that finds them by name, and a curve that
 * looks its function up in that table. A family built from one ease-in function derives its other
 * shapes and enters them in the table under its own name. The table is shared by the tests: one
 * compares the whole list of names, so an extra family still registered at that moment would make
 * it fail.
 */
#include "core/easing/EasingFunctions.h"

#include "core/easing/NAnimationCurve.h"
#include "platform/base/Exception.h"

#include <gtest/gtest.h>

namespace Kavrin::Util::Easing {
namespace {

using E = EasingFunctions;

TEST(EasingFunctions, HaveTheirShapes) {
    const struct {
        const char* name;
        const EaseFunction& function;
        // Pairs of progress and expected value. Quadratic.EaseOut at 0.25, for example, gives 1 -
        // 0.75 * 0.75 = 0.4375. Some points lie past 1 to show that progress is not clamped there:
        // Linear at 2 gives 2. Others sit close to an end, where the formula misses the exact
        // value: EaseOutExpo at 0.999 is 1 - 2^-9.99, about 0.99902, yet at 1 it must be exactly
        // 1.
        std::vector<std::pair<float, float>> points;
    } cases[] = {
        {"Linear", E::Linear, {{0.3f, 0.3f}, {2, 2}}},
        {"LinearInOut", E::LinearInOut, {{0, 0}, {0.5f, 0.5f}, {0.75f, 0.25f}, {1, 0}}},
        {"Sine.EaseIn", E::Sine.EaseIn, {{0, 0}, {0.5f, 0.29289f}, {1, 1}}},
        {"Sine.EaseOut", E::Sine.EaseOut, {{0, 0}, {0.5f, 0.70711f}, {1, 1}}},
        {"Quadratic.EaseOut", E::Quadratic.EaseOut, {{0, 0}, {0.25f, 0.4375f}, {1, 1}}},
        {"Quadratic.EaseInOut", E::Quadratic.EaseInOut, {{0.25f, 0.125f}, {0.5f, 0.5f}, {0.75f, 0.875f}}},
        {"Cubic.EaseIn", E::Cubic.EaseIn, {{0.5f, 0.125f}, {1, 1}}},
        {"Quartic.EaseIn", E::Quartic.EaseIn, {{0.5f, 0.0625f}, {1, 1}}},
        {"Liner010", E::Liner010, {{0, 0}, {0.25f, 0.5f}, {0.5f, 1}, {1, 0}}},
        {"EaseInSine", E::EaseInSine, {{0.5f, 0.29289f}}},
        {"EaseOutSine", E::EaseOutSine, {{0.5f, 0.70711f}}},
        {"EaseInOutSine", E::EaseInOutSine, {{0, 0}, {0.25f, 0.09085f}, {0.5f, 0.5f}, {1, 1}}},
        {"EaseOutQuadratic", E::EaseOutQuadratic, {{0, 0}, {0.25f, 0.4375f}, {1, 1}}},
        {"BallisticCurve", E::BallisticCurve, {{0, 0}, {0.5f, 1}, {0.75f, 0.75f}, {1, 0}}},
        {"EaseOutCubic", E::EaseOutCubic, {{0, 0}, {0.5f, 0.875f}, {1, 1}}},
        {"EaseOutQuartic", E::EaseOutQuartic, {{0, 0}, {0.5f, 0.9375f}, {1, 1}}},
        {"EaseInQuartic", E::EaseInQuartic, {{0.5f, 0.0625f}}},
        {"EaseInElastic",
         E::EaseInElastic,
         {{0, 0}, {1e-6f, 0.0039f}, {0.25f, 0}, {0.615f, -0.089f}, {0.75f, 0}, {1, 1}}},
        {"EaseOutElastic", E::EaseOutElastic, {{0, 0}, {0.385f, 1.089f}, {1, 1}}},
        {"BounceInFunction", E::BounceInFunction, {{0, 0}, {0.5f, 0.7656f}, {0.8f, 0.94f}, {1, 1}}},
        {"BounceOutFunction", E::BounceOutFunction, {{0, 0}, {0.5f, 0.2344f}, {1, 1}}},
        {"NoNoFunction", E::NoNoFunction, {{0, 0}, {0.25f, 1.25f}, {0.4f, 2}, {0.8f, 0}, {1, 1}}},
        {"RotateNoNoFunction", E::RotateNoNoFunction, {{0.5f, 0.5f}, {1, 1}, {3, -1}, {4, 0}}},
        {"EaseOutBack", E::EaseOutBack, {{0, 0}, {0.58f, 1.1f}, {1, 1}}},
        {"EaseInBack", E::EaseInBack, {{0, 0}, {0.42f, -0.1f}, {1, 1}}},
        {"EaseOutIn", E::EaseOutIn, {{0, 0}, {0.25f, 0.4375f}, {0.5f, 0.5f}, {1, 1}}},
        {"EaseOutExpo", E::EaseOutExpo, {{0, 0}, {0.1f, 0.5f}, {0.999f, 0.99902f}, {1, 1}}},
    };
    // The wanted values are rounded, some to three decimals, so the comparison allows 0.0005.
    for (const auto& c : cases)
        for (const auto& [progress, wanted] : c.points)
            EXPECT_NEAR(c.function(progress), wanted, 0.0005) << c.name << " at " << progress;
}

TEST(EasingFunctions, AreFoundByNameInAFixedOrder) {
    std::string names;
    for (const auto& mapping : E::All())
        names += mapping.name + ",";
    // Lookup needs the exact text. The quartic names contain a space, so asking for
    // "QuarticEaseIn" yields an empty function, not an error.
    EXPECT_EQ(names,
              "Linear,LinearInOut,SineEaseIn,SineEaseOut,SineEaseInOut,QuadraticEaseIn,QuadraticEaseOut,"
              "QuadraticEaseInOut,CubicEaseIn,CubicEaseOut,CubicEaseInOut,Quartic EaseIn,Quartic EaseOut,"
              "Quartic EaseInOut,Linear010,");
    EXPECT_EQ(E::Get("Quartic EaseIn"), E::Quartic.EaseIn);
    EXPECT_FALSE(E::Get("QuarticEaseIn"));
}

TEST(EasingFunctions, TakeNewFamiliesButNoNameTwice) {
    const EaseInOutFunction fifth("Quintic", Bind([](float p) { return p * p * p * p * p; }));
    // The second half mirrors the ease-in: 1 - 0.5 * (2 * 0.25)^5 = 1 - 0.5 / 32.
    EXPECT_FLOAT_EQ(E::Get("QuinticEaseInOut")(0.75f), 1 - 0.5f / 32);
    // A refused duplicate must leave the first entry in place, which the next line checks.
    EXPECT_THROW(EasingFunction("QuinticEaseOut", E::Linear), ArgumentException);
    EXPECT_EQ(E::Get("QuinticEaseOut"), fifth.EaseOut);
}

TEST(NAnimationCurve, EvaluatesAFunctionByName) {
    NAnimationCurve curve;
    // Without a name the curve is linear.
    EXPECT_EQ(curve.Evaluete(0.3f), 0.3f);
    curve.SetFunctionName("CubicEaseIn");
    EXPECT_EQ(curve.Evaluete(0.5f), 0.125f);
    // The setter accepts an unknown name, and the error appears when the curve is evaluated.
    // Setting a name also has to replace the function used by earlier evaluations.
    curve.SetFunctionName("Nothing");
    EXPECT_THROW(curve.Evaluete(0.5f), NullReferenceException);
}

} // namespace
} // namespace Kavrin::Util::Easing
