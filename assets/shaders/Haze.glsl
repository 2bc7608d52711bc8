// The air between the eye and what stands far away, and the light on all that stands still.
#include "Tone.glsl"
uniform mat4 _StandsTone;
uniform mat4 _Fans;         // what red turns into: the colours of those who have come

const vec3 HazeColor = vec3(0.62, 0.56, 0.66);
const float HazePerMetre = 0.0022;

vec3 Hazy(vec3 color, float away) {
    return mix(Toned(_StandsTone, HazeColor), color, exp(-away * HazePerMetre * _Strengths[0].x));
}

// Skin is more yellow than red.
vec3 Dressed(vec3 color) {
    float red = clamp(color.r - color.g - 2.0 * max(color.g - color.b, 0.0), 0.0, 1.0);
    return Toned(_StandsTone, color + red * (_Fans[0].rgb - vec3(1.0, 0.0, 0.0)));
}
