// The pitch: one free kick after another in the battle scene. Swipe up to shoot, go on swiping to bend the ball.
//
// The values that the player feels stand in assets/DataAssetSingletons: PitchSettings.data, BallPhysics.data and
// SimulationSettings.data. A saved file counts from the next shot on; T shows what holds.
#include "Balance.h"
#include "Measurement.h"
#include "PitchBoard.h"
#include "Range.h"
#include "engine/audio/SoundManager.h"
#include "engine/startup/AppInitializer.h"
#include "match/pitch/PitchDemonstration.h"
#include "platform/app/EngineHost.h"
#include "platform/audio/AudioOutput.h"
#include "platform/base/Clock.h"
#include "platform/base/Format.h"
#include "platform/math/Random.h"
#include "platform/render/Camera.h"
#include "platform/render/QualitySettings.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneManager.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"

#include <cstdio>
#include <random>
#include <thread>

namespace {

void Start(int seed) {
    Kavrin::Util::AppInitialization::AppInitializer::Start();
    // No player has logged in who could have switched it off.
    Kavrin::Audio::SoundManager::SoundEnabled = [] { return true; };
    Random::Shared() = Random(std::uint32_t(seed));
    PitchController::TakeOver(MatchMode::Single, seed);
    SceneManager::Load("NewBattle");
}

Vector3 ReadVector(const char* text) {
    Vector3 result;
    std::sscanf(text, "%f,%f,%f", &result.x, &result.y, &result.z);
    return result;
}

ZoneType ReadZone(std::string_view name) {
    const EnumerationValue* const zone = TypeOf<ZoneType>().FindEnumerationValue(name);
    if (!zone)
        throw std::invalid_argument("There is no zone " + std::string(name));
    return ZoneType(zone->value);
}

struct FilmOptions {
    std::string file;
    PitchController::Situation situation;
    std::string touches;
    std::optional<Vector3> eye;
    Vector3 look{0, 1, 0};
    std::vector<double> moments;
};

// Deals the shot, plays a touch script without a window and puts the pictures of the moments side by side.
void Film(const FilmOptions& options) {
    constexpr int Width = 360;
    constexpr int Height = 640;
    constexpr int Columns = 6;
    EngineHost host({.screen = Screen::Options{.width = Width, .height = Height, .headless = true}});
    Start(options.situation.seed);
    PitchBoard board;
    FrameLoop::Remove(FrameStage::Drawing, Bind<&Camera::RenderFrame>());
    host.Step(2);
    const Ref<PitchController> pitch = SceneObject::Find("/Match")->GetComponent<PitchController>();
    while (!pitch->IsPlaying())
        host.Step();
    pitch->Deal(options.situation);

    TouchScript script(options.touches);
    const int count = int(options.moments.size());
    const int rows = (count + Columns - 1) / Columns;
    Image strip(Width * std::min(count, Columns), Height * rows); // from the bottom upwards
    int frame = 0;
    for (int i = 0; i < count; ++i) {
        for (; frame < options.moments[std::size_t(i)] * 60; ++frame) {
            script.Feed(frame / 60.0);
            host.Step();
        }
        Transform& camera = Camera::Main()->GetTransform();
        const Vector3 place = camera.Position();
        const Quaternion rotation = camera.Rotation();
        if (options.eye) {
            camera.SetPosition(*options.eye);
            camera.LookAt(options.look);
        }
        Camera::RenderFrame();
        camera.SetPosition(place);
        camera.SetRotation(rotation);
        const Image picture = Screen::Capture();
        for (int y = 0; y < Height; ++y)
            std::copy_n(&picture.At(0, y), Width, &strip.At(i % Columns * Width, (rows - 1 - i / Columns) * Height + y));
    }
    strip.SavePng(options.file);
}

FilmOptions ReadFilmOptions(std::span<char*> words) {
    FilmOptions options;
    std::vector<std::string> plain;
    for (std::size_t i = 0; i < words.size(); ++i) {
        const std::string_view word = words[i];
        if (word == "--eye" && i + 1 < words.size())
            options.eye = ReadVector(words[++i]);
        else if (word == "--look" && i + 1 < words.size())
            options.look = ReadVector(words[++i]);
        else if (word == "--zone" && i + 1 < words.size())
            options.situation.zone = ReadZone(words[++i]);
        else if (word == "--number" && i + 1 < words.size())
            options.situation.number = std::atoi(words[++i]);
        else if (word == "--goalkeeper" && i + 1 < words.size())
            options.situation.goalkeeperStats = float(std::atof(words[++i]));
        else
            plain.emplace_back(word);
    }
    if (plain.size() < 4)
        throw std::invalid_argument("pitch film FILE SEED TOUCHES MOMENT...");
    options.file = plain[0];
    options.situation.seed = std::stoi(plain[1]);
    options.touches = plain[2];
    for (std::size_t i = 3; i < plain.size(); ++i)
        options.moments.push_back(std::stod(plain[i]));
    return options;
}

void Print(const PitchController::Shot& shot) {
    std::puts(FormatInvariant("{0}: {1} from {2:0.0} m, {3}{4}{5}{6}", shot.number, shot.zone, Length(shot.spot),
                              shot.outcome, shot.hitPost ? ", post" : "", shot.hitWall ? ", wall" : "",
                              shot.hitGoalkeeper ? ", goalkeeper" : "")
                  .c_str());
}

// The recorded shots in the window, in even frames whatever the machine does.
void Demonstrate() {
    EngineHost host({.screen = Screen::Options{.widestShape = 0.75f}, .isSteppedByHand = false});
    AudioOutput::Start();
    Clock::StepByHand();
    // The first frame ends with a physics step, as it does in tests.
    host.Step(1, (1 - Time::FixedRemainder()) * Time::FixedDelta);
    Start(1);
    PitchBoard board;
    PitchDemonstration demonstration(RecordedShots::I()->shots);
    demonstration.OnShotFinished += Bind([](const RecordedShot& recorded, const PitchController::Shot& shot) {
        std::printf("%-40s ", recorded.name.c_str());
        Print(shot);
    });
    const auto start = std::chrono::steady_clock::now();
    for (int frame = 0; !demonstration.IsOver() && !FrameLoop::IsQuitRequested(); ++frame) {
        // Displays may be faster.
        std::this_thread::sleep_until(start + frame * std::chrono::microseconds(16667));
        demonstration.Feed();
        host.Step();
    }
}

void Play() {
    EngineHost host({.screen = Screen::Options{.widestShape = 0.75f}, .isSteppedByHand = false});
    // Half the frame's time; the last pass smooths the edges instead.
    if (Screen::DrawsInSoftware())
        QualitySettings::Current().antiAliasing = 0;
    Start(int(std::random_device()()));
    PitchBoard board;
    host.Run();
}

void PlayLevels(std::string_view what, const std::string& file, std::span<char*> ids) {
    Range range;
    const auto play = what == "levels" ? MeasureLevels : WriteChances;
    if (ids.empty())
        play(range, file, 0);
    for (const char* const id : ids)
        play(range, file, std::atoi(id));
}

constexpr const char* Help = R"(pitch                                    opens the window
pitch demo                               plays the recorded shots in it
pitch measure [WHAT]                     shoots some thousand times without a window, and tells what goes in
pitch levels FILE [ID...]                model players of five skills in the matches that a server's file describes
pitch chances FILE [ID...]               the same for simulations, a line of JSON for each
pitch film FILE SEED TOUCHES MOMENT...   draws what happens into a picture; seconds count from when the shot is dealt:
    pitch film shot.png 7 "0.5 swipe 0.5 0.3 to 0.55 0.6" 0.8 1 1.5
    --zone Left45 --number 8 --goalkeeper 90      another situation
    --eye 3,1,-6 --look 0,1,0                     seen from elsewhere
)";

// Throws std::invalid_argument for what it doesn't know.
void Run(std::string_view command, std::span<char*> words) {
    if (command.empty())
        Play();
    else if (command == "demo" && words.empty())
        Demonstrate();
    else if (command == "measure" && words.size() < 2)
        Measure(words.empty() ? "" : words[0]);
    else if ((command == "levels" || command == "chances") && !words.empty())
        PlayLevels(command, words[0], words.subspan(1));
    else if (command == "film")
        Film(ReadFilmOptions(words));
    else
        throw std::invalid_argument("This isn't known, or lacks something: " + std::string(command));
}

} // namespace

int main(int count, char** arguments) {
    const std::string_view command = count > 1 ? arguments[1] : "";
    if (command == "--help" || command == "-h") {
        std::fputs(Help, stdout);
        return 0;
    }
    try {
        Run(command, {arguments + std::min(count, 2), arguments + count});
        return 0;
    } catch (const std::invalid_argument& error) {
        std::fprintf(stderr, "%s\n\n%s", error.what(), Help);
        return 2;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
