// Widgets: a picture in the widget's colour.
uniform sampler2D _MainTex;
uniform sampler2D _MaskTex;
uniform float _Alpha;               // of the whole panel
uniform highp vec4 _ClipSharpness;  // half the rectangle's size in widths of its soft edge

in highp vec2 uv;
in vec4 tint;
in highp vec2 clipPlace;
in vec4 colorOver;
in float grayOut;
in highp vec2 maskUv;
out vec4 color;

void main() {
    color = texture(_MainTex, uv) * tint;
#ifdef PREMULTIPLIED
    float cover = color.a;
#else
    float cover = 1.0;
#endif
#ifdef USE_GRAYOUT_ON
    color.rgb = mix(color.rgb, vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114))), grayOut);
#endif
#ifdef COLOR_OVER_ON
    color.rgb = mix(color.rgb, colorOver.rgb * cover, colorOver.a);
#endif

    float alpha = _Alpha;
#ifdef GUI_CLIP_ALPHA
    highp vec2 inside = (1.0 - abs(clipPlace)) * _ClipSharpness.xy;
    alpha *= clamp(min(inside.x, inside.y), 0.0, 1.0);
#endif
#ifdef USE_MASK_ON
    alpha *= texture(_MaskTex, maskUv).a;
#endif
#ifdef PREMULTIPLIED
    color *= alpha;
#else
    color.a *= alpha;
#endif
}
