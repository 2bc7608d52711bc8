// Soft round shadows on the ground. The first coordinates go from -1 to 1 across each; the second hold its strength.
queue 2920
blend alpha
depth test
cull none
value _Alpha 1

[vertex]
#include "Object.glsl"
out vec2 side;
out float strength;

void main() {
    side = uv1;
    strength = uv2.x;
    gl_Position = viewProjection * vec4(WorldPlace(), 1.0);
}

[fragment]
uniform float _Alpha;
in vec2 side;
in float strength;
out vec4 color;

void main() {
    float soft = max(1.0 - dot(side, side), 0.0);
    color = vec4(0.02, 0.05, 0.06, soft * soft * strength * _Alpha);
}
