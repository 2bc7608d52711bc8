// Vertices of everything that stands still: its light is in its pictures.
#include "Object.glsl"
uniform vec4 _MainTexPlacement;

out highp vec2 uv;
out highp vec2 detailUv;
out highp vec3 place;
out float away;

void main() {
    uv = uv1 * _MainTexPlacement.xy + _MainTexPlacement.zw;
    detailUv = uv2;
    place = WorldPlace();
    away = distance(place, eye.xyz);
    gl_Position = viewProjection * vec4(place, 1.0);
}
