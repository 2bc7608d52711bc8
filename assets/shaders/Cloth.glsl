// The colours of a footballer's clothes.
uniform sampler2D _MainTex;
uniform sampler2D _MaskTex;
uniform vec3 _ShirtColor1, _ShirtColor2, _ShortsColor1, _ShortsColor2, _SocksColor;
in highp vec2 uv;

vec3 Cloth() {
    vec3 part = texture(_MaskTex, uv).rgb;
    vec3 trunk = mix(mix(_ShirtColor1, _ShirtColor2, part.r), mix(_ShortsColor1, _ShortsColor2, part.r), part.g);
    vec3 rest = mix(_SocksColor, vec3(1.0), part.g);
    return texture(_MainTex, uv).rgb * mix(trunk, rest, part.b);
}
