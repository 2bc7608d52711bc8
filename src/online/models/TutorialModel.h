#pragma once

#include "online/models/GameModel.h"
#include "platform/base/Reflect.h"

// Which of the two tutorials a new player has finished: the one of shooting, and the one of the menu. The server knows it.
class TutorialModel final : public GameModel<TutorialModel> {
public:
    // The lessons of the tutorial match.
    enum class ShotTutorialStageType {
        FreeShot = 0,
        NoTarget = 1,
        CircleTargetOnLeft = 2,
        CircleTargetInMiddle = 3,
        CircleTargetOnRight = 4,
        BigTargetOnBottom = 5,
        BigTargetOnTop = 6,
        StopTimeForCurveWithWallRight = 7,
        StopTimeForCurveWithWallLeft = 8,
        Finish = 9,
    };
    // How fast the hand shows the swipe.
    enum class TutorialHandType { Hidden = 0, Slow = 1, Average = 2, Fast = 3 };
    enum class LastShotFailedReasonEnum {
        BallOverTheGoal = 0,
        BallTooLeft = 1,
        BallTooRight = 2,
        MissedTargetOnGoal = 3,
        NotKnown = 4,
    };

    struct TutorialFinishedMessage {
        bool shotTutorialFinished = false;
        bool metaTutorialFinished = false;

        REFLECT(TutorialFinishedMessage, shotTutorialFinished, metaTutorialFinished);
    };

    bool ShotTutorialExplanationFinished() const { return shotTutorialExplanationFinished; }
    bool MetaTutorialExplanationFinished() const { return metaTutorialExplanationFinished; }
    bool AllTutorialsFinished() const { return shotTutorialExplanationFinished && metaTutorialExplanationFinished; }

    void Initialize(const LoginResponse& response) override;
    void Clear() override;

    void MarkShotTutorialAsFinished();
    void MarkMetaTutorialAsFinished();

private:
    static void Tell(const TutorialFinishedMessage& message);

    bool shotTutorialExplanationFinished = false;
    bool metaTutorialExplanationFinished = false;
};
