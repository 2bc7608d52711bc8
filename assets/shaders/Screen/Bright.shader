// What shines in a picture, at a quarter of its size.
depth off
cull none
texture _MainTex

[vertex]
#include "Screen/Vertex.glsl"

[fragment]
uniform sampler2D _MainTex;
in highp vec2 uv;
out vec4 color;

const float Threshold = 0.8;

void main() {
    // Each of the four is the mean of four pixels.
    highp vec2 pixel = 1.0 / vec2(textureSize(_MainTex, 0));
    vec3 sum = vec3(0.0);
    for (int i = 0; i < 4; ++i) {
        vec3 texel = texture(_MainTex, uv + (vec2(i & 1, i >> 1) * 2.0 - 1.0) * pixel).rgb;
        float brightest = max(texel.r, max(texel.g, texel.b));
        sum += texel * max(brightest - Threshold, 0.0);
    }
    color = vec4(sum * 0.25 / (1.0 - Threshold), 1.0);
}
