// The pitch's light and colour: what is painted, how it was mown, and who throws a shadow on it.
#include "Tone.glsl"
uniform mat4 _GrassTone;
#ifdef RECEIVES_SHADOWS
#include "Shadow.glsl"
#endif

const highp vec2 Stripe = vec2(5.6667, 5.5);    // as in the painted ones

// Between 1 and -1, from stripe to stripe. Their edges are a hand wide.
highp vec2 Mown(highp vec2 stripes) {
    highp vec2 inside = abs(fract(stripes * 0.5) - 0.5) - 0.25;
    return clamp(inside * 40.0, -1.0, 1.0);
}

vec3 Turf(vec3 painted, highp vec3 place, float away) {
    // Blades that lean away shine, those that lean to the eye show their dark side. Each row was mown back.
    vec2 toEye = (eye.xz - place.xz) / away;
    float lean = dot(toEye, Mown(place.xz / Stripe + vec2(0.5, 0.0)).yx);
    vec3 turf = Toned(_GrassTone, painted) * (1.0 + 0.10 * lean);
#ifdef RECEIVES_SHADOWS
    turf *= mix(vec3(0.44, 0.52, 0.62), vec3(1.0), Lightness(place));
#endif
    return turf;
}
