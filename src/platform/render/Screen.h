#pragma once

#include "platform/math/Vector2.h"
#include "platform/render/Image.h"

#include <string>

class RenderTexture;
struct SDL_Window;

// The game's window, or a hidden one for tests and tools, and what was drawn for it. Without Open everything that
// asks for sizes still works, and nothing is drawn.
namespace Screen {

struct Options {
    std::string title = "Free Kick";
    int width = 800;
    int height = 1422;
    // The widest shape of the picture, its width by its height. A wider window has bars at its sides. 0: any shape.
    float widestShape = 0;
    // Draws in memory only, without any display.
    bool headless = false;
};

// From then on every frame of the game's loop is drawn. Throws IOException when the machine can't draw or has no
// display. A window larger than the display is made smaller in proportion.
void Open(const Options& options);
void Close();
bool IsOpen();
SDL_Window* Window();

// In drawn pixels, not in those of the window.
int Width();
int Height();
bool IsFullScreen();
// How many pixels there would be at full resolution. Follows the window.
int FullWidth();
int FullHeight();
// Draws with another number of pixels; the window stays as it is and shows the picture stretched.
void SetResolution(int width, int height, bool fullScreen);
// From a place in the window, y from the top, to drawn pixels, y from the bottom.
Vector2 FromWindow(float x, float y);

// Takes what was drawn so far in this frame off the screen. Whoever takes it fills the whole screen again; from then on
// each pixel has one sample.
RenderTexture& TakePicture();

// Shows what was drawn, waits until the next frame is due, and takes over the window's size and the quality settings for
// it.
void Present();
// For a picture like the last one, in place of drawing it and Present: the window goes on showing that. False when it can't.
bool KeepPicture();
// The next one is drawn in any case: the last one is lost, or looks otherwise.
void ForgetPicture();
// What was drawn last.
Image Capture();

// The name of the graphics chip.
const std::string& ChipName();
// There is none, and the processor does its work.
bool DrawsInSoftware();

} // namespace Screen
