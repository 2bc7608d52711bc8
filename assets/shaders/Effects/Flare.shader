// Light in the lens.
queue 3000
blend add
depth test
cull none
texture _MainTex
value _TintColor 0.5 0.5 0.5 0.5

[vertex]
#include "Effects/Vertex.glsl"

[fragment]
uniform sampler2D _MainTex;
uniform vec4 _TintColor;
in highp vec2 uv;
in vec4 tint;
out vec4 color;

void main() { color = min(texture(_MainTex, uv) * _TintColor * 2.0, 1.0); }
