#pragma once

#include "match/pitch/PitchController.h"
#include "platform/input/Input.h"

#include <filesystem>

// Shows the score, and the tuning values when T is pressed. A saved file of them counts from the next shot on.
class PitchBoard {
public:
    PitchBoard();

private:
    void Update();
    void Open();
    void ShowScore();
    std::string TuningValues() const;
    bool WasSaved();
    void OnGuiEvent(const GuiEvent& event);

    Ref<PitchController> pitch;
    Ref<SceneObject> board;
    Ref<TextMesh> goals;
    Ref<TextMesh> score;
    Ref<TextMesh> shot;
    Ref<TextMesh> tuning;
    std::filesystem::file_time_type lastSaved;
};
