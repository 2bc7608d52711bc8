// Where a vertex stands, with or without a skeleton.
#include "View.glsl"
uniform highp mat4 world;

layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 3) in vec4 vertexColor;
layout(location = 4) in vec2 uv1;
layout(location = 5) in vec2 uv2;
layout(location = 6) in vec2 uv3;

#ifdef SKINNED
layout(location = 7) in vec4 joints;
layout(location = 8) in vec4 weights;
uniform highp vec4 bones[144];     // three rows each

vec3 Posed(vec4 v) {
    vec3 result = vec3(0.0);
    for (int i = 0; i < 4; ++i) {
        int row = int(joints[i]) * 3;
        result += weights[i] * vec3(dot(bones[row], v), dot(bones[row + 1], v), dot(bones[row + 2], v));
    }
    return result;
}
#else
vec3 Posed(vec4 v) { return v.xyz; }
#endif

vec3 WorldPlace() { return (world * vec4(Posed(vec4(position, 1.0)), 1.0)).xyz; }
vec3 WorldNormal() { return mat3(world) * Posed(vec4(normal, 0.0)); }
