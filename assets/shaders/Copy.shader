// One picture over the whole target.
cull none
depth off
texture _MainTex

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
in highp vec2 uv;
out vec4 color;

void main() { color = texture(_MainTex, uv); }
