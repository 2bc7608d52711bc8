// The evening light on everything that moves; it matches the light painted into the stadium.
// Pictures hold screen values: squared they are light, and the root turns the sum back.
#include "Tone.glsl"
uniform mat4 _FiguresTone;
uniform mat4 _SunTurn;
#ifdef RECEIVES_SHADOWS
#include "Shadow.glsl"
#endif

#define ToKey (mat3(_SunTurn) * vec3(-0.577, 0.577, -0.577))     // floodlights above and behind the camera
const vec3 KeyColor = vec3(1.12, 1.04, 0.92);
const vec3 ToFill = vec3(0.70, 0.45, -0.55);        // those on the other side
const vec3 FillColor = vec3(0.22, 0.26, 0.36);
const vec3 SkyColor = vec3(0.22, 0.26, 0.40);       // cool from above
const vec3 GroundColor = vec3(0.11, 0.17, 0.08);    // green from the grass
const vec3 RimColor = vec3(1.00, 0.80, 0.62);       // floodlights and sunset behind the goal

// What reaches a place of the main light. The others brighten its shadows.
float KeyShare(highp vec3 place, vec3 normal) {
#ifdef RECEIVES_SHADOWS
    return mix(0.25, 1.0, Lightness(place + normal * 0.03));
#else
    return 1.0;
#endif
}

// Someone whom balls fly through: glass with a bright rim.
vec4 Glassy(vec3 color, float alpha, vec3 normal, vec3 toEye) {
    float edge = 1.0 - abs(dot(normal, toEye));
    float shine = mix(0.3, 1.0, edge * edge) * step(alpha, 0.99);
    return vec4(mix(color, vec3(0.66, 0.90, 1.0), shine), max(alpha, shine));
}

vec3 Lit(vec3 surface, vec3 normal, vec3 toEye, float keyShare) {
    // Light creeps round the edges of skin and cloth, red farthest.
    const vec3 Creep = vec3(0.36, 0.24, 0.20);
    vec3 key = clamp((dot(normal, ToKey) + Creep) / (1.0 + Creep), 0.0, 1.0) * keyShare;
    vec3 light = KeyColor * key + FillColor * max(dot(normal, ToFill), 0.0) +
                 mix(GroundColor, SkyColor, normal.y * 0.5 + 0.5);
    float edge = 1.0 - max(dot(normal, toEye), 0.0);
    float rim = edge * edge * edge * clamp(normal.z + normal.y * 0.5 + 0.5, 0.0, 1.4);
    return Toned(_FiguresTone, sqrt(surface * surface * light + RimColor * rim * (surface + 0.15)));
}
