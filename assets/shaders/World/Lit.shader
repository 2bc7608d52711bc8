// Skin, hair, gloves, balls: a picture in the light of the evening.
tag RenderType Opaque
keyword RECEIVES_SHADOWS
texture _MainTex
value _Color 1 1 1 1
value _Gloss 0

[vertex]
#include "Lit.glsl"

[fragment]
#include "View.glsl"
#include "Light.glsl"
uniform sampler2D _MainTex;
uniform vec4 _Color;
uniform float _Gloss;
in highp vec2 uv;
in vec3 worldNormal;
in highp vec3 place;
out vec4 color;

void main() {
    vec3 surfaceNormal = normalize(worldNormal);
    vec3 toEye = normalize(eye.xyz - place);
    vec3 surface = Lit(texture(_MainTex, uv).rgb * _Color.rgb, surfaceNormal, toEye, KeyShare(place, surfaceNormal));
    float gloss = pow(max(dot(surfaceNormal, normalize(ToKey + toEye)), 0.0), 40.0);
    color = vec4(surface + _Gloss * gloss * KeyColor, 1.0);
}
