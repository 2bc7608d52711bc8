// Behind everything else, without haze.
queue 2100
texture _MainTex

[vertex]
#include "Scenery.glsl"

[fragment]
#include "Tone.glsl"
uniform mat4 _SkyTone;
uniform sampler2D _MainTex;
in highp vec2 uv;
out vec4 color;

void main() { color = vec4(Toned(_SkyTone, texture(_MainTex, uv).rgb), 1.0); }
