// Vertices of everything that moves.
#include "Object.glsl"
out highp vec2 uv;
out vec3 worldNormal;
out highp vec3 place;

void main() {
    uv = uv1;
    worldNormal = WorldNormal();
    place = WorldPlace();
    gl_Position = viewProjection * vec4(place, 1.0);
}
