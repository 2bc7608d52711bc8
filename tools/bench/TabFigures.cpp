#include "Figure.h"

#include "engine/startup/AppInitializer.h"
#include "menu/ApplicationTX.h"
#include "menu/scenes/SceneManagerTX.h"
#include "platform/app/EngineHost.h"
#include "platform/device/Folders.h"
#include "platform/render/Camera.h"
#include "platform/render/Screen.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneManager.h"
#include "server/LocalServer.h"
#include "settings/deployment/Deployment.h"
#include "store/shop/ShopScreen.h"
#include "ui/scrolling/NDraggableContentHolder.h"

#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <memory>
#include <stdexcept>

#include <epoxy/gl.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

// A game in a process of its own that opens a page of the menu so many times. Then it draws a frame of it whenever asked to. To
// be made before there are threads, which would be missing in it.
class Visitor {
public:
    Visitor(BaseScreen::Type page, int visits) {
        int questions[2], answers[2];
        if (pipe(questions) != 0 || pipe(answers) != 0)
            throw std::runtime_error("no pipe");
        process = fork();
        if (process == 0)
            Run(page, visits, questions[0], answers[1]);
        close(questions[0]);
        close(answers[1]);
        asks = questions[1];
        hears = answers[0];
    }
    ~Visitor() {
        kill(process, SIGKILL);
        waitpid(process, nullptr, 0);
    }
    Visitor(const Visitor&) = delete;

    void Visit(int serverPort) {
        if (write(asks, &serverPort, sizeof serverPort) == sizeof serverPort)
            Hear();
    }
    void DrawFrame() {
        if (write(asks, "f", 1) == 1)
            Hear();
    }

private:
    void Hear() {
        char byte = 0;
        if (read(hears, &byte, 1) == 1)
            return;
        std::fputs("The page failed\n", stderr);
        std::exit(1);
    }

    [[noreturn]] static void Run(BaseScreen::Type page, int visits, int questions, int answers) {
        if (!std::freopen("/dev/null", "w", stderr))
            _exit(1);
        int port = 0;
        if (read(questions, &port, sizeof port) != sizeof port)
            _exit(1);
        Deployment::Set({.localPort = port});
        EngineHost host({.screen = Screen::Options{}});
        Kavrin::Util::AppInitialization::AppInitializer::Start();
        SceneManager::Load(Kavrin::Torvane::ScenesTX::Root().SceneName());
        if (!host.StepUntil([] { return ApplicationTX::Navigation() && ApplicationTX::Navigation()->SelectedIndex() >= 0; }, 60))
            _exit(1);
        const auto draw = Bind<&Camera::RenderFrame>(); // nobody looks at the visits
        FrameLoop::Remove(FrameStage::Drawing, draw);
        for (int visit = 0; visit < visits; ++visit) {
            ApplicationTX::Navigation()->Open(BaseScreen::Type::Home);
            host.Step(3);
            ApplicationTX::Navigation()->Open(page);
            host.Step(3);
        }
        host.Rest(2);
        FrameLoop::Add(FrameStage::Drawing, draw);
        Ref<NDraggableContentHolder> scrolls;
        if (page == BaseScreen::Type::Shop)
            scrolls = FindAll<ShopScreen>().at(0)->GetComponentInChildren<NDraggableContentHolder>();
        char byte = 'f';
        for (int frame = 0; write(answers, &byte, 1) == 1 && read(questions, &byte, 1) == 1; ++frame) {
            if (scrolls)
                scrolls->SetContentOffset({scrolls->ContentOffset().x, -float(frame % 200) * 4, 0});
            Screen::ForgetPicture(); // or a page on which nothing moves would cost nothing
            host.Step();
            glFinish(); // or it is drawn while the other one is measured
        }
        _exit(0);
    }

    pid_t process = 0;
    int asks = 0;
    int hears = 0;
};

// Whether something piles up from visit to visit.
Figure MakeTab(BaseScreen::Type page) {
    const auto home = std::make_shared<ScratchHome>();
    if (!std::getenv("DISPLAY") && !std::getenv("WAYLAND_DISPLAY"))
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    const auto newcomer = std::make_shared<Visitor>(page, 1);
    const auto regular = std::make_shared<Visitor>(page, 1000);
    const std::shared_ptr<LocalServer> server(new LocalServer, [home](LocalServer* ended) { delete ended; });
    regular->Visit(server->Port());
    std::filesystem::remove_all(home->folder / ".local/share/free-kick-football"); // the other one is somebody else
    newcomer->Visit(server->Port());
    return {.ours = [server, regular] { regular->DrawFrame(); },
            .reference = [server, newcomer] { newcomer->DrawFrame(); },
            .mostRatio = 1.25, // two games with one visit each differ by up to a fifth
            .referenceText = "the same frame after the first visit"};
}

const FigureRegistration Shop("shop-tab", [] { return MakeTab(BaseScreen::Type::Shop); });
const FigureRegistration Squad("squad-tab", [] { return MakeTab(BaseScreen::Type::Squad); });

} // namespace
