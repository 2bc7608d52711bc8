#pragma once

#include "engine/singletons/SingletonDataAsset.h"
#include "match/pitch/PitchController.h"
#include "platform/input/TouchScript.h"

// A shot of the demonstration, with all that decides it, and how it ends.
struct RecordedShot {
    std::string name;
    PitchController::Situation situation;
    std::string swipe; // a touch script; at 0 s the player may shoot
    ScenarioOutcomes outcome = ScenarioOutcomes::NotDecided;
    bool hitsPost = false;
    bool hitsWall = false;
    bool hitsGoalkeeper = false;

    REFLECT(RecordedShot, name, situation, swipe, outcome, hitsPost, hitsWall, hitsGoalkeeper);
};

// assets/DataAssetSingletons/RecordedShots.data
class RecordedShots final : public Kavrin::Util::Singleton::SingletonDataAssetResources<RecordedShots> {
    REFLECTED(RecordedShots);

public:
    std::vector<RecordedShot> shots;
};

// Plays recorded shots on the pitch, one after the other. In frames of 1/60 s from the scene's first one on they end the
// same way each time.
class PitchDemonstration {
public:
    explicit PitchDemonstration(std::vector<RecordedShot> shots) : shots(std::move(shots)) {}

    Kavrin::Util::BaseLib::NDelegate<const RecordedShot&, const PitchController::Shot&> OnShotFinished;

    // Before each frame.
    void Feed();
    bool IsOver() const { return next > shots.size(); }

private:
    void DealNext();
    void FinishShot(const PitchController::Shot& shot);

    std::vector<RecordedShot> shots;
    std::size_t next = 0;
    Ref<PitchController> pitch;
    std::optional<TouchScript> swipe;
    int frame = 0;
};
