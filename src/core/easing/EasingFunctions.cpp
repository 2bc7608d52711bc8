/*
 * Computes the shapes of animations and keeps one list in which they are found by name. The shapes
 * are constants without start-up code, so Mappings() can copy them into the list on its first
 * call, even if that call comes from the start-up of another file. Named EasingFunction and
 * EaseInOutFunction objects join the list through AddMapping when they are constructed. The shapes
 * defined from EaseInSine on are constants only: the first filling does not list them.
 */
#include "core/easing/EasingFunctions.h"

#include "platform/base/Exception.h"
#include "platform/math/Scalar.h"

namespace Kavrin::Util::Easing {

namespace {

constexpr float PIhalf = EasingFunctions::PIhalf;
constexpr float PI2 = EasingFunctions::PI2;

constexpr auto Square = [](float p) { return p * p; };
constexpr auto Cube = [](float p) { return p * p * p; };
constexpr auto FourthPower = [](float p) { return p * p * p * p; };
// Halfway this gives 1 - sin(45 degrees) = 0.293, so more than two thirds of the way is left for
// the second half.
constexpr auto SlowSine = [](float p) { return 1 - std::sin((1 - p) * PIhalf); };

// A swing that grows eightfold in powers of two towards the end: at 0.5 it is -1/16, at 1 it is 1.
// The ends return early because the formula gives 1/256 instead of 0 at the start.
float Elastic(float p) {
    constexpr float Frequency = 30;
    constexpr float Phase = 7.5f;
    if (Approximately(p, 0) || Approximately(p, 1))
        return p;
    const float d = p - 1;
    return -(std::exp2(8 * d) * std::sin((d * Frequency - Phase) * Pi / 15));
}

// Four parabolas that meet at 1, each later one shallower: the value rises from 0 to 1, then dips
// to 0.75, 0.9375 and 0.984375 before it ends at 1.
float Bounce(float v) {
    // The parabola opens upwards, so `top` is its lowest value, reached at `middle`.
    const auto arc = [v](float middle, float top) { return 7.5625f * (v - middle) * (v - middle) + top; };
    if (v < 0.363636f)
        return arc(0, 0);
    if (v < 0.727272f)
        return arc(0.545454f, 0.75f);
    if (v < 0.90909f)
        return arc(0.818181f, 0.9375f);
    return arc(0.9545454f, 0.984375f);
}

// Writes to the vector it is given, since AddMapping would enter Mappings() again while its static
// is still being made.
void AddFamily(std::vector<EasingFunctions::Mapping>& mapping, const std::string& id, const EaseInOutFunction& family) {
    mapping.push_back({id + "EaseIn", family.EaseIn});
    mapping.push_back({id + "EaseOut", family.EaseOut});
    mapping.push_back({id + "EaseInOut", family.EaseInOut});
}

std::vector<EasingFunctions::Mapping>& Mappings() {
    // Never deleted, so that destructors of other static objects can still look up names.
    static auto& mapping = *[] {
        auto* result = new std::vector<EasingFunctions::Mapping>;
        result->push_back({"Linear", EasingFunctions::Linear});
        result->push_back({"LinearInOut", EasingFunctions::LinearInOut});
        AddFamily(*result, "Sine", EasingFunctions::Sine);
        AddFamily(*result, "Quadratic", EasingFunctions::Quadratic);
        AddFamily(*result, "Cubic", EasingFunctions::Cubic);
        // Stored curves name these with the blank.
        AddFamily(*result, "Quartic ", EasingFunctions::Quartic);
        result->push_back({"Linear010", EasingFunctions::Liner010});
        return result;
    }();
    return mapping;
}

// The pointer is good only until the list grows. Names must match exactly: "Quartic EaseIn" needs
// its blank.
const EasingFunctions::Mapping* Find(std::string_view name) {
    const auto& mapping = Mappings();
    const auto found =
        std::find_if(mapping.begin(), mapping.end(), [&](const auto& entry) { return entry.name == name; });
    return found == mapping.end() ? nullptr : &*found;
}

} // namespace

// All of them are there before any code runs.

constinit const EaseFunction EasingFunctions::Linear = [](float p) { return p; };
constinit const EaseFunction EasingFunctions::LinearInOut = [](float p) { return p < 0.5f ? p : 1 - p; };
constinit const EaseInOutFunction EasingFunctions::Sine = EaseInOutFunction(SlowSine);
constinit const EaseInOutFunction EasingFunctions::Quadratic = EaseInOutFunction(Square);
constinit const EaseInOutFunction EasingFunctions::Cubic = EaseInOutFunction(Cube);
constinit const EaseInOutFunction EasingFunctions::Quartic = EaseInOutFunction(FourthPower);
constinit const EaseFunction EasingFunctions::Liner010 = [](float p) { return p < 0.5f ? 2 * p : 2 - 2 * p; };

constinit const EaseFunction EasingFunctions::EaseInSine = SlowSine;
constinit const EaseFunction EasingFunctions::EaseOutSine = [](float p) { return std::sin(p * PIhalf); };
// Not the curve of Sine.EaseInOut, which is the one listed as "SineEaseInOut": at 0.25 this gives
// about 0.091, that one about 0.146.
constinit const EaseFunction EasingFunctions::EaseInOutSine = [](float p) { return p - std::sin(p * PI2) / PI2; };
constinit const EaseFunction EasingFunctions::EaseOutQuadratic = [](float p) { return 1 - Square(p - 1); };
constinit const EaseFunction EasingFunctions::BallisticCurve = [](float p) { return 1 - Square(2 * p - 1); };
// p - 1 is not positive up to the end, and a cube keeps the sign, so it is added where the even
// powers are subtracted.
constinit const EaseFunction EasingFunctions::EaseOutCubic = [](float p) { return Cube(p - 1) + 1; };
constinit const EaseFunction EasingFunctions::EaseOutQuartic = [](float p) { return 1 - FourthPower(p - 1); };
constinit const EaseFunction EasingFunctions::EaseInQuartic = FourthPower;

constinit const EaseFunction EasingFunctions::EaseInElastic = [](float p) { return Elastic(p); };
// Mirrored in time and value, so it overshoots: 1 + 1/16 at 0.5.
constinit const EaseFunction EasingFunctions::EaseOutElastic = [](float p) { return 1 - Elastic(1 - p); };
// The rebounds come at the end here, and at the start in BounceOutFunction.
constinit const EaseFunction EasingFunctions::BounceInFunction = [](float p) { return Bounce(p); };
constinit const EaseFunction EasingFunctions::BounceOutFunction = [](float p) { return 1 - Bounce(1 - p); };

// Peaks at 2 when p is 0.4, is back at 0 at 0.8, and ends at 1 on the way up again.
constinit const EaseFunction EasingFunctions::NoNoFunction = [](float p) {
    float q = 2.5f * p;
    if (q > 2)
        q -= 2;
    return q > 1 ? 2 * (2 - q) : 2 * q;
};
// A full swing takes p from 0 to 4: 1 at 1, -1 at 3, 0 at 4. Between 0 and 1 it equals Linear.
constinit const EaseFunction EasingFunctions::RotateNoNoFunction = [](float p) {
    return p < 1 ? p : p < 3 ? 2 - p : p - 4;
};

// Beyond 1 from about p = 0.37 until the end; at 0.5 it is about 1.088.
constinit const EaseFunction EasingFunctions::EaseOutBack = [](float p) {
    return Square(p - 1) * (2.70158f * p - 1) + 1;
};
constinit const EaseFunction EasingFunctions::EaseInBack = [](float p) {
    return Square(p) * (2.70158f * p - 1.70158f);
};
// The same as 0.5 + 4 * (p - 0.5)^3, so it stands still for a moment halfway.
constinit const EaseFunction EasingFunctions::EaseOutIn = [](float p) { return ((4 * p - 6) * p + 3) * p; };
constinit const EaseFunction EasingFunctions::EaseOutExpo = [](float p) {
    // Without the case for 1, the end would stay at 1 - 1/1024.
    return Approximately(p, 0) || Approximately(p, 1) ? p : 1 - std::exp2(-10 * p);
};

EaseFunction EasingFunctions::Get(std::string_view name) {
    const Mapping* found = Find(name);
    return found ? found->function : EaseFunction();
}

// Checks before it adds, which keeps names unique. A throw from here during the start-up of a
// namespace-scope constant ends the program.
void EasingFunctions::AddMapping(std::string name, EaseFunction function) {
    if (Find(name))
        throw ArgumentException("An item with the same key has already been added.", name);
    Mappings().push_back({std::move(name), std::move(function)});
}

const std::vector<EasingFunctions::Mapping>& EasingFunctions::All() { return Mappings(); }

EasingFunction::EasingFunction(std::string name, EaseFunction function) : function(std::move(function)) {
    // The parameter of the same name has been moved from, hence this->function.
    EasingFunctions::AddMapping(std::move(name), this->function);
}

EaseInOutFunction::EaseInOutFunction(const std::string& id, EaseFunction easeIn, EaseFunction easeOut,
                                     EaseFunction easeInOut)
    : EaseIn(std::move(easeIn)), EaseOut(std::move(easeOut)), EaseInOut(std::move(easeInOut)) {
    EasingFunctions::AddMapping(id + "EaseIn", EaseIn);
    EasingFunctions::AddMapping(id + "EaseOut", EaseOut);
    EasingFunctions::AddMapping(id + "EaseInOut", EaseInOut);
}

EaseInOutFunction::EaseInOutFunction(const std::string& id, const EaseFunction& easeIn)
    : EaseInOutFunction(id, easeIn, Bind([easeIn](float p) { return DeriveOut(easeIn, p); }),
                        Bind([easeIn](float p) { return DeriveInOut(easeIn, p); })) {}

} // namespace Kavrin::Util::Easing
