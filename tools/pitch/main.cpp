// The pitch: one free kick after another in the battle scene. Swipe up to shoot, go on swiping to bend the ball.
//
// The values that the player feels stand in assets/DataAssetSingletons: PitchSettings.data, BallPhysics.data and
// SimulationSettings.data. A saved file counts from the next shot on; T shows what holds.
#include "Balance.h"
#include "Film.h"
#include "Measurement.h"
#include "PitchBoard.h"
#include "Range.h"
#include "Stages.h"
#include "engine/audio/SoundManager.h"
#include "engine/startup/AppInitializer.h"
#include "match/pitch/PitchDemonstration.h"
#include "platform/app/EngineHost.h"
#include "platform/audio/AudioOutput.h"
#include "platform/base/Clock.h"
#include "platform/math/Random.h"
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
        std::printf("%-40s %s\n", recorded.name.c_str(), Describe(shot).c_str());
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
    const auto play = what == "levels"     ? MeasureLevels
                      : what == "straight" ? MeasureStraightSwipes
                      : what == "blind"    ? MeasureBlindSwipes
                                           : WriteChances;
    if (ids.empty())
        play(range, file, 0);
    for (const char* const id : ids)
        play(range, file, std::atoi(id));
}

constexpr const char* Help = R"(pitch                                    opens the window
pitch demo                               plays the recorded shots in it
pitch measure [WHAT]                     shoots some thousand times without a window, and tells what goes in
pitch levels FILE [ID...]                model players of five skills in the matches that a server's file describes
pitch straight FILE [ID...]              how often a hand that swipes straight at the circle hits it
pitch blind FILE [ID...]                 the best swipe to repeat without looking, against aiming
pitch teams FILE CARDS [ID]              the same players with weak and strong teams; CARDS is the server's record of cards
pitch chances FILE [ID...]               the same for simulations, a line of JSON for each
pitch stages FILE                        the same players at the stages of an event
pitch film FILE SEED TOUCHES MOMENT...   draws what happens into a picture; seconds count from when the shot is dealt:
    pitch film shot.png 7 "0.5 swipe 0.5 0.3 to 0.55 0.6" 0.8 1 1.5
    --zone Left45 --number 8 --goalkeeper 90      another situation
    --eye 3,1,-6 --look 0,1,0                     seen from elsewhere; without --look at the ball
    --size 1116x486 --view 30 --hide /Targets     as a photo: in this size, without the score, with this field of view
pitch session FOLDER SKILL SEED SHOTS    films a model player from his first shot on, in strips; a skill from 0 to 1
)";

// Throws std::invalid_argument for what it doesn't know.
void Run(std::string_view command, std::span<char*> words) {
    if (command.empty())
        Play();
    else if (command == "demo" && words.empty())
        Demonstrate();
    else if (command == "measure" && words.size() < 2)
        Measure(words.empty() ? "" : words[0]);
    else if ((command == "levels" || command == "straight" || command == "blind" || command == "chances") && !words.empty())
        PlayLevels(command, words[0], words.subspan(1));
    else if (command == "teams" && (words.size() == 2 || words.size() == 3)) {
        Range range;
        MeasureTeams(range, words[0], words[1], words.size() == 3 ? std::atoi(words[2]) : 0);
    } else if (command == "stages" && words.size() == 1) {
        Range range;
        MeasureStages(range, words[0]);
    } else if (command == "film")
        Film({words.begin(), words.end()});
    else if (command == "session" && words.size() == 4)
        FilmSession(words[0], float(std::atof(words[1])), std::atoi(words[2]), std::atoi(words[3]));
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
