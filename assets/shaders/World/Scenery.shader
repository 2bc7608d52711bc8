// Stands, boards, goals: their light is in their pictures, and their shadows in that of the grass.
texture _MainTex
// 1: it keeps its colours in each arena.
value _Floodlit 0
// How much darker white is, but no colour: a ball before white letters would be lost.
value _Dimmed 0

[vertex]
#include "Scenery.glsl"

[fragment]
#include "Haze.glsl"
uniform sampler2D _MainTex;
uniform float _Floodlit;
uniform float _Dimmed;
in highp vec2 uv;
in float away;
out vec4 color;

void main() {
    vec3 painted = texture(_MainTex, uv).rgb;
    painted *= 1.0 - _Dimmed * min(painted.r, min(painted.g, painted.b));
    color = vec4(Hazy(mix(Dressed(painted), painted, _Floodlit), away), 1.0);
}
