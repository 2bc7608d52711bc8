// An arena's light changes the colours that were painted for an evening. Without one these matrices change nothing.
#ifndef TONE
#define TONE
uniform mat4 _Strengths;    // along its diagonal: haze, shadows, glow of the lamps

vec3 Toned(mat4 tone, vec3 color) { return (tone * vec4(color, 1.0)).rgb; }
#endif
