// The frozen picture behind a popup. Its vignette is another picture that darkens it.
queue 3000
blend alpha
depth off
cull none
keyword VIGNETTE
texture _MainTex
texture _VignetteTex
value _VignetteAlpha 0
value _Alpha 1

[vertex]
#include "View.glsl"
uniform highp mat4 world;
layout(location = 0) in highp vec3 position;
layout(location = 4) in highp vec2 uv1;
out highp vec2 uv;

void main() {
    uv = uv1;
    gl_Position = viewProjection * (world * vec4(position, 1.0));
}

[fragment]
uniform sampler2D _MainTex;
uniform sampler2D _VignetteTex;
uniform float _VignetteAlpha;
uniform float _Alpha;
in highp vec2 uv;
out vec4 color;

void main() {
    color = texture(_MainTex, uv); // clear where the interface was: a match goes on behind it
#ifdef VIGNETTE
    vec4 dark = texture(_VignetteTex, uv);
    dark.a *= _VignetteAlpha;
    float alpha = dark.a + color.a * (1.0 - dark.a);
    color.rgb = (dark.rgb * dark.a + color.rgb * color.a * (1.0 - dark.a)) / max(alpha, 0.001);
    color.a = alpha;
#endif
    color.a *= _Alpha;
}
