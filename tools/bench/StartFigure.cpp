#include "Figure.h"

#include "app/startup/GameHost.h"
#include "engine/startup/AppInitializer.h"
#include "menu/ApplicationTX.h"
#include "menu/scenes/SceneManagerTX.h"
#include "platform/device/Folders.h"
#include "platform/render/Image.h"
#include "platform/scene/SceneManager.h"
#include "server/LocalServer.h"
#include "settings/deployment/Deployment.h"

#include <cstdlib>
#include <future>
#include <memory>

#include <SDL.h>
#include <epoxy/gl.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

// Each start has a process of its own.
void RunAlone(void (*action)()) {
    const pid_t process = fork();
    if (process == 0) {
        try {
            action();
            _exit(0);
        } catch (...) {
            _exit(1);
        }
    }
    int status = 0;
    waitpid(process, &status, 0);
    if (status != 0) {
        std::fputs("The start failed\n", stderr);
        std::exit(1);
    }
}

// Until the menu's first frame is shown that takes a touch.
void StartTheGame() {
    if (!std::freopen("/dev/null", "w", stderr))
        return;
    GameHost host;
    Kavrin::Util::AppInitialization::AppInitializer::Start();
    SceneManager::Load(Kavrin::Torvane::ScenesTX::Root().SceneName());
    const auto isReady = [] {
        const auto tabs = ApplicationTX::Navigation();
        return tabs && tabs->SelectedIndex() >= 0;
    };
    while (!isReady())
        host.Step();
    host.Step();
}

// What no start can do without: a window, and meanwhile the large pictures of its first pages.
void OpenAWindowAndReadPictures() {
    std::vector<std::future<Image>> pictures;
    for (const char* const name :
         {"Torvane/Textures/Backgrounds/loading.jpg", "Torvane/Textures/Home/stadium.jpg", "Atlases/NewUIAtlas.png"})
        pictures.push_back(std::async(std::launch::async, &Image::Load, std::string("assets/") + name));
    SDL_Init(SDL_INIT_VIDEO);
    SDL_Window* const window = SDL_CreateWindow("", 0, 0, 800, 1422, SDL_WINDOW_OPENGL);
    SDL_GL_CreateContext(window);
    glClear(GL_COLOR_BUFFER_BIT);
    SDL_GL_SwapWindow(window);
    glFinish();
}

// With a server that runs, and a player whom it knows.
Figure MakeStart() {
    const auto home = std::make_shared<ScratchHome>();
    if (!std::getenv("DISPLAY") && !std::getenv("WAYLAND_DISPLAY"))
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    const std::shared_ptr<LocalServer> server(new LocalServer, [home](LocalServer* ended) { delete ended; });
    Deployment::Set({.localPort = server->Port()});
    RunAlone(&StartTheGame);
    return {.ours = [server] { RunAlone(&StartTheGame); },
            .reference = [] { RunAlone(&OpenAWindowAndReadPictures); },
            .mostRatio = 2.4,
            .referenceText = "opening an empty window while three of its pictures are read"};
}

const FigureRegistration Start("start", &MakeStart);

} // namespace
