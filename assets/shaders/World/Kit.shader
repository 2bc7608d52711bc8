// A footballer's clothes in the colours of his team. The mask tells trunk from limbs, shirt from shorts, and where the
// second colour goes.
tag RenderType Opaque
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
uniform sampler2D _MainTex;
uniform sampler2D _MaskTex;
uniform vec3 _ShirtColor1, _ShirtColor2, _ShortsColor1, _ShortsColor2, _SocksColor;
in highp vec2 uv;
in vec3 worldNormal;
in highp vec3 place;
out vec4 color;

void main() {
    vec3 part = texture(_MaskTex, uv).rgb;
    vec3 trunk = mix(mix(_ShirtColor1, _ShirtColor2, part.r), mix(_ShortsColor1, _ShortsColor2, part.r), part.g);
    vec3 rest = mix(_SocksColor, vec3(1.0), part.g);
    vec3 cloth = texture(_MainTex, uv).rgb * mix(trunk, rest, part.b);
    color = vec4(Lit(cloth, normalize(worldNormal), normalize(eye.xyz - place), 1.0), 1.0);
}
