// A round light that covers what changes behind it.
queue 3000
blend add
depth off
cull none
value _Color 1 1 1 1
value _Alpha 1

[vertex]
#include "Object.glsl"
out highp vec2 uv;

void main() {
    uv = uv1;
    gl_Position = viewProjection * vec4(WorldPlace(), 1.0);
}

[fragment]
uniform vec4 _Color;
uniform float _Alpha;
in highp vec2 uv;
out vec4 color;

void main() {
    float glow = pow(clamp(1.0 - length(uv - 0.5) * 2.0, 0.0, 1.0), 1.6);
    color = vec4(_Color.rgb, glow * _Alpha * _Color.a);
}
