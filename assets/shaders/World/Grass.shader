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
#ifdef RECEIVES_SHADOWS
#include "Shadow.glsl"
#endif
uniform sampler2D _MainTex;
uniform sampler2D _DetailTex;   // 0.5 in the middle
in highp vec2 uv;
in highp vec2 detailUv;
in highp vec3 place;
in float away;
out vec4 color;

void main() {
    vec3 grass = texture(_MainTex, uv, quality.y).rgb * texture(_DetailTex, detailUv, quality.y).rgb * 2.0;
#ifdef RECEIVES_SHADOWS
    grass *= mix(vec3(0.50, 0.58, 0.66), vec3(1.0), Lightness(place));
#endif
    color = vec4(Hazy(grass, away), 1.0);
}
