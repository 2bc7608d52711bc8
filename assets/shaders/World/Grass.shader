// The pitch: stripes and painted light, times a small picture of blades. Players cast shadows on it.
queue 2050
keyword RECEIVES_SHADOWS
texture _MainTex
texture _DetailTex

[vertex]
#include "Scenery.glsl"

[fragment]
#include "View.glsl"
#include "Haze.glsl"
#include "Turf.glsl"
uniform sampler2D _MainTex;
uniform sampler2D _DetailTex;   // 0.5 in the middle
in highp vec2 uv;
in highp vec2 detailUv;
in highp vec3 place;
in float away;
out vec4 color;

void main() {
    vec3 grass = Turf(texture(_MainTex, uv, quality.y).rgb, place, away);
    // Blades; and a larger, blurred copy of them for clumps, which also hides that they repeat.
    grass *= texture(_DetailTex, detailUv, quality.y).rgb * 2.0;
    float clumps = textureLod(_DetailTex, mat2(0.13, 0.09, -0.09, 0.13) * detailUv, 3.0 + away * 0.1).g;
    grass *= 1.0 + (clumps - 0.5) * vec3(1.5, 1.0, 0.5);
    color = vec4(Hazy(grass, away), 1.0);
}
