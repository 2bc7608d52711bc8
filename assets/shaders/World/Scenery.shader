// Stands, boards, goals: their light is in their pictures, and their shadows in that of the grass.
texture _MainTex

[vertex]
#include "Scenery.glsl"

[fragment]
#include "Haze.glsl"
uniform sampler2D _MainTex;
in highp vec2 uv;
in float away;
out vec4 color;

void main() { color = vec4(Hazy(texture(_MainTex, uv).rgb, away), 1.0); }
