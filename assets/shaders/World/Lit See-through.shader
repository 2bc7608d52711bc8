// Skin and hair that may fade. The colour's alpha tells how far.
queue 2955
blend alpha
depth write
keyword RECEIVES_SHADOWS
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
    vec3 surfaceNormal = normalize(worldNormal);
    vec3 toEye = normalize(eye.xyz - place);
    color = Glassy(Lit(surface, surfaceNormal, toEye, KeyShare(place, surfaceNormal)), _Color.a, surfaceNormal, toEye);
}
