// The last pass over a match's picture: glow, colours, dark corners; and smooth edges where each pixel has one sample.
depth off
cull none
keyword SMOOTHS_EDGES
texture _MainTex
texture _NearGlowTex
texture _FarGlowTex

[vertex]
#include "Screen/Vertex.glsl"

[fragment]
uniform sampler2D _MainTex;
uniform sampler2D _NearGlowTex;
uniform sampler2D _FarGlowTex;
in highp vec2 uv;
out vec4 color;

vec3 Pixel(highp vec2 place) { return texture(_MainTex, place).rgb; }
float Brightness(vec3 light) { return dot(light, vec3(0.3, 0.6, 0.1)); }

#ifdef SMOOTHS_EDGES
// The mean along the edge that runs through a pixel, unless that reaches into something else.
vec3 Smooth() {
    highp vec2 size = 1.0 / vec2(textureSize(_MainTex, 0));
    float middle = Brightness(Pixel(uv));
    vec4 corners = vec4(Brightness(Pixel(uv + vec2(-size.x, size.y))), Brightness(Pixel(uv + size)),
                        Brightness(Pixel(uv - size)), Brightness(Pixel(uv + vec2(size.x, -size.y))));
    vec2 edge = vec2(corners.z + corners.w - corners.x - corners.y, corners.x + corners.z - corners.y - corners.w);
    float shorter = min(abs(edge.x), abs(edge.y)) + max(dot(corners, vec4(0.03)), 0.008);
    highp vec2 way = clamp(edge / shorter, -8.0, 8.0) * size;
    vec3 near = 0.5 * (Pixel(uv - way / 6.0) + Pixel(uv + way / 6.0));
    vec3 far = 0.5 * near + 0.25 * (Pixel(uv - way * 0.5) + Pixel(uv + way * 0.5));
    float least = min(middle, min(min(corners.x, corners.y), min(corners.z, corners.w)));
    float most = max(middle, max(max(corners.x, corners.y), max(corners.z, corners.w)));
    float found = Brightness(far);
    return found < least || found > most ? near : far;
}
#else
vec3 Smooth() { return Pixel(uv); }
#endif

void main() {
    vec3 light = Smooth();
    vec3 glow = 0.22 * texture(_NearGlowTex, uv).rgb + 0.28 * texture(_FarGlowTex, uv).rgb;
    light = 1.0 - (1.0 - light) * (1.0 - glow);

    // Steeper in the middle, which makes colours fuller: some of that is taken back. Shadows turn blue.
    light = mix(light, light * light * (3.0 - 2.0 * light), 0.35);
    float brightness = Brightness(light);
    light = mix(vec3(brightness), light, 0.93);
    light += (1.0 - brightness) * vec3(-0.008, -0.004, 0.026);

    vec2 side = uv * 2.0 - 1.0;
    float corner = smoothstep(0.6, 2.2, dot(side, side));
    color = vec4(light * mix(vec3(1.0), vec3(0.55, 0.60, 0.78), corner), 1.0);
}
