// Blades that stand up from the pitch where the camera is near it. The patch of cards follows the eye, but each card
// keeps its place until it comes up again at the other end.
moves
queue 2060
cull none
depth test
coverage
places-itself
keyword RECEIVES_SHADOWS
texture _MainTex
texture _PitchTex

[vertex]
#include "Object.glsl"
#include "Turf.glsl"
uniform sampler2D _PitchTex;
out highp vec2 uv;
out vec3 turf;

const highp float Patch = 5.0;
const float Height = 0.04;
const float Width = 0.40;

void main() {
    vec2 ahead = normalize(vec2(viewProjection[0].w, viewProjection[2].w));
    highp vec2 middle = eye.xz + ahead * 4.6;
    highp vec2 root = position.xz + Patch * floor((middle - position.xz) / Patch + 0.5);
    // They grow at the edge of the patch, and there is none beside the pitch.
    float size = 1.0 - smoothstep(1.5, 2.4, distance(root, middle));
    size *= 1.0 - smoothstep(3.0, 4.0, eye.y);

    int corner = gl_VertexID & 3;
    float side = corner < 2 ? -0.5 : 0.5;
    float up = corner == 1 || corner == 2 ? 1.0 : 0.0;
    // Each turned a little.
    vec2 across = (vec2(ahead.y, -ahead.x) + ahead * sin(position.x * 40.0) * 0.5) * side * Width;
    across.x += up * 0.008 * sin(quality.z * 2.3 + root.x * 4.0 + root.y * 3.0);
    highp vec3 place = vec3(root.x + across.x, up * Height * size, root.y + across.y);
    uv = uv1;
    highp vec2 onPitch = (root + vec2(44.0, 52.5)) / vec2(88.0, 63.0);
    turf = Turf(textureLod(_PitchTex, onPitch, 0.0).rgb, place, distance(place, eye.xyz));
    gl_Position = viewProjection * vec4(place, size > 0.0 ? 1.0 : 0.0);
}

[fragment]
#include "View.glsl"
uniform sampler2D _MainTex;
in highp vec2 uv;
in vec3 turf;
out vec4 color;

void main() {
    vec4 blades = texture(_MainTex, uv);
    if (blades.a < (quality.x > 1.0 ? 0.1 : 0.5))
        discard;
    color = vec4(turf * blades.rgb * 2.0, quality.x > 1.0 ? blades.a : 1.0);
}
