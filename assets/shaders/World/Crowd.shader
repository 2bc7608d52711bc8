// Spectators on cards. The edge of their picture is made one pixel wide, whatever the distance, so that the crowd
// neither thins nor fattens far away. The lower half of the picture shows the same people cheering.
moves
queue 2400
cull none
coverage
texture _MainTex
value _Joy 0

[vertex]
#include "Object.glsl"
uniform float _Joy;     // 0: they sit and sway; 1: they jump
out highp vec2 uv;
out float away;

void main() {
    // Each card has its own beat, and its own mood. Stewards, the last row of the picture's upper half, stay calm.
    highp float time = quality.z;
    highp float own = uv2.x * 6.2832;
    float isCheering = step(fract(uv2.x * 7.0), _Joy) * step(0.562, uv1.y);
    float jump = abs(sin(time * (5.5 + uv2.x) + own)) * 0.22 * _Joy * isCheering;
    highp vec3 place = WorldPlace();
    place.y += jump + 0.015 * sin(time * 2.1 + own * 3.0);
    place.x += 0.03 * sin(time * 1.3 + own);
    uv = vec2(uv1.x, uv1.y - 0.5 * isCheering);
    away = distance(place, eye.xyz);
    gl_Position = viewProjection * vec4(place, 1.0);
}

[fragment]
#include "View.glsl"
#include "Haze.glsl"
uniform sampler2D _MainTex;
in highp vec2 uv;
in float away;
out vec4 color;

void main() {
    // A little out of focus.
    vec4 texel = texture(_MainTex, uv, 0.7);
    float inside = (texel.a - 0.5) / max(fwidth(texel.a), 0.05) + 0.5;
    if (inside <= (quality.x > 1.0 ? 0.0 : 0.5))
        discard;
    color = vec4(Hazy(Dressed(texel.rgb), away), quality.x > 1.0 ? min(inside, 1.0) : 1.0);
}
