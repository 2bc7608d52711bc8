// One pass of a wide blur: the mean of four places, a little farther away in each pass.
depth off
cull none
texture _MainTex
value _TexelOffset 0 0 0 0

[vertex]
layout(location = 0) in vec3 position;
layout(location = 4) in vec2 uv1;
out highp vec2 uv;

void main() {
    uv = uv1;
    gl_Position = vec4(position.xy, 0.0, 1.0);
}

[fragment]
uniform sampler2D _MainTex;
uniform highp vec4 _TexelOffset;    // size of a pixel; how many pixels away
in highp vec2 uv;
out vec4 color;

void main() {
    highp vec2 way = _TexelOffset.xy * (_TexelOffset.z + 0.5);
    color = 0.25 * (texture(_MainTex, uv + way) + texture(_MainTex, uv - way) +
                    texture(_MainTex, uv + vec2(way.x, -way.y)) + texture(_MainTex, uv - vec2(way.x, -way.y)));
}
