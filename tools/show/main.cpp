// Draws a scene, a template or another asset into a picture. Run it without arguments for help.
#include "Devices.h"
#include "Exhibit.h"
#include "Options.h"

#include "engine/startup/AppInitializer.h"
#include "platform/app/EngineHost.h"
#include "platform/assets/AssetStore.h"
#include "platform/base/Clock.h"
#include "platform/base/Exception.h"
#include "platform/base/Log.h"
#include "platform/device/Folders.h"
#include "platform/input/TouchScript.h"
#include "platform/render/Camera.h"
#include "platform/render/MeshRenderer.h"
#include "platform/render/SkinnedMeshRenderer.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneManager.h"
#include "platform/scene/Time.h"
#include "ui/screen/DisplayChangeMonitor.h"

#include <chrono>
#include <cstdio>
#include <filesystem>
#include <sys/wait.h>
#include <unistd.h>

// Looking for leaks takes longer than the picture.
extern "C" const char* __asan_default_options() {
    // The runtime of AddressSanitizer finds this function by its name, which is why it has C
    // linkage.
    return "detect_leaks=0";
}

namespace {

// So wide a film strip is still looked at as it is.
constexpr int WidestStrip = 2400;
constexpr int Gap = 4;

// Real time, for measuring how long something takes. Only the difference between two calls means
// anything.
double Milliseconds() {
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

std::string Facts() {
    int triangles = 0;
    const std::vector<Ref<Renderer>> renderers = FindAll<Renderer>();
    for (const Ref<Renderer>& renderer : renderers) {
        // Stays null for a renderer with neither a skinned mesh nor a filter; it is counted as a
        // renderer but adds no triangles.
        const Mesh* mesh = nullptr;
        if (const auto skinned = renderer.As<SkinnedMeshRenderer>())
            mesh = skinned->SharedMesh().Get();
        else if (const auto filter = renderer->GetComponent<MeshFilter>())
            mesh = filter->DrawnMesh();
        // Three indices make a triangle.
        triangles += mesh ? int(mesh->Indices().size() / 3) : 0;
    }
    return std::to_string(FindAll<Transform>().size()) + " objects, " + std::to_string(renderers.size()) +
           " renderers, " + std::to_string(triangles) + " triangles";
}

// Every pixel is the mean of those that it covers.
Image Shrink(const Image& image, int width, int height) {
    // Nothing is ever enlarged: a picture that is already narrow enough comes back as it is,
    // whatever height was asked for.
    if (width >= image.width)
        return image;
    Image small(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            // One pixel's right border is the next one's left, so each source pixel counts exactly
            // once. From 10 columns to 4, the pixels cover columns 0-1, 2-4, 5-6 and 7-9. As the
            // target is smaller, no range is empty and the mean never divides by zero.
            const int left = x * image.width / width;
            const int right = (x + 1) * image.width / width;
            const int bottom = y * image.height / height;
            const int top = (y + 1) * image.height / height;
            int sums[3] = {};
            for (int row = bottom; row < top; ++row)
                for (int column = left; column < right; ++column) {
                    const Color32& pixel = image.At(column, row);
                    sums[0] += pixel.r;
                    sums[1] += pixel.g;
                    sums[2] += pixel.b;
                }
            const auto mean = [&](int channel) { return std::uint8_t(sums[channel] / ((right - left) * (top - bottom))); };
            small.At(x, y) = {mean(0), mean(1), mean(2), 255};
        }
    return small;
}

// In rows, the first picture at the upper left, all of them equally high.
Image Arrange(const std::vector<Image>& pictures, int columns) {
    if (pictures.size() == 1)
        return pictures[0];
    // Widths are summed as multiples of the common height, which isn't known yet. The widest row
    // then decides how high the pictures may be.
    float widest = 0; // row, by its height
    float width = 0;
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        width = (i % std::size_t(columns) ? width : 0) + float(pictures[i].width) / float(pictures[i].height);
        widest = std::max(widest, width);
    }
    // The gaps are taken off before dividing. Six pictures of 800x1422 make a row 3.38 heights
    // wide, so (2400 - 24) / 3.38 gives a height of 703 and a strip 2396 wide. The first picture's
    // height is the upper limit.
    const int height = std::min(pictures[0].height, int(float(WidestStrip - columns * Gap) / widest));
    // Rounded up, so that a last row that isn't full has its place: 7 pictures in 4 columns need 2
    // rows.
    const int rows = (int(pictures.size()) + columns - 1) / columns;
    Image strip(int(widest * float(height)) + columns * Gap, rows * (height + Gap) - Gap, {0, 0, 0, 255});
    int left = 0;
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        if (i % std::size_t(columns) == 0)
            left = 0;
        const Image small = Shrink(pictures[i], pictures[i].width * height / pictures[i].height, height);
        // Row 0 of an image is its lowest, so the first pictures get the largest offset: with 2
        // rows, the upper one starts at height + Gap and the lower one at 0.
        const int bottom = (rows - 1 - int(i) / columns) * (height + Gap);
        // Copied line by line, cut off at the strip's right border so that nothing runs into the
        // next line.
        for (int y = 0; y < small.height; ++y)
            std::copy_n(&small.At(0, y), std::min(small.width, strip.width - left), &strip.At(left, bottom + y));
        left += small.width + Gap;
    }
    return strip;
}

Image FilmStrip(const std::vector<Image>& pictures) {
    const int count = int(pictures.size());
    // Up to 6 pictures share one row. More are spread over two rows until 8 columns are reached,
    // then over further rows: 7 give 4 columns, 20 give 8 columns and 3 rows.
    return Arrange(pictures, count <= 6 ? count : std::min((count + 1) / 2, 8));
}

// Settings and services keep what they read first, so every picture has a process of its own.
int ShowSideBySide(const Options& options, int count, char** arguments) {
    // Without --device this is one empty name, which still makes one column but is not passed on.
    std::vector<std::string> devices{options.device};
    if (options.isOnAllDevices) {
        devices.clear();
        for (const Device& device : Device::All())
            devices.push_back(device.name);
    }
    const std::vector<std::string> languages = options.languages.empty() ? std::vector<std::string>{"en_US"} : options.languages;

    // The words that all processes share. Language, file and device are left out with their
    // values, since each process gets its own; --devices must go too, or each process would come
    // back to this function and start more.
    std::vector<std::string> common{arguments[0]};
    for (int i = 1; i < count; ++i) {
        const std::string argument = arguments[i];
        if (argument == "--language" || argument == "--to" || argument == "--device")
            ++i;
        else if (argument != "--devices")
            common.push_back(argument);
    }
    std::vector<pid_t> processes;
    std::vector<std::string> files;
    int failures = 0;
    // Any status but 0 counts as a failure, whether the process returned an error or was killed.
    const auto wait = [&failures](pid_t process) {
        int status = 0;
        waitpid(process, &status, 0);
        failures += status != 0;
    };
    constexpr std::size_t AtOnce = 4;
    for (const std::string& language : languages)
        for (const std::string& device : devices) {
            // Before a fifth process starts, the first is waited for, before a sixth the second,
            // and so on, so no more than four run at once.
            if (processes.size() >= AtOnce)
                wait(processes[processes.size() - AtOnce]);
            files.push_back(options.file + "." + std::to_string(files.size()) + ".png");
            std::vector<std::string> own = common;
            own.insert(own.end(), {"--language", language, "--to", files.back()});
            if (!device.empty())
                own.insert(own.end(), {"--device", device});
            // execv wants a list that ends in null. The pointers lead into the strings of own,
            // which must not change or go away before the call.
            std::vector<char*> pointers;
            for (std::string& argument : own)
                pointers.push_back(argument.data());
            pointers.push_back(nullptr);
            const pid_t process = fork();
            if (process == 0) {
                // Only the output is silenced; error messages of the processes still come through.
                std::freopen("/dev/null", "w", stdout);
                execv("/proc/self/exe", pointers.data());
                // Reached only if execv fails. _exit leaves without writing out buffers copied
                // from the parent, which would otherwise print their content twice.
                _exit(1);
            }
            processes.push_back(process);
        }
    // The loop above has waited for all but the last four, or for none if there are fewer; the
    // rest follow here, so each is waited for once.
    for (std::size_t i = processes.size() - std::min(processes.size(), AtOnce); i < processes.size(); ++i)
        wait(processes[i]);
    std::vector<Image> pictures;
    for (const std::string& file : files) {
        // A process that failed early leaves no file. The files are removed in any case, also when
        // nothing is put together afterwards.
        if (std::filesystem::exists(file))
            pictures.push_back(Image::Load(file));
        std::filesystem::remove(file);
    }
    // A missing picture would move all later ones into wrong places, so nothing is saved then. A
    // process that saved its picture but logged errors still lets the whole be saved, and the
    // result is 1.
    if (pictures.size() < files.size())
        return 1;
    // The languages were the outer loop, so with one column for each device every row is a
    // language.
    Arrange(pictures, int(devices.size())).SavePng(options.file);
    std::printf("%s\n", options.file.c_str());
    return failures ? 1 : 0;
}

// As the game's program does, but on the device and in the language that are asked for.
void StartGame(const Options& options) {
    if (!options.isInWindow)
        Clock::StepByHand();
    // Before the start below, since services keep what they read first. If Find gives none,
    // nothing is set.
    if (const Device* device = Device::Find(options.device))
        device->Use();
    Kavrin::Util::AppInitialization::AppInitializer::Start();
    DisplayChangeMonitor::Instance();
    // There is one language at most here; main sends several to ShowSideBySide.
    if (!options.languages.empty())
        UseLanguage(options.languages.front());
}

void TakePictures(const Options& options, EngineHost& host, Exhibit& exhibit, TouchScript& touches) {
    // Only what is looked at is drawn.
    FrameLoop::Remove(FrameStage::Drawing, Bind<&Camera::RenderFrame>());
    std::vector<Image> pictures;
    int frame = 0;
    for (const int wanted : options.frames) {
        double start = 0;
        double updating = 0;
        // frame goes on from picture to picture, so for frames 0 and 30 there is one step before
        // the first picture and 29 before the second. At least one step is always made, because
        // the exhibit can only start after it.
        while (frame < std::max(wanted, 1)) {
            // Fed before the step, so that the step already sees the touches of its moment; frame
            // 30 is 0.5 s.
            touches.Feed(frame / 60.0);
            start = Milliseconds();
            host.Step();
            updating = Milliseconds() - start;
            if (frame++ == 0)
                exhibit.Start();
        }
        exhibit.Aim();
        Camera::RenderFrame(); // sends everything to the graphics chip
        // The clock starts anew after the first drawing, so its uploads don't count. The time
        // printed does include the capture and the shading.
        start = Milliseconds();
        Camera::RenderFrame();
        pictures.push_back(Screen::Capture());
        if (exhibit.GetDevice())
            exhibit.GetDevice()->Shade(pictures.back());
        std::printf("%.2f s: %dx%d, %s, %.1f ms to update, %.1f ms to draw\n", frame / 60.0, Screen::Width(),
                    Screen::Height(), Facts().c_str(), updating, Milliseconds() - start);
    }
    FilmStrip(pictures).SavePng(options.file);
    std::printf("%s\n", options.file.c_str());
}

// Shows the exhibit, and again from the beginning whenever an asset was saved.
class Showcase {
public:
    // The first Refresh takes stock and its result is dropped; in Prepare a true result shows
    // everything again. Both handlers hold this, so the object must stay where it is while the
    // loop runs.
    Showcase(const Options& options, std::unique_ptr<Exhibit> exhibit) : options(options), exhibit(std::move(exhibit)) {
        AssetStore::Get().Refresh();
        FrameLoop::Add(FrameStage::Physics, Bind([this] { Prepare(); }));
        FrameLoop::Add(FrameStage::Animation, Bind([this] {
                           // True only once after each placing, as ShowAgain resets the flag. The
                           // member needs this-> because the constructor's parameter of the same
                           // name has been moved from.
                           if (!std::exchange(isStarted, true))
                               this->exhibit->Start();
                       }));
    }

private:
    static constexpr double LookInterval = 300; // milliseconds

    void Prepare() {
        if (Milliseconds() - lastLook > LookInterval) {
            if (AssetStore::Get().Refresh())
                ShowAgain();
            // Read again after the work, so that a slow reload doesn't use up the interval to the
            // next look.
            lastLook = Milliseconds();
        }
        // Counted from the last showing, so the touches begin anew with it.
        touches.Feed(Time::UnscaledNow() - startTime);
    }

    void ShowAgain() {
        try {
            // Made before the old scene is touched: if an asset can't be read now, the exception
            // leaves the old exhibit in view and the next save gets another try.
            auto fresh = std::make_unique<Exhibit>(options);
            if (fresh->SceneName().empty()) {
                // The roots are asked for anew each time, because destroying one changes the list.
                while (!SceneManager::Active().Roots().empty())
                    DestroyImmediate(SceneManager::Active().Roots().front());
            } else {
                SceneManager::Load(fresh->SceneName());
                // Place wants the scene to be there, so the change isn't left to a later frame.
                SceneManager::ChangeScenes();
            }
            exhibit = std::move(fresh);
            exhibit->Place();
            isStarted = false;
            touches = TouchScript(options.touches);
            startTime = Time::UnscaledNow();
            std::puts("Shown again");
        } catch (const Exception& exception) {
            std::fprintf(stderr, "%s\n", exception.Message().c_str());
        }
        // Needed when the output goes into a pipe or file, where lines would otherwise wait in the
        // buffer while the window stays open.
        std::fflush(stdout);
    }

    const Options& options;
    std::unique_ptr<Exhibit> exhibit;
    TouchScript touches{options.touches};
    double startTime = 0;
    double lastLook = 0;
    bool isStarted = false;
};

} // namespace

int main(int count, char** arguments) {
    if (count < 2) {
        std::fputs(Options::Help, stdout);
        return 0;
    }
    try {
        const Options options = Options::Read(count, arguments);
        // Decided before folders, log or game exist in this process; each child process sets up
        // its own.
        if (options.isOnAllDevices || options.languages.size() > 1)
            return ShowSideBySide(options, count, arguments);
        TouchScript touches(options.touches); // refused before anything opens
        const ScratchFolders folders;         // the player's own files are none of its business
        const LogCollector log;
        StartGame(options);
        // Made before the host, which needs its scene name and size to open the screen.
        auto exhibit = std::make_unique<Exhibit>(options);
        const Vector2 size = exhibit->Size();
        EngineHost host({.scene = exhibit->SceneName(),
                         .screen = Screen::Options{.title = options.what,
                                                   .width = int(size.x),
                                                   .height = int(size.y),
                                                   .headless = !options.isInWindow},
                         .isSteppedByHand = !options.isInWindow});
        // Only now, as the host has been given the scene that the parts are placed in.
        exhibit->Place();
        if (!exhibit->Facts().empty())
            std::printf("%s\n", exhibit->Facts().c_str());
        if (options.isInWindow) {
            // Takes the exhibit over, since it replaces it with each new showing. It makes its own
            // TouchScript from the options, to be able to start again.
            const Showcase showcase(options, std::move(exhibit));
            host.Run();
        } else {
            TakePictures(options, host, *exhibit, touches);
        }
        // Errors in the log make the result 1 even though the picture has been saved, which is how
        // ShowSideBySide hears of them.
        const int errors = log.Count(LogLevel::Error) + log.Count(LogLevel::Exception);
        if (errors)
            std::fprintf(stderr, "%d errors were logged\n", errors);
        return errors ? 1 : 0;
    } catch (const Exception& exception) {
        std::fprintf(stderr, "%s\n", exception.Message().c_str());
        return 1;
    }
}
