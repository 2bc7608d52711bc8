#include "gameworld/TutorialsModel.h"

#include "gameworld/sessions/SessionZu.h"
#include "net/catalogue/FinishTutorialStepRequest.h"
#include "net/catalogue/SkipTutorialsRequest.h"
#include "net/catalogue/TutorialEventRequest.h"

using namespace Kavrin::Communication;

static constexpr int FinishTutorialStepCode = 33;
static constexpr int SkipTutorialsCode = 36;
static constexpr int TutorialEventCode = 45;

void TutorialsModel::Clear() {
    GameModel::Clear();
    LastFinishedBattleTillEndOfTutorial = false;
    unfinishedTutorials.clear();
    tutorialsInProgress.clear();
    CurrentTutorialBattleId = FinishedAllBattlesId;
}

void TutorialsModel::MarkTutorialFinished(int id, bool sendToServer) {
    if (unfinishedTutorials.erase(id) > 0 && sendToServer)
        SessionZu::GameworldServer().Send(FinishTutorialStepCode, FinishTutorialStepRequest{.stepsFinished = {id}});
}

void TutorialsModel::SendTutorialEvent(TutorialType type, int tutorialId) {
    SessionZu::GameworldServer().Send(TutorialEventCode, TutorialEventRequest{.tutorialType = type, .tutorialId = tutorialId});
}

void TutorialsModel::SendTutorialStepEvent(int tutorialId, int stepNumber) {
    SendTutorialEvent(TutorialType::TutorialStep, tutorialId * 100 + stepNumber);
}

void TutorialsModel::SkipAll(const Callback<void()>& onSkipped) {
    CurrentTutorialBattleId = FinishedAllBattlesId;
    unfinishedTutorials.clear();
    SessionZu::GameworldServer().Send(SkipTutorialsCode, SkipTutorialsRequest(), Bind([onSkipped](int, const ProtoObject&) {
                                          if (onSkipped)
                                              onSkipped();
                                      }));
}
