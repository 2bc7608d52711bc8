// Draws nothing, and leaves its number where it would: materials with the same number are seen only there.
queue 3000
depth off
cull none
invisible
stencil write
value HARDWARE_StencilRef 25
value _Alpha 1

[vertex]
#include "View.glsl"
uniform highp mat4 world;
layout(location = 0) in highp vec3 position;

void main() { gl_Position = viewProjection * (world * vec4(position, 1.0)); }

[fragment]
out vec4 color;

void main() { color = vec4(1.0); }
