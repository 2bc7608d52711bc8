// A footballer's clothes in the colours of his team. The mask tells trunk from limbs, shirt from shorts, and where the
// second colour goes.
tag RenderType Opaque
keyword RECEIVES_SHADOWS
texture _MainTex
texture _MaskTex
value _ShirtColor1 1 1 1 1
value _ShirtColor2 1 1 1 1
value _ShortsColor1 1 1 1 1
value _ShortsColor2 1 1 1 1
value _SocksColor 1 1 1 1

[vertex]
#include "Lit.glsl"

[fragment]
#include "View.glsl"
#include "Light.glsl"
#include "Cloth.glsl"
in vec3 worldNormal;
in highp vec3 place;
out vec4 color;

void main() {
    color = vec4(Lit(Cloth(), normalize(worldNormal), normalize(eye.xyz - place), KeyShare(place, worldNormal)), 1.0);
}
