// Copies pictures into an atlas as they are, alpha included. Places go from (-1, -1) to (1, 1).
depth off
cull none
texture _MainTex

[vertex]
uniform highp mat4 world;
layout(location = 0) in highp vec3 position;
layout(location = 4) in highp vec2 uv1;
out highp vec2 uv;

void main() {
    uv = uv1;
    gl_Position = vec4((world * vec4(position, 1.0)).xy, 0.0, 1.0);
}

[fragment]
uniform sampler2D _MainTex;
in highp vec2 uv;
out vec4 color;

void main() { color = texture(_MainTex, uv); }
