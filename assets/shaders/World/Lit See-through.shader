// Skin and hair that may fade. The colour's alpha tells how far.
queue 2955
blend alpha
depth write
texture _MainTex
value _Color 1 1 1 1

[vertex]
#include "Lit.glsl"

[fragment]
#include "View.glsl"
#include "Light.glsl"
uniform sampler2D _MainTex;
uniform vec4 _Color;
in highp vec2 uv;
in vec3 worldNormal;
in highp vec3 place;
out vec4 color;

void main() {
    vec3 surface = texture(_MainTex, uv).rgb * _Color.rgb;
    color = vec4(Lit(surface, normalize(worldNormal), normalize(eye.xyz - place), 1.0), _Color.a);
}
