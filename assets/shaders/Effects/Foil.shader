// A pack's foil and its cards: a picture with a gloss that wanders as it turns. It lies among the interface, which has its own
// order, so nothing hides it by its depth.
queue 3000
blend alpha
depth off
texture _MainTex
value _Alpha 1
value _Gloss 0.55
value _Corner 0

[vertex]
#include "Object.glsl"
out highp vec2 uv;
out vec3 facing;

void main() {
    uv = uv1;
    facing = WorldNormal();
    gl_Position = viewProjection * vec4(WorldPlace(), 1.0);
}

[fragment]
uniform sampler2D _MainTex;
uniform float _Alpha;
uniform float _Gloss;
uniform float _Corner; // of a card whose picture fills it: its radius, as a share of the width
in highp vec2 uv;
in vec3 facing;
out vec4 color;

void main() {
    vec3 n = normalize(facing);
    color = texture(_MainTex, uv);
    float turned = clamp(-n.z, 0.0, 1.0);
    float shine = pow(clamp(dot(n, normalize(vec3(-0.42, 0.5, -0.78))), 0.0, 1.0), 26.0);
    color.rgb = color.rgb * mix(1.0, 0.5 + 0.55 * turned, step(0.01, _Gloss)) + shine * _Gloss;
    if (_Corner > 0.0) {
        vec2 size = vec2(1.0, 1.0 / 0.67);
        vec2 off = abs(uv * size - size * 0.5) - size * 0.5 + _Corner;
        float outside = length(max(off, 0.0)) - _Corner;
        color.a = 1.0 - smoothstep(-0.006, 0.0, outside);
    }
    color.a *= _Alpha;
}
