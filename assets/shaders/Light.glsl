// The evening light on everything that moves; it matches the light painted into the stadium.
// Pictures hold screen values: squared they are light, and the root turns the sum back.
const vec3 ToKey = vec3(-0.28, 0.80, -0.53);        // floodlights above and behind the camera
const vec3 KeyColor = vec3(1.14, 1.06, 0.94);
const vec3 SkyColor = vec3(0.30, 0.34, 0.50);       // cool from above
const vec3 GroundColor = vec3(0.13, 0.18, 0.10);    // green from the grass
const vec3 ToRim = vec3(0.15, 0.50, 0.85);          // floodlights and sunset behind the goal
const vec3 RimColor = vec3(1.00, 0.72, 0.46);

vec3 Lit(vec3 surface, vec3 normal, vec3 toEye, float keyShare) {
    float key = max(dot(normal, ToKey), 0.0) * keyShare;
    vec3 light = KeyColor * key + mix(GroundColor, SkyColor, normal.y * 0.5 + 0.5);
    float edge = 1.0 - max(dot(normal, toEye), 0.0);
    float rim = edge * edge * edge * max(dot(normal, ToRim) + 0.25, 0.0);
    return sqrt(surface * surface * light + RimColor * rim * (surface + 0.1));
}
