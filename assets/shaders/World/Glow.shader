// Light round the floodlights: squares that always face the screen. All corners of a square lie in its middle. It is
// drawn half way to the eye, so that no roof cuts it.
queue 2970
blend alpha
depth test
cull none
places-itself
texture _MainTex
value _Radius 12

[vertex]
#include "Object.glsl"
uniform float _Radius;
out highp vec2 uv;

void main() {
    vec2 corner = vec2(sign(uv1.x - 0.25), sign(uv1.y - 0.5));
    uv = uv1;
    gl_Position = viewProjection * vec4(mix(eye.xyz, WorldPlace(), 0.5), 1.0);
    gl_Position.xy += corner * screen.xy * _Radius * 0.5;
}

[fragment]
#include "Tone.glsl"
uniform sampler2D _MainTex;
in highp vec2 uv;
out vec4 color;

void main() { color = texture(_MainTex, uv) * vec4(1.0, 1.0, 1.0, _Strengths[2].z); }
