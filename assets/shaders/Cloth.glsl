// The colours of a footballer's clothes, and his number: 1 to 24, or 0 for none.
uniform sampler2D _MainTex;
uniform sampler2D _MaskTex;
uniform sampler2D _NumberTex;
uniform vec3 _ShirtColor1, _ShirtColor2, _ShortsColor1, _ShortsColor2, _SocksColor, _BootsColor;
uniform vec3 _NumberColor, _NumberEdgeColor;
uniform float _Number;
in highp vec2 uv;
in highp vec2 numberPlace;

vec3 Cloth() {
    vec3 part = texture(_MaskTex, uv).rgb;
    vec3 trunk = mix(mix(_ShirtColor1, _ShirtColor2, part.r), mix(_ShortsColor1, _ShortsColor2, part.r), part.g);
    vec3 rest = mix(_SocksColor, mix(vec3(1.0), _BootsColor, part.r), part.g);
    vec3 dyed = mix(trunk, rest, part.b);

    // Six columns, four rows, from the upper left.
    highp float row = floor((_Number - 0.5) / 6.0);
    highp vec2 corner = vec2(_Number - 1.0 - row * 6.0, 3.0 - row);
    vec2 ink = texture(_NumberTex, (corner + clamp(numberPlace, 0.01, 0.99)) / vec2(6.0, 4.0)).rg * min(_Number, 1.0);
    dyed = mix(dyed, mix(_NumberEdgeColor, _NumberColor, ink.r), ink.g);
    return texture(_MainTex, uv).rgb * dyed;
}
