// Vertices of pictures that hang in the world without any light on them.
#include "Object.glsl"
uniform highp vec4 _MainTexPlacement;
out highp vec2 uv;
out vec4 tint;

void main() {
    uv = uv1 * _MainTexPlacement.xy + _MainTexPlacement.zw;
    tint = vertexColor;
    gl_Position = viewProjection * vec4(WorldPlace(), 1.0);
}
