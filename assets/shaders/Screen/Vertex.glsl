// Corners of a picture that covers the whole target.
layout(location = 0) in vec3 position;
layout(location = 4) in vec2 uv1;
out highp vec2 uv;

void main() {
    uv = uv1;
    gl_Position = vec4(position.xy, 0.0, 1.0);
}
