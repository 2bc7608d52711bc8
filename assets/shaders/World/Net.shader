// The goal's net: one cell for each unit of the texture coordinates, with threads along its edges. Far away they would
// be thinner than a pixel and flicker: there they stay one wide and get fainter instead.
queue 2950
blend alpha
depth test
cull none

[vertex]
#include "Object.glsl"
out highp vec2 uv;
out float depth;

void main() {
    uv = uv1;
    highp vec3 place = WorldPlace();
    depth = place.z;
    gl_Position = viewProjection * vec4(place, 1.0);
}

[fragment]
in highp vec2 uv;
in float depth;
out vec4 color;

const float Thread = 0.022;     // half its thickness, in cells

void main() {
    vec2 toThread = 0.5 - abs(fract(uv) - 0.5);
    vec2 pixel = fwidth(uv);
    vec2 thread = clamp(pixel * 0.6, Thread, 0.5);
    vec2 cover = clamp((thread - toThread) / pixel + 0.5, 0.0, 1.0) * Thread / thread;
    // The floodlights stand before the goal.
    vec3 light = mix(vec3(1.0, 0.99, 0.95), vec3(0.66, 0.72, 0.82), clamp(depth * 0.5, 0.0, 1.0));
    color = vec4(light, 1.0 - (1.0 - cover.x) * (1.0 - cover.y));
}
