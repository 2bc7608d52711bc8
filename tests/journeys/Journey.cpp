#include "Journey.h"

#include "engine/startup/AppInitializer.h"
#include "engine/tools/NTools.h"
#include "menu/scenes/SceneManagerTX.h"
#include "platform/base/Clock.h"
#include "platform/base/Exception.h"
#include "platform/device/DeviceFacts.h"
#include "platform/device/services/RewardedVideos.h"
#include "platform/input/TouchScript.h"
#include "platform/net/SocketIoClient.h"
#include "platform/render/Camera.h"
#include "platform/render/Screen.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneManager.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"
#include "records/LocalServices.h"
#include "settings/deployment/Deployment.h"
#include "tests/app/InterfaceCheck.h"
#include "ui/components/NComponent.h"
#include "ui/popups/SpinnerPopup.h"
#include "ui/render/text/UILabel.h"

#include <chrono>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <thread>

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;

static constexpr const char* PortVariable = "JOURNEY_PORT";

Journey::Journey(bool tutorialFinished) {
    RewardedVideos::Set(MakePtr<RewardedVideos>()); // none, unless the journey brings some
    if (const char* const port = std::getenv(PortVariable)) {
        Deployment::Set({.localPort = std::atoi(port)});
        return;
    }
    folders = std::make_unique<ScratchFolders>();
    OpenServer({.tutorialFinished = tutorialFinished});
}

Journey::~Journey() { TellFaults(); }

void Journey::TellFaults() {
    for (const std::string& fault : faults)
        ADD_FAILURE() << fault;
    for (const LogCollector::Line& line : log.Lines())
        if (!areErrorsExpected && (line.level == LogLevel::Error || line.level == LogLevel::Exception))
            ADD_FAILURE() << line.text;
}

void Journey::Start() {
    if (const char* const name = std::getenv("JOURNEY_DEVICE"))
        deviceName = name;
    if (const char* const code = std::getenv("JOURNEY_LANGUAGE"))
        language = code;
    int width = 400, height = 711;
    if (const Device* const device = Device::Find(deviceName)) {
        // Half as large: it looks the same, and is drawn sooner.
        shownOn = {device->name, device->width / 2, device->height / 2, device->dpi / 2, device->above / 2, device->below / 2};
        shownOn.Use();
        width = shownOn.width;
        height = shownOn.height;
    }
    // Those who want to look can also say JOURNEY_SCREEN=450x975, or JOURNEY_WINDOW=1.
    if (const char* const size = std::getenv("JOURNEY_SCREEN"))
        std::sscanf(size, "%dx%d", &width, &height);
    DeviceFacts facts = DeviceFacts::Get();
    facts.isTablet = width * 2 > height * 1.3f;
    if (!language.empty())
        facts.locale = language;
    DeviceFacts::Set(facts);
    const bool isInWindow = std::getenv("JOURNEY_WINDOW");
    host = std::make_unique<EngineHost>(
        EngineHost::Options{.screen = Screen::Options{.width = width, .height = height, .headless = !isInWindow}});
    if (!isInWindow) // only what is looked at is drawn
        FrameLoop::Remove(FrameStage::Drawing, Bind<&Camera::RenderFrame>());
    FrameLoop::Add(FrameStage::Input, Bind<&Journey::WaitForAnswers>(this)); // before they are delivered
    FrameLoop::Add(FrameStage::Drawing, Bind<&Journey::WatchMatch>(this));
    Kavrin::Util::AppInitialization::AppInitializer::Start();
    SceneManager::Load(Kavrin::Torvane::ScenesTX::Root().SceneName());
}

void Journey::WaitForAnswers() {
    // Some have to wait for time to pass.
    const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(waitsForAnswers ? 500 : 0);
    while (SocketIoClient::AwaitsAnswer() && std::chrono::steady_clock::now() < end)
        std::this_thread::sleep_for(std::chrono::microseconds(100));
    waitsForAnswers = !SocketIoClient::AwaitsAnswer();
}

void Journey::WatchMatch() {
    if (SceneManager::IsAwaited(Kavrin::Torvane::ScenesTX::MainMenu().SceneName()))
        wasMatchSeenBeforeMenu = bool(Camera::Main());
}

void Journey::Answer(const std::string& event, const char* answer) {
    server->WithGame([&](GameServer& game) {
        if (answer)
            game.Replace(event, [answer](const Json&) { return answer; });
        else
            game.Restore(event);
    });
}

void Journey::OpenServer(GameServer::Options options, int port) {
    if (!options.clock) // a minute of the game takes a few seconds here
        options.clock = [] { return Clock::WallMicroseconds() / 1000; };
    server.reset();
    server = std::make_unique<LocalServer>(LocalServer::Options{.port = port, .game = std::move(options)});
    Deployment::Set({.localPort = server->Port()});
}

void Journey::OpenLastingServer() {
    OpenServer({.players = Folders::Get().gameData / "players.db"}, lastingPort);
    lastingPort = server->Port();
}

void Journey::Kill() {
    TellFaults();
    std::fflush(nullptr);
    std::_Exit(HasFailure() ? 1 : 0);
}

std::string PathOf(const NComponent& component) {
    return Kavrin::Util::EngineLib::NTools::GetSceneObjectFullPath(component.GetSceneObject());
}

// Copies of templates are meant by the template's name.
static bool IsNamed(const NComponent& component, const std::string& object) {
    std::string path = PathOf(component);
    constexpr std::string_view Copy = "(Clone)";
    for (std::size_t at = path.find(Copy); at != path.npos; at = path.find(Copy))
        path.erase(at, Copy.size());
    return path.ends_with("/" + object);
}

static Ref<NComponent> FindShown(const std::string& object) {
    for (const Ref<NComponent>& component : FindAll<NComponent>()) {
        if (IsNamed(*component, object) && component->IsGloballyVisibleAndNotTransparent())
            return component;
    }
    return nullptr;
}

bool Journey::IsShown(const std::string& object) const { return bool(FindShown(object)); }

void Journey::WaitFor(const std::string& object, double seconds) { WaitForAny({object}, seconds); }
void Journey::WaitForMenu(double seconds) { WaitForAny({"TabBar", "EventInfoPopup/Card"}, seconds); }

void Journey::WaitForAny(const std::vector<std::string>& objects, double seconds) {
    if (!host->StepUntil([&] { return std::ranges::any_of(objects, std::bind_front(&Journey::IsShown, this)); }, seconds)) {
        Look("missing");
        throw KeyNotFoundException(objects.front() + " doesn't appear");
    }
    Rest();
}

void Journey::WaitUntilGone(const std::string& object, double seconds) {
    if (!host->StepUntil([&] { return !IsShown(object); }, seconds))
        throw InvalidOperationException(object + " stays");
    Rest();
}

void Journey::Touch(const std::string& touches, double secondsAfter) {
    TouchScript script(touches);
    for (int frame = 0; frame / 60.0 <= script.Duration() + secondsAfter; ++frame) {
        script.Feed(frame / 60.0);
        host->Step();
    }
}
void Journey::Do(const std::string& touches) {
    Touch(touches, 0.05);
    Rest();
}

// On a busy machine answers take long, and nobody taps on a spinner.
Ref<NComponent> Journey::FindToTouch(const std::string& object) {
    host->StepUntil([] { return !FindAny<SpinnerPopup>(); }, 3);
    const Ref<NComponent> component = FindShown(object);
    if (!component)
        throw KeyNotFoundException(object + " isn't shown");
    return component;
}

void Journey::Tap(const std::string& object) { Tap(*FindToTouch(object)); }
void Journey::Tap(const NComponent& component) { Do("0 tap \"" + PathOf(component) + "\""); }
std::string Journey::TapOn(const std::string& object) { return "0 tap \"" + PathOf(*FindToTouch(object)) + "\""; }
void Journey::Press(const std::string& object) { Touch(TapOn(object)); }
void Journey::Type(const std::string& text) { Do("0 type \"" + text + "\""); }
void Journey::Key(const std::string& key) { Do("0 key " + key); }
void Journey::OpenPack() {
    for (int taps = 0; taps < 60 && IsShown("PackOpeningPopup"); ++taps)
        Do("0 tap 0.5 0.1");
    EXPECT_FALSE(IsShown("PackOpeningPopup"));
}
void Journey::CloseNews() {
    for (int quiet = 0, steps = 0; quiet < 2 && steps < 60; ++steps) {
        Rest(1);
        quiet += IsShown("Play/Button");
        for (const char* const key : {"Continue/Button", "Collect/Button", "Page/Close", "Card/Close"})
            if (IsShown(key)) {
                Tap(key);
                quiet = 0;
                break;
            }
    }
    WaitFor("Play/Button", 5);
}
void Journey::Rest(double seconds) {
    host->Rest(seconds);
}
void Journey::MeetPhysicsSteps() {
    constexpr double Both = 0.1; // six frames, five steps
    host->Step(1, Both - std::fmod(Time::Now(), Both));
}
void Journey::PutAway(double hours) {
    FrameLoop::SetPaused(true);
    server->WithGame([](GameServer& game) { game.CloseConnections(); });
    std::this_thread::sleep_for(std::chrono::milliseconds(100)); // until the network has told it
    host->Step(1, hours * 3600);
    FrameLoop::SetPaused(false);
}

std::string Journey::TextOf(const std::string& object) const {
    const Ref<NComponent> component = FindShown(object);
    return component && component->Label() ? component->Label()->Text() : "(not shown)";
}

std::string Journey::WordsOf(const std::string& object) const {
    for (const Ref<UILabel>& label : FindAll<UILabel>())
        if (const Ref<NComponent> component = label->GetComponent<NComponent>(); component && IsNamed(*component, object))
            return label->Text();
    return "(missing)";
}

void Journey::Look(const std::string& name) {
    host->Step();
    Camera::RenderFrame();
    fs::create_directories("build/journeys");
    Screen::Capture().SavePng("build/journeys/" + name + (deviceName.empty() ? "" : "_" + deviceName + "_" + language) + ".png");
    if (shownOn.width > 0)
        for (const std::string& fault : InterfaceCheck(shownOn).FindFaults())
            faults.push_back(name + ": " + fault);
}

// --- The steps ---

struct JourneySteps::Services {
    explicit Services(LocalServer::Options options) : server(std::move(options)) {}

    ScratchHome home; // where the server keeps its certificate, too
    LocalServer server;
};

std::function<std::int64_t()> QuickClock(int speed) {
    return [speed, start = Clock::WallMicroseconds() / 1000] { return start + (Clock::WallMicroseconds() / 1000 - start) * speed; };
}

JourneySteps::JourneySteps(LocalServer::Options options) : services(std::make_unique<Services>(std::move(options))) {}
JourneySteps::~JourneySteps() = default;

void JourneySteps::TakePhone(const std::string& name) {
    phone = (services->home.folder / name).string();
    fs::create_directories(phone);
    fs::create_directory_symlink(LocalServicesFolder(), phone / fs::path("free-kick-football-server")); // with the certificate
}

LocalServer& JourneySteps::Server() { return services->server; }

void JourneySteps::Run(const std::string& step, int signal) { EXPECT_EQ(End(Begin(step)), signal) << step; }

int JourneySteps::Begin(const std::string& step, const std::vector<std::string>& more) {
    std::vector<std::string> variables = more;
    variables.push_back(std::string(PortVariable) + "=" + std::to_string(services->server.Port()));
    if (!phone.empty()) {
        variables.push_back("XDG_DATA_HOME=" + phone);
        variables.push_back("XDG_CACHE_HOME=" + phone + "/cache");
    }
    return BeginStep(step, std::move(variables));
}

int BeginStep(const std::string& step, std::vector<std::string> variables, const fs::path& output) {
    for (char** variable = environ; *variable; ++variable)
        if (const std::string text = *variable; !text.starts_with("GTEST_"))
            variables.push_back(text);
    std::vector<std::string> words{fs::read_symlink("/proc/self/exe").string(), "--gtest_filter=" + step,
                                   "--gtest_also_run_disabled_tests"};
    const auto pointers = [](std::vector<std::string>& texts) {
        std::vector<char*> result;
        for (std::string& text : texts)
            result.push_back(text.data());
        result.push_back(nullptr);
        return result;
    };
    posix_spawn_file_actions_t streams;
    posix_spawn_file_actions_init(&streams);
    for (const int stream : {1, 2})
        if (!output.empty())
            posix_spawn_file_actions_addopen(&streams, stream, output.c_str(), O_WRONLY | O_CREAT | O_APPEND, 0600);
    pid_t process = 0;
    EXPECT_EQ(posix_spawn(&process, words[0].c_str(), &streams, nullptr, pointers(words).data(), pointers(variables).data()), 0);
    posix_spawn_file_actions_destroy(&streams);
    return process;
}

int JourneySteps::End(int process) {
    int status = -1;
    waitpid(process, &status, 0);
    return status;
}
