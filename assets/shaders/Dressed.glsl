// Vertices of a footballer whose shirt has a number.
#include "Object.glsl"
out highp vec2 uv;
out highp vec2 numberPlace;
out vec3 worldNormal;
out highp vec3 place;

void main() {
    uv = uv1;
    numberPlace = uv2;
    worldNormal = WorldNormal();
    place = WorldPlace();
    gl_Position = viewProjection * vec4(place, 1.0);
}
