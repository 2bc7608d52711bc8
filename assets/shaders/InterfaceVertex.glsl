// Vertices of widgets. While a panel clips, the main picture's scale and offset hold its rectangle: they bring it to
// -1 to 1.
#include "View.glsl"
uniform highp mat4 world;
uniform highp vec4 _MainTexPlacement;

layout(location = 0) in highp vec3 position;
layout(location = 3) in vec4 vertexColor;
layout(location = 4) in highp vec2 uv1;
layout(location = 5) in highp vec2 uv2;     // red, green and blue in one number; alpha and share of grey in the other
layout(location = 6) in highp vec2 uv3;     // place in the mask

out highp vec2 uv;
out vec4 tint;
out highp vec2 clipPlace;
out vec4 colorOver;
out float grayOut;
out highp vec2 maskUv;

highp vec2 Split(highp float number) {
    highp float upper = floor(number / 256.0); // exact: white uses every bit of the number
    return vec2(upper, number - upper * 256.0);
}

void main() {
    uv = uv1;
    tint = vertexColor;
    clipPlace = position.xy * _MainTexPlacement.xy + _MainTexPlacement.zw;
    highp vec2 redGreen_blue = Split(uv2.x);
    highp vec2 gray_alpha = Split(uv2.y);
    colorOver = vec4(Split(redGreen_blue.x), redGreen_blue.y, gray_alpha.y) / 255.0;
    grayOut = gray_alpha.x / 255.0;
    maskUv = uv3;
    gl_Position = viewProjection * (world * vec4(position, 1.0));
}
