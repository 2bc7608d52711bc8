#include "platform/render/Screen.h"

#include "platform/base/Exception.h"
#include "platform/base/Log.h"
#include "platform/render/Camera.h"
#include "platform/render/GraphicsState.h"
#include "platform/render/QualitySettings.h"
#include "platform/render/RenderTexture.h"
#include "platform/render/inside/ScreenTarget.h"
#include "platform/render/inside/View.h"
#include "platform/scene/FrameLoop.h"

#include <SDL2/SDL.h>
#include <epoxy/gl.h>

#include <chrono>

#include <dlfcn.h>

namespace {

// Drawn into with several samples for each pixel, and put together in the plain picture.
struct Target {
    unsigned framebuffer = 0;
    unsigned buffers[2] = {};
};

struct State {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    bool isHeadless = false;
    int width = 800;
    int height = 1422;
    float widestShape = 0;
    // The share of the window's height that is drawn.
    float scale = 1;
    Target smooth;
    // What is drawn now goes into the plain picture. Whether that holds all there is.
    bool isPictureTaken = false;
    bool isPlainComplete = false;
    bool showsPicture = false;
    int samples = -1;
    int swapInterval = -1;
    std::string chipName;
    bool drawsInSoftware = false;
};
State state;

RenderTexture& PlainPicture() {
    static RenderTexture& picture = *new RenderTexture(1, 1, 24);
    return picture;
}

void Release(Target& target) {
    GraphicsState::DeleteFramebuffer(target.framebuffer);
    glDeleteRenderbuffers(2, target.buffers);
    target = {};
}

void Make(Target& target, int samples) {
    glGenFramebuffers(1, &target.framebuffer);
    glGenRenderbuffers(2, target.buffers);
    GraphicsState::BindFramebuffer(target.framebuffer, state.width, state.height);
    const auto attach = [&](unsigned buffer, GLenum format, GLenum attachment) {
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, state.width, state.height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, buffer);
    };
    attach(target.buffers[0], GL_RGBA8, GL_COLOR_ATTACHMENT0);
    attach(target.buffers[1], GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        throw IOException("The graphics chip can't draw a screen of this size");
    GraphicsState::Set({}, 0);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

void MakeTargets(int samples) {
    Release(state.smooth);
    PlainPicture().Fit(state.width, state.height);
    if (!PlainPicture().Create())
        throw IOException("The graphics chip can't draw a screen of this size");
    if (samples > 1)
        Make(state.smooth, samples);
    state.isPlainComplete = false;
    state.showsPicture = false;
    state.samples = samples;
}

int WantedSamples() {
    static const int most = [] {
        int value = 0;
        glGetIntegerv(GL_MAX_SAMPLES, &value);
        return value;
    }();
    const int samples = std::min(QualitySettings::Current().antiAliasing, most);
    return samples > 1 ? samples : 0;
}

Vector2 WindowSize() {
    int width = 0;
    int height = 0;
    SDL_GL_GetDrawableSize(state.window, &width, &height);
    return {float(std::max(width, 1)), float(std::max(height, 1))};
}

// How much of a window's width the picture takes; the rest are bars at its sides.
float PictureWidth(const Vector2& window) {
    return state.widestShape > 0 ? std::min(window.x, window.y * state.widestShape) : window.x;
}

void Copy(unsigned from, unsigned to) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
    glBlitFramebuffer(0, 0, state.width, state.height, 0, 0, state.width, state.height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

// By a shader of our own, which the driver keeps from one start to the next. What it copies with itself it compiles each time.
void DrawIntoWindow() {
    const Vector2 window = WindowSize();
    const int width = RoundToInt(PictureWidth(window));
    const int left = (int(window.x) - width) / 2;
    GraphicsState::BindFramebuffer(0, int(window.x), int(window.y));
    if (left > 0) {
        GraphicsState::Set({}, 0);
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        glViewport(left, 0, width, int(window.y));
    }
    View::Fill(PlainPicture());
}

// Copies leave two different framebuffers bound, which the cache can't know.
void BindAgain(unsigned framebuffer) {
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    GraphicsState::BindFramebuffer(framebuffer, state.width, state.height);
}

void Resolve() {
    if (!state.smooth.framebuffer || state.isPlainComplete)
        return;
    Copy(state.smooth.framebuffer, PlainPicture().Framebuffer());
    BindAgain(state.smooth.framebuffer);
    state.isPlainComplete = true;
}

// Takes over the window's size and the quality settings.
void Refresh() {
    const Vector2 size = WindowSize();
    const int width = std::max(RoundToInt(PictureWidth(size) * state.scale), 1);
    const int height = std::max(RoundToInt(size.y * state.scale), 1);
    const int samples = WantedSamples();
    if (width != state.width || height != state.height || samples != state.samples) {
        state.width = width;
        state.height = height;
        MakeTargets(samples);
    }
    const int interval = QualitySettings::Current().vSyncCount;
    if (interval != state.swapInterval && !state.isHeadless)
        SDL_GL_SetSwapInterval(interval);
    state.swapInterval = interval;
}

RenderTexture& TakenPicture() {
    static RenderTexture& picture = *new RenderTexture(1, 1, 0);
    return picture;
}

// Waits until the next frame is due or there are news for it; without a rate the window does, as long as it gets pictures.
void WaitForNextFrame(int rateWithoutOne = 0) {
    const int wanted = QualitySettings::Current().targetFrameRate;
    const int rate = wanted > 0 ? wanted : rateWithoutOne;
    if (rate <= 0 || state.isHeadless)
        return;
    using Clock = std::chrono::steady_clock;
    static Clock::time_point due;
    if (FrameLoop::SleepUntil(due))
        return; // the one after it keeps its time
    // After a stall it goes on from now.
    due = std::max(due, Clock::now() - std::chrono::milliseconds(2)) + std::chrono::nanoseconds(1000000000 / rate);
}

} // namespace

void Screen::Open(const Options& options) {
    if (IsOpen())
        return;
    if (options.headless)
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    const auto fail = [](const char* what) { throw IOException(std::string(what) + ": " + SDL_GetError()); };
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        fail("There is no display");
    // The library would draw in memory, and nobody would see the game.
    if (!options.headless && !std::getenv("SDL_VIDEODRIVER") && SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw IOException("There is no display");
    }
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);

    state.isHeadless = options.headless;
    state.widestShape = options.widestShape;
    state.width = options.width;
    state.height = options.height;
    SDL_Rect usable;
    if (!options.headless && SDL_GetDisplayUsableBounds(0, &usable) == 0) {
        const float share = std::min({1.0f, float(usable.w) / float(options.width),
                                      0.94f * float(usable.h) / float(options.height)}); // room for the title bar
        state.width = RoundToInt(float(options.width) * share);
        state.height = RoundToInt(float(options.height) * share);
    }
    const unsigned flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    state.window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, state.width,
                                    state.height, flags);
    if (!state.window)
        fail("No window");
    // Otherwise each function of OpenGL that is called for the first time looks for this library on the disk.
    if (!options.headless)
        dlopen("libGL.so.1", RTLD_LAZY | RTLD_LOCAL);
    state.context = SDL_GL_CreateContext(state.window);
    if (!state.context)
        fail("No OpenGL ES 3");
    GraphicsState::Reset();
    state.chipName = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    for (const char* name : {"llvmpipe", "softpipe", "SwiftShader"})
        state.drawsInSoftware |= state.chipName.find(name) != std::string::npos;
    Refresh();
    FrameLoop::Add(FrameStage::Drawing, Bind<&Camera::RenderFrame>());
}

void Screen::Close() {
    if (!IsOpen())
        return;
    FrameLoop::Remove(FrameStage::Drawing, Bind<&Camera::RenderFrame>());
    Release(state.smooth);
    PlainPicture().Release();
    TakenPicture().Release();
    SDL_GL_DeleteContext(std::exchange(state.context, nullptr));
    SDL_DestroyWindow(std::exchange(state.window, nullptr));
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool Screen::IsOpen() { return state.context != nullptr; }
SDL_Window* Screen::Window() { return state.window; }
int Screen::Width() { return state.width; }
int Screen::Height() { return state.height; }
int Screen::FullWidth() { return IsOpen() ? RoundToInt(PictureWidth(WindowSize())) : state.width; }
int Screen::FullHeight() { return IsOpen() ? int(WindowSize().y) : state.height; }
const std::string& Screen::ChipName() { return state.chipName; }
bool Screen::DrawsInSoftware() { return state.drawsInSoftware; }
bool Screen::IsFullScreen() { return state.window && SDL_GetWindowFlags(state.window) & SDL_WINDOW_FULLSCREEN_DESKTOP; }

void Screen::SetResolution(int width, int height, bool fullScreen) {
    if (!IsOpen()) {
        state.width = width;
        state.height = height;
        return;
    }
    if (fullScreen != IsFullScreen())
        SDL_SetWindowFullscreen(state.window, fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    state.scale = float(height) / WindowSize().y;
}

Vector2 Screen::FromWindow(float x, float y) {
    if (!IsOpen())
        return {x, float(state.height) - y};
    int width = 1;
    int height = 1;
    SDL_GetWindowSize(state.window, &width, &height);
    const float scale = float(state.height) / float(height);
    const float left = (float(width) - PictureWidth({float(width), float(height)})) / 2;
    return {(x - left) * scale, float(state.height) - y * scale};
}

RenderTexture& Screen::TakePicture() {
    RenderTexture& picture = TakenPicture();
    picture.Fit(state.width, state.height);
    const unsigned target = picture.Framebuffer();
    Copy(ScreenTarget::Framebuffer(), target);
    // Chips that draw in small tiles needn't keep the samples.
    constexpr GLenum Attachments[] = {GL_COLOR_ATTACHMENT0, GL_DEPTH_STENCIL_ATTACHMENT};
    glInvalidateFramebuffer(GL_READ_FRAMEBUFFER, 2, Attachments);
    BindAgain(PlainPicture().Framebuffer());
    state.isPictureTaken = state.isPlainComplete = true;
    return picture;
}

void Screen::Present() {
    if (!IsOpen())
        return;
    Resolve();
    if (!state.isHeadless) {
        DrawIntoWindow();
        SDL_GL_SwapWindow(state.window);
    }
    state.isPictureTaken = false;
    state.showsPicture = true;
    WaitForNextFrame();
    Refresh();
}

bool Screen::KeepPicture() {
    if (!state.showsPicture)
        return false;
    WaitForNextFrame(60);
    Refresh();
    return true;
}

void Screen::ForgetPicture() { state.showsPicture = false; }

Image Screen::Capture() {
    Image image(state.width, state.height);
    if (!IsOpen())
        return image;
    Resolve();
    GraphicsState::BindFramebuffer(PlainPicture().Framebuffer(), state.width, state.height);
    glReadPixels(0, 0, state.width, state.height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    for (Color32& pixel : image.pixels)
        pixel.a = 255;
    return image;
}

unsigned ScreenTarget::Framebuffer() {
    if (!state.smooth.framebuffer || state.isPictureTaken)
        return PlainPicture().Framebuffer();
    state.isPlainComplete = false;
    return state.smooth.framebuffer;
}

int ScreenTarget::Samples() { return state.isPictureTaken ? 1 : std::max(state.samples, 1); }
