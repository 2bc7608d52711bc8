// Lamps and haze in the stadium, seen from both sides.
queue 2950
blend alpha
depth test
cull none
texture _MainTex
value _Haze 1

[vertex]
#include "Scenery.glsl"

[fragment]
#include "Haze.glsl"
uniform sampler2D _MainTex;
uniform float _Haze;    // 0 for lights
in highp vec2 uv;
in float away;
out vec4 color;

void main() {
    vec4 texel = texture(_MainTex, uv);
    color = vec4(Hazy(Toned(_StandsTone, texel.rgb), away * _Haze), texel.a);
}
