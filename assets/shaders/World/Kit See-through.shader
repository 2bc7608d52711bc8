// The clothes of someone whom balls fly through.
queue 2955
blend alpha
depth write
keyword RECEIVES_SHADOWS
texture _MainTex
texture _MaskTex
texture _NumberTex
value _ShirtColor1 1 1 1 1
value _ShirtColor2 1 1 1 1
value _ShortsColor1 1 1 1 1
value _ShortsColor2 1 1 1 1
value _SocksColor 1 1 1 1
value _BootsColor 1 1 1 1
value _Number 0
value _NumberColor 0.05 0.07 0.2 1
value _NumberEdgeColor 1 1 1 1
value _Alpha 0.3

[vertex]
#include "Dressed.glsl"

[fragment]
uniform float _Alpha;
#include "View.glsl"
#include "Light.glsl"
#include "Cloth.glsl"
in vec3 worldNormal;
in highp vec3 place;
out vec4 color;

void main() {
    vec3 surfaceNormal = normalize(worldNormal);
    vec3 toEye = normalize(eye.xyz - place);
    color = Glassy(Lit(Cloth(), surfaceNormal, toEye, KeyShare(place, surfaceNormal)), _Alpha, surfaceNormal, toEye);
}
