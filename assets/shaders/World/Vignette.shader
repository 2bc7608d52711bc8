// Multiplied with what is drawn so far: the middle a little warmer, corners dark and blue.
queue 2960
blend multiply
depth off
cull none
places-itself

[vertex]
layout(location = 0) in vec3 position;
out vec2 side;

// Any quad around its own middle covers the screen.
void main() {
    side = sign(position.xy);
    gl_Position = vec4(side, 0.0, 1.0);
}

[fragment]
in vec2 side;
out vec4 color;

void main() {
    float corner = smoothstep(0.6, 2.1, dot(side, side));
    color = vec4(mix(vec3(1.0, 0.99, 0.97), vec3(0.58, 0.62, 0.80), corner), 1.0);
}
