// What a ball leaves behind in the air.
queue 3000
blend alpha
depth test
cull none
texture _MainTex
texture _TrailTex
value _Alpha 1
value _Head 0

[vertex]
#include "Effects/Vertex.glsl"

[fragment]
uniform sampler2D _TrailTex;
uniform float _Alpha;
uniform highp float _Head;      // the second coordinate at the ball
in highp vec2 uv;
in vec4 tint;
out vec4 color;

void main() {
    color = texture(_TrailTex, uv);
    float side = uv.x * 2.0 - 1.0;
    float age = clamp((_Head - uv.y) * 0.2, 0.0, 1.0);
    color.a *= _Alpha * (1.0 - side * side) * (1.0 - age);
}
