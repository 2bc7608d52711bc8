#pragma once

#include "platform/base/Callback.h"

#include <string>

namespace Kavrin::Util::Easing {

// Turns the progress of an animation, from 0 to 1, into how far it has come. May go beyond, or come back to 0.
using EaseFunction = Callback<float(float)>;

// An easing function that EasingFunctions::Get finds by its name.
class EasingFunction {
public:
    EasingFunction(std::string name, EaseFunction function);

    operator const EaseFunction&() const { return function; }

private:
    EaseFunction function;
};

// Three related ones. Out and InOut can be made of In alone.
struct EaseInOutFunction {
    EaseFunction EaseIn;    // Starts slowly.
    EaseFunction EaseOut;   // Ends slowly.
    EaseFunction EaseInOut; // Both.

    // These can be found by name afterwards: the id followed by "EaseIn", "EaseOut" and "EaseInOut".
    EaseInOutFunction(const std::string& id, EaseFunction easeIn, EaseFunction easeOut, EaseFunction easeInOut);
    EaseInOutFunction(const std::string& id, const EaseFunction& easeIn);

    // Without a name. For constants: takes a captureless lambda and needs no start-up code.
    template <class Functor>
    requires std::is_empty_v<Functor>
    constexpr explicit EaseInOutFunction(Functor)
        : EaseIn(Functor{}), EaseOut([](float p) { return DeriveOut(Functor{}, p); }),
          EaseInOut([](float p) { return DeriveInOut(Functor{}, p); }) {}

private:
    template <class F>
    static float DeriveOut(const F& easeIn, float p) {
        return 1 - easeIn(1 - p);
    }
    template <class F>
    static float DeriveInOut(const F& easeIn, float p) {
        return p < 0.5f ? 0.5f * easeIn(2 * p) : 1 - 0.5f * easeIn(2 - 2 * p);
    }
};

} // namespace Kavrin::Util::Easing
