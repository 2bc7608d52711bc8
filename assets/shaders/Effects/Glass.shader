// Targets and bands: clear glass at a low alpha, full at a high one. A tint of (0.5, 0.5, 0.5, 0.33) shows the picture as it is.
queue 3000
blend alpha
depth test
cull none
texture _MainTex
value _TintColor 0.5 0.5 0.5 0.33

[vertex]
#include "Effects/Vertex.glsl"

[fragment]
uniform sampler2D _MainTex;
uniform vec4 _TintColor;
in highp vec2 uv;
in vec4 tint;
out vec4 color;

void main() { color = min(texture(_MainTex, uv) * _TintColor * vec4(2.0, 2.0, 2.0, 3.0), 1.0); }
