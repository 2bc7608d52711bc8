// Spectators on cards. The edge of their picture is made one pixel wide, whatever the distance, so that the crowd
// neither thins nor fattens far away.
queue 2400
cull none
coverage
texture _MainTex

[vertex]
#include "Scenery.glsl"

[fragment]
#include "View.glsl"
#include "Haze.glsl"
uniform sampler2D _MainTex;
in highp vec2 uv;
in float away;
out vec4 color;

void main() {
    vec4 texel = texture(_MainTex, uv);
    float inside = (texel.a - 0.5) / max(fwidth(texel.a), 0.05) + 0.5;
    if (inside <= (quality.x > 1.0 ? 0.0 : 0.5))
        discard;
    color = vec4(Hazy(texel.rgb, away), min(inside, 1.0));
}
