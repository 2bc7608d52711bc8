// Painted lines. Far away they would be thinner than a pixel and break into dashes: there they stay two pixels wide
// and get fainter instead. Normals point sideways out of the line; up in the middle of a spot.
queue 2910
blend alpha
depth test
texture _MainTex

[vertex]
#include "Object.glsl"
out highp vec2 uv;
out float away;
out float strength;

const float LineWidth = 0.1875;

void main() {
    vec3 place = WorldPlace();
    vec3 ray = place - eye.xyz;
    away = length(ray);
    float seenAcross = abs(dot(ray, normal)) / away;
    float needed = 2.0 * eye.w * away * mix(1.0, away / eye.y, seenAcross);
    float width = max(LineWidth, needed);
    strength = LineWidth / width;
    uv = uv1;
    vec3 wider = vec3(normal.x, 0.0, normal.z) * (width - LineWidth) * 0.5;
    gl_Position = viewProjection * vec4(place + wider, 1.0);
}

[fragment]
#include "Haze.glsl"
uniform sampler2D _MainTex;
uniform mat4 _LinesTone;
in highp vec2 uv;
in float away;
in float strength;
out vec4 color;

void main() {
    vec4 texel = texture(_MainTex, uv);
    color = vec4(Hazy(Toned(_LinesTone, texel.rgb), away), texel.a * strength);
}
