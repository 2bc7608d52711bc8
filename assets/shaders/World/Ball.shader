// A ball: panels with seams between them, and some gloss. Its shadow is a soft picture of its own. Among the interface it
// fades, where all behind it has been drawn before.
queue 2000
blend alpha
depth write
keyword RECEIVES_SHADOWS
texture _MainTex
texture _SeamTex
value _Gloss 0.5
value _Alpha 1
// When it is small a rim keeps it apart from what is behind it: a thin black one, or with 1 a broad white one for a dark ball.
value _Rim 0
// 1 among the interface, which in a match has one sample for each pixel: then its outline fades within a pixel.
value _SoftOutline 0

[vertex]
#include "Object.glsl"
out highp vec2 uv;
out highp vec3 place;
out float smallness;    // 1 when it is a dot in the picture

void main() {
    uv = uv1;
    place = WorldPlace();
    highp vec3 middle = world[3].xyz;
    highp vec3 up = vec3(viewProjection[0].y, viewProjection[1].y, viewProjection[2].y);
    highp float radius = 0.11 * length(world[0].xyz);
    highp float size = radius * length(up) / (viewProjection * vec4(middle, 1.0)).w;
    smallness = 1.0 - smoothstep(0.03, 0.06, size);

    // Far away, where a shot is decided, it is drawn larger, and still stands on the grass.
    highp float growth = 0.6 * (1.0 - smoothstep(0.012, 0.035, size));
    place += growth * (place - middle + vec3(0.0, radius, 0.0));
    gl_Position = viewProjection * vec4(place, 1.0);
}

[fragment]
#include "View.glsl"
#include "Light.glsl"
uniform highp mat4 world;
uniform sampler2D _MainTex;
uniform sampler2D _SeamTex;     // the normal in the ball's own space; alpha is dark in the seams
uniform float _Gloss;
uniform float _Alpha;
uniform float _Rim;
uniform float _SoftOutline;
in highp vec2 uv;
in highp vec3 place;
in float smallness;
out vec4 color;

void main() {
    vec4 seam = texture(_SeamTex, uv);
    vec3 surfaceNormal = normalize(mat3(world) * (seam.rgb * 2.0 - 1.0));
    vec3 toEye = normalize(eye.xyz - place);
    float share = KeyShare(place, surfaceNormal);
    vec3 surface = Lit(texture(_MainTex, uv).rgb * seam.a, surfaceNormal, toEye, share);

    // The floodlights and the bright stands show in it, most at its edge.
    vec3 mirrored = reflect(-toEye, surfaceNormal);
    float lamps = smoothstep(0.90, 0.99, dot(mirrored, ToKey)) * share +
                  smoothstep(0.92, 0.99, dot(mirrored, ToFill)) * 0.5;
    float edge = 1.0 - max(dot(surfaceNormal, toEye), 0.0);
    surface = mix(surface, vec3(_Rim), 0.75 * smallness * smoothstep(0.45, 0.75, edge + 0.4 * _Rim));
    vec3 stands = mix(GroundColor, SkyColor * 1.4, smoothstep(-0.2, 0.3, mirrored.y));
    color = vec4(surface + _Gloss * seam.a * (lamps * KeyColor + edge * edge * edge * stands * (1.0 - smallness)), _Alpha);
    if (_SoftOutline > 0.0) {
        highp float facing = max(dot(normalize(place - world[3].xyz), normalize(eye.xyz - place)), 0.0); // the mesh's flat faces reach round the edge
        highp float inside = 1.0 - sqrt(max(1.0 - facing * facing, 0.0)); // how far from the outline, in radii
        color.a *= clamp(inside / max(fwidth(inside), 0.00001), 0.0, 1.0);
    }
}
