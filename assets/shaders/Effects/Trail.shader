// What a ball leaves behind in the air.
queue 3000
blend alpha
depth test
cull none
texture _MainTex
texture _TrailTex
value _Alpha 1

[vertex]
#include "Effects/Vertex.glsl"

[fragment]
uniform sampler2D _TrailTex;
uniform float _Alpha;
in highp vec2 uv;
in vec4 tint;
out vec4 color;

void main() {
    color = texture(_TrailTex, uv);
    color.a *= _Alpha;
}
