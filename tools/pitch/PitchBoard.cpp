#include "PitchBoard.h"

#include "match/ball/BallPhysics.h"
#include "platform/assets/AssetStore.h"
#include "platform/base/Format.h"
#include "platform/render/Camera.h"
#include "platform/render/Screen.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Time.h"
#include "settings/game/SimulationSettings.h"

namespace {

constexpr const char* TuningFiles[] = {"DataAssetSingletons/PitchSettings", "DataAssetSingletons/BallPhysics",
                                       "DataAssetSingletons/SimulationSettings"};

} // namespace

PitchBoard::PitchBoard() {
    FrameLoop::Add(FrameStage::Animation, Bind<&PitchBoard::Update>(this));
    Input::GuiEvents().Add(Bind<&PitchBoard::OnGuiEvent>(this));
}

void PitchBoard::Update() {
    if (!pitch) {
        const Ref<SceneObject> match = SceneObject::Find("/Match");
        pitch = match ? match->GetComponent<PitchController>() : nullptr;
        if (!pitch)
            return;
        Open();
    }
    if (Time::FrameCount() % 30 == 0 && WasSaved())
        pitch->ReadSettings();
    ShowScore();
}

void PitchBoard::Open() {
    board = Clone(*AssetStore::Get().Load<SceneObject>("match/pitch_board"));
    const auto text = [this](std::string_view name) {
        for (const Ref<TextMesh>& text : board->GetComponentsInChildren<TextMesh>(true))
            if (text->Name() == name)
                return text;
        throw KeyNotFoundException("The board has no text " + std::string(name));
    };
    goals = text("Goals");
    score = text("Score");
    shot = text("Shot");
    tuning = text("Tuning");
    WasSaved();
}

void PitchBoard::ShowScore() {
    // Drawn for 9:16. In a narrower window it would be cut off.
    const float width = float(Screen::Width()) / float(Screen::Height()) * 16 / 9;
    board->GetTransform().Find("Panel")->SetLocalScale(Vector3::One * std::min(width, 1.0f));
    goals->SetText(std::to_string(pitch->Goals()));
    score->SetText(std::to_string(pitch->Score()));
    shot->SetText(std::to_string(pitch->CurrentShot().number));
    if (tuning->GetSceneObject().IsActive())
        tuning->SetText(TuningValues());
}

std::string PitchBoard::TuningValues() const {
    const PitchSettings& settings = *PitchSettings::I();
    const BallPhysics& ball = *BallPhysics::I();
    const SimulationSettings& simulation = *SimulationSettings::I();
    return FormatInvariant("shooter {0}, goalkeeper {1}\n", settings.shooterStats, pitch->GoalkeeperStats()) +
           FormatInvariant("power {0} to {1}, curve {2} to {3}\n", settings.match.minShootPower,
                           settings.match.maxShootPower, settings.match.minCurvePower, settings.match.maxCurvePower) +
           FormatInvariant("gravity {0}, mass {1}, drag {2}\n", ball.gravity, ball.mass, ball.drag) +
           FormatInvariant("bounce: grass {0}, post {1}, goalkeeper {2}, wall {3}\n", ball.grass.bounce,
                           ball.post.bounce, ball.goalkeeper.bounce, ball.wall.bounce) +
           FormatInvariant("camera: speed {0}, turn {1}, {2} s", simulation.CameraMovementSpeed,
                           simulation.CameraRotationSpeed, simulation.CameraFollowDuration);
}

bool PitchBoard::WasSaved() {
    auto newest = std::filesystem::file_time_type::min();
    for (const AssetFile& file : AssetStore::Get().Files("data"))
        if (std::find(std::begin(TuningFiles), std::end(TuningFiles), file.path) != std::end(TuningFiles))
            newest = std::max(newest, std::filesystem::last_write_time(file.file));
    return std::exchange(lastSaved, newest) != newest;
}

void PitchBoard::OnGuiEvent(const GuiEvent& event) {
    if (tuning && event.type == GuiEventType::KeyDown && event.keyCode == 't')
        tuning->GetSceneObject().SetActive(!tuning->GetSceneObject().IsActive());
}
