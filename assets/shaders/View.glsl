// What is the same for everything that a camera draws.
layout(std140) uniform View {
    highp mat4 viewProjection;
    highp vec4 eye;         // w: size of a pixel at a distance of one metre
    highp vec4 screen;      // the lens's scale across and up; width and height in pixels
    highp vec4 quality;     // samples for each pixel; for the mip level of pictures on the ground; seconds of game time
};
