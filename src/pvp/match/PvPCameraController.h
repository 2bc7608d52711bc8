#pragma once

#include "match/camera/CameraController.h"

class MultiplayerMatchModel;

// The camera of a match of two. Before it flies to the ball it shows both sides, for as long as the server leaves time.
class PvPCameraController final : public CameraController {
public:
    enum class AnimationPhaseType {
        BeforeBallChoosing = 0,
        BallChoosing = 1,
        AfterBallChoosing = 2,
        MyFormation = 3,
        AfterMyFormation = 4,
        OpponentFormation = 5,
    };
    struct AnimationPhase {
        AnimationPhaseType Type;
        float Time; // seconds
    };

    std::vector<AnimationPhase> AnimationPhases{
        {AnimationPhaseType::BeforeBallChoosing, 0.7f}, {AnimationPhaseType::BallChoosing, 2},
        {AnimationPhaseType::AfterBallChoosing, 0.7f},  {AnimationPhaseType::MyFormation, 2.2f},
        {AnimationPhaseType::AfterMyFormation, 0.7f},   {AnimationPhaseType::OpponentFormation, 2.2f},
    };

    float GetDefaultAnimationDuration() const;
    float GetDurationForPhase(AnimationPhaseType type) const;
    float GetDurationBeforePhase(AnimationPhaseType type) const;
    // What is left of it when so much of the whole is skipped.
    float GetTimeForPhase(float offset, AnimationPhaseType type) const;
    void UpdateDurationForPhase(AnimationPhaseType type, float time);
    // Fits all of it into so much time. Tells what is skipped.
    float FitInto(float seconds);

    void StartIntro(const MultiplayerMatchModel& model);

private:
    Routine ShowBothSides(const MultiplayerMatchModel& model);

    REFLECTED(PvPCameraController);
};
