// How much of the main light reaches a place, from the picture that the light's own camera drew.
#include "Tone.glsl"
uniform highp sampler2D _ShadowMap;
uniform highp mat4 _World2ShadowCamera;

// Distances are spread over three bytes; see World/Shadow Caster.
highp float ShadowDepth(ivec2 texel) {
    return dot(texelFetch(_ShadowMap, texel, 0).rgb, vec3(1.0, 1.0 / 255.0, 1.0 / 65025.0));
}

float Lightness(highp vec3 place) {
    highp vec3 seen = (_World2ShadowCamera * vec4(place, 1.0)).xyz * 0.5 + 0.5;
    highp vec2 size = vec2(textureSize(_ShadowMap, 0));
    highp vec3 edge = vec3(1.0 / size, 0.0);
    if (any(lessThan(seen, edge)) || any(greaterThan(seen, 1.0 - edge)))
        return 1.0;
    highp vec2 texel = seen.xy * size - 0.5;
    ivec2 corner = ivec2(floor(texel));
    vec2 share = fract(texel);
    highp float depth = seen.z - 0.0008;
    vec4 lit = vec4(lessThan(vec4(depth), vec4(ShadowDepth(corner), ShadowDepth(corner + ivec2(1, 0)),
                                              ShadowDepth(corner + ivec2(0, 1)), ShadowDepth(corner + ivec2(1, 1)))));
    float lightness = mix(mix(lit.x, lit.y, share.x), mix(lit.z, lit.w, share.x), share.y);
    return mix(1.0, lightness, _Strengths[1].y);
}
