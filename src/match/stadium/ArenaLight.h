#pragma once

#include "platform/base/Reflect.h"
#include "platform/math/Color.h"
#include "platform/math/Matrix4x4.h"
#include "platform/scene/Component.h"

// What becomes of painted colours: all between black and white comes to lie between these two.
struct Tone {
    Color black = Color::Black;
    Color white = Color::White; // also brighter than white
    float fullness = 1;         // of the colours; 0 leaves greys

    Matrix4x4 ToMatrix() const;

    REFLECT(Tone, black, white, fullness);
};

// The light of an arena, as long as its object is active. The stadium is painted in the light of an evening, and that is
// what everybody sees without one; what isn't written here stays so.
class ArenaLight final : public Component {
    REFLECTED(ArenaLight);

protected:
    void HandleEnable() override;
    void HandleDisable() override;

private:
    static constexpr Vector3 Evening{35.26f, 45, 0};

    Tone sky;
    Tone stands; // with crowd, boards, flags and haze
    Tone grass;
    Tone lines;
    Tone figures; // with the ball
    Color fans = Color::Red; // in place of the red of scarves, flags and boards
    Vector3 sun = Evening; // the way of the main light, in degrees
    float shadows = 1;
    float haze = 1;
    float lamps = 1; // the glow round them
};

// The lights of all arenas, in their order, each a child.
class Arenas final : public Component {
    REFLECTED(Arenas);

public:
    // Matches outside the arenas are played in the evening.
    void Enter(int arena);
};
