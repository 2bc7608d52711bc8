// Draws how far things stand from a light, for the shadows that they cast. A camera uses it in place of their own
// shaders.
cull none
tag RenderType Opaque
tag Meshes Plain

[vertex]
#include "Object.glsl"
out highp float depth;

void main() {
    gl_Position = viewProjection * vec4(WorldPlace(), 1.0);
    depth = gl_Position.z / gl_Position.w * 0.5 + 0.5;
}

[fragment]
in highp float depth;
out highp vec4 color;

void main() {
    highp vec3 parts = fract(min(depth, 0.999999) * vec3(1.0, 255.0, 65025.0));
    color = vec4(parts - parts.yzz * vec3(1.0 / 255.0, 1.0 / 255.0, 0.0), 1.0);
}
