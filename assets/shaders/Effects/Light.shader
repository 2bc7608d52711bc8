// The same, but it only makes brighter.
queue 3000
blend add
depth test
cull none
texture _MainTex
value _Color 1 1 1 1
value _Alpha 1

[vertex]
#include "Effects/Vertex.glsl"

[fragment]
uniform sampler2D _MainTex;
uniform vec4 _Color;
uniform float _Alpha;
in highp vec2 uv;
in vec4 tint;
out vec4 color;

void main() {
    color = texture(_MainTex, uv) * tint * _Color;
    color.a *= _Alpha;
}
