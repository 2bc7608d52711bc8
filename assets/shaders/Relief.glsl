// Folds and fine forms that the mesh is too coarse for. The picture holds how the surface tilts to its right (red) and
// upwards (green), and how much it shines (blue). Needs Light.glsl before it.
uniform sampler2D _ReliefTex;

vec3 Tilted(highp vec3 normal, highp vec3 place, highp vec2 uv, vec2 tilt) {
    highp vec3 stepX = dFdx(place);
    highp vec3 stepY = dFdy(place);
    highp vec2 uvX = dFdx(uv);
    highp vec2 uvY = dFdy(uv);
    highp vec3 acrossX = cross(stepY, normal);
    highp vec3 acrossY = cross(normal, stepX);
    highp float side = sign(dot(stepX, acrossX));
    highp vec3 right = (acrossX * uvX.x + acrossY * uvY.x) * side;
    highp vec3 up = (acrossX * uvX.y + acrossY * uvY.y) * side;
    right *= inversesqrt(max(dot(right, right), 1e-30));
    up -= right * dot(right, up);
    up *= inversesqrt(max(dot(up, up), 1e-30));
    return normalize(normal - right * tilt.x - up * tilt.y);
}

// A wet or smooth place mirrors the floodlights.
vec3 Shine(vec3 normal, vec3 toEye, float amount) {
    float mirrored = max(dot(normal, normalize(ToKey + toEye)), 0.0);
    return KeyColor * (amount * amount * (0.20 * pow(mirrored, 14.0) + 0.8 * amount * pow(mirrored, 60.0)));
}
