// The pitch: one free kick after another in the battle scene. Swipe up to shoot, go on swiping to bend the ball.
//
// The values that the player feels stand in assets/DataAssetSingletons: PitchSettings.data, BallPhysics.data and
// SimulationSettings.data. A saved file counts from the next shot on.
#include "engine/audio/SoundManager.h"
#include "engine/startup/AppInitializer.h"
#include "match/ball/BallPhysics.h"
#include "match/pitch/PitchController.h"
#include "platform/app/EngineHost.h"
#include "platform/assets/AssetStore.h"
#include "platform/base/Format.h"
#include "platform/input/TouchScript.h"
#include "platform/math/Random.h"
#include "platform/render/Camera.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneManager.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"
#include "platform/text/TextMesh.h"

#include <cstdio>
#include <filesystem>
#include <random>

namespace {

constexpr const char* TuningFiles[] = {"DataAssetSingletons/PitchSettings", "DataAssetSingletons/BallPhysics",
                                       "DataAssetSingletons/SimulationSettings"};

// Shows the score and the tuning values, and looks for saved files.
class PitchBoard {
public:
    void Update() {
        const Ref<SceneObject> match = SceneObject::Find("/Match");
        const Ref<PitchController> pitch = match ? match->GetComponent<PitchController>() : nullptr;
        if (!pitch)
            return;
        if (!text)
            Open(*pitch);
        if (Time::FrameCount() % 30 == 0 && WasSaved())
            pitch->ReadSettings();
        ShowScore(*pitch);
    }

private:
    void Open(PitchController& pitch) {
        pitch.OnShotFinished += Bind([](const PitchController::Shot& shot) {
            std::puts(FormatInvariant("{0}: {1} from {2:0.0} m, {3}{4}{5}{6}", shot.number, shot.zone,
                                      Length(shot.spot), shot.outcome, shot.hitPost ? ", post" : "",
                                      shot.hitWall ? ", wall" : "", shot.hitGoalkeeper ? ", goalkeeper" : "")
                          .c_str());
        });
        const Ref<SceneObject> board = SceneObject::Create("Board", &Camera::Main()->GetTransform());
        board->GetTransform().SetLocalPosition({0, 0.52f, 1});
        board->GetTransform().SetLocalRotation({0, 0, 0, 1});
        text = board->AddComponent<TextMesh>();
        text->SetFont(AssetStore::Get().Load<Font>("fonts/Display"));
        text->SetHeight(0.045f);
        text->SetSortingOrder(4000);
        WasSaved();
    }

    void ShowScore(const PitchController& pitch) {
        text->SetText(FormatInvariant("{0}\n{1} goals, shot {2}", pitch.Score(), pitch.Goals(), pitch.CurrentShot().number));
    }

    bool WasSaved() {
        auto newest = std::filesystem::file_time_type::min();
        for (const AssetFile& file : AssetStore::Get().Files("data"))
            if (std::find(std::begin(TuningFiles), std::end(TuningFiles), file.path) != std::end(TuningFiles))
                newest = std::max(newest, std::filesystem::last_write_time(file.file));
        return std::exchange(lastSaved, newest) != newest;
    }

    Ref<TextMesh> text;
    std::filesystem::file_time_type lastSaved;
};


void Start(int seed) {
    Kavrin::Util::AppInitialization::AppInitializer::Start();
    // No player has logged in who could have switched it off.
    Kavrin::Audio::SoundManager::SoundEnabled = [] { return true; };
    Random::Shared() = Random(seed);
    PitchController::TakeOver(MatchMode::Single, seed);
    SceneManager::Load("NewBattle");
}

// Plays a touch script without a window and puts the pictures of these moments side by side.
void Film(const char* file, int seed, const char* touches, std::span<char*> moments) {
    constexpr int Width = 360;
    constexpr int Height = 640;
    EngineHost host({.screen = Screen::Options{.width = Width, .height = Height, .headless = true}});
    Start(seed);
    PitchBoard board;
    FrameLoop::Add(FrameStage::Animation, Bind<&PitchBoard::Update>(&board));
    FrameLoop::Remove(FrameStage::Drawing, Bind<&Camera::RenderFrame>());

    TouchScript script(touches);
    Image strip(Width * int(moments.size()), Height);
    int frame = 0;
    for (std::size_t i = 0; i < moments.size(); ++i) {
        for (; frame < std::atof(moments[i]) * 60; ++frame) {
            script.Feed(frame / 60.0);
            host.Step();
        }
        Camera::RenderFrame();
        const Image picture = Screen::Capture();
        for (int y = 0; y < Height; ++y)
            std::copy_n(&picture.At(0, y), Width, &strip.At(int(i) * Width, y));
    }
    strip.SavePng(file);
}

} // namespace

// pitch                                   opens the window
// pitch film FILE SEED TOUCHES MOMENT...  draws what happens into a picture: pitch film shot.png 7 "2.5 swipe 0.5 0.3 to 0.55 0.6" 2.4 3 3.5
int main(int count, char** arguments) {
    if (count > 5 && std::string_view(arguments[1]) == "film") {
        Film(arguments[2], std::atoi(arguments[3]), arguments[4], {arguments + 5, arguments + count});
        return 0;
    }
    EngineHost host({.screen = Screen::Options{}, .isSteppedByHand = false});
    Start(int(std::random_device()()));
    PitchBoard board;
    FrameLoop::Add(FrameStage::Animation, Bind<&PitchBoard::Update>(&board));
    host.Run();
}
