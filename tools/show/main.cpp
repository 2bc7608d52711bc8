// Draws a scene, a template or another asset into a picture. Run it without arguments for help.
#include "Exhibit.h"
#include "Options.h"

#include "platform/app/EngineHost.h"
#include "platform/base/Exception.h"
#include "platform/base/Log.h"
#include "platform/input/TouchScript.h"
#include "platform/render/Camera.h"
#include "platform/render/MeshRenderer.h"
#include "platform/render/SkinnedMeshRenderer.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/Time.h"

#include <chrono>
#include <cstdio>

// Looking for leaks takes longer than the picture.
extern "C" const char* __asan_default_options() {
    return "detect_leaks=0";
}

namespace {

// So wide a film strip is still looked at as it is.
constexpr int WidestStrip = 2400;
constexpr int Gap = 4;

double Milliseconds() {
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

std::string Facts() {
    int triangles = 0;
    const std::vector<Ref<Renderer>> renderers = FindAll<Renderer>();
    for (const Ref<Renderer>& renderer : renderers) {
        const Mesh* mesh = nullptr;
        if (const auto skinned = renderer.As<SkinnedMeshRenderer>())
            mesh = skinned->SharedMesh().Get();
        else if (const auto filter = renderer->GetComponent<MeshFilter>())
            mesh = filter->DrawnMesh();
        triangles += mesh ? int(mesh->Indices().size() / 3) : 0;
    }
    return std::to_string(FindAll<Transform>().size()) + " objects, " + std::to_string(renderers.size()) +
           " renderers, " + std::to_string(triangles) + " triangles";
}

// Every pixel is the mean of a square.
Image Shrink(const Image& image, int factor) {
    Image small(image.width / factor, image.height / factor);
    for (int y = 0; y < small.height; ++y)
        for (int x = 0; x < small.width; ++x) {
            int sums[3] = {};
            for (int i = 0; i < factor * factor; ++i) {
                const Color32& pixel = image.At(x * factor + i % factor, y * factor + i / factor);
                sums[0] += pixel.r;
                sums[1] += pixel.g;
                sums[2] += pixel.b;
            }
            const auto mean = [&](int channel) { return std::uint8_t(sums[channel] / (factor * factor)); };
            small.At(x, y) = {mean(0), mean(1), mean(2), 255};
        }
    return small;
}

// In rows, the first picture at the upper left.
Image FilmStrip(const std::vector<Image>& pictures) {
    if (pictures.size() == 1)
        return pictures[0];
    const int count = int(pictures.size());
    const int columns = count <= 6 ? count : (count + 1) / 2 <= 8 ? (count + 1) / 2 : 8;
    const int factor = std::max(1, CeilToInt(float(columns * pictures[0].width) / WidestStrip));
    const int width = pictures[0].width / factor + Gap;
    const int height = pictures[0].height / factor + Gap;
    const int rows = (count + columns - 1) / columns;
    Image strip(columns * width - Gap, rows * height - Gap, {0, 0, 0, 255});
    for (int i = 0; i < count; ++i) {
        const Image small = Shrink(pictures[std::size_t(i)], factor);
        const int left = i % columns * width;
        const int bottom = (rows - 1 - i / columns) * height;
        for (int y = 0; y < small.height; ++y)
            std::copy_n(&small.At(0, y), small.width, &strip.At(left, bottom + y));
    }
    return strip;
}

void TakePictures(const Options& options, EngineHost& host, Exhibit& exhibit, TouchScript& touches) {
    // Only what is looked at is drawn.
    FrameLoop::Remove(FrameStage::Drawing, Bind<&Camera::RenderFrame>());
    std::vector<Image> pictures;
    int frame = 0;
    for (const int wanted : options.frames) {
        double start = 0;
        double updating = 0;
        while (frame < std::max(wanted, 1)) {
            touches.Feed(frame / 60.0);
            start = Milliseconds();
            host.Step();
            updating = Milliseconds() - start;
            if (frame++ == 0)
                exhibit.Start();
        }
        exhibit.Aim();
        Camera::RenderFrame(); // sends everything to the graphics chip
        start = Milliseconds();
        Camera::RenderFrame();
        pictures.push_back(Screen::Capture());
        std::printf("%.2f s: %dx%d, %s, %.1f ms to update, %.1f ms to draw\n", frame / 60.0, Screen::Width(),
                    Screen::Height(), Facts().c_str(), updating, Milliseconds() - start);
    }
    FilmStrip(pictures).SavePng(options.file);
    std::printf("%s\n", options.file.c_str());
}

void ShowWindow(EngineHost& host, Exhibit& exhibit, TouchScript& touches) {
    FrameLoop::Add(FrameStage::Physics, Bind([&touches] { touches.Feed(Time::UnscaledNow()); }));
    FrameLoop::Add(FrameStage::Animation, Bind([&exhibit, isStarted = false]() mutable {
                       if (!std::exchange(isStarted, true))
                           exhibit.Start();
                   }));
    host.Run();
}

} // namespace

int main(int count, char** arguments) {
    if (count < 2) {
        std::fputs(Options::Help, stdout);
        return 0;
    }
    try {
        const Options options = Options::Read(count, arguments);
        TouchScript touches(options.touches);
        const LogCollector log;
        Exhibit exhibit(options);
        const Vector2 size = exhibit.Size();
        EngineHost host({.scene = exhibit.SceneName(),
                         .screen = Screen::Options{.title = options.what,
                                                   .width = int(size.x),
                                                   .height = int(size.y),
                                                   .headless = !options.isInWindow},
                         .isSteppedByHand = !options.isInWindow});
        exhibit.Place();
        if (!exhibit.Facts().empty())
            std::printf("%s\n", exhibit.Facts().c_str());
        if (options.isInWindow)
            ShowWindow(host, exhibit, touches);
        else
            TakePictures(options, host, exhibit, touches);
        const int errors = log.Count(LogLevel::Error) + log.Count(LogLevel::Exception);
        if (errors)
            std::fprintf(stderr, "%d errors were logged\n", errors);
        return errors ? 1 : 0;
    } catch (const Exception& exception) {
        std::fprintf(stderr, "%s\n", exception.Message().c_str());
        return 1;
    }
}
