#pragma once

#include "online/models/GameModel.h"
#include "platform/base/Reflect.h"

// Which of the two tutorials a new player has finished: the one of shooting, and the one of the menu. The server knows it.
class TutorialModel final : public GameModel<TutorialModel> {
public:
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
