#include "records/MessageEvents.h"
#include "server/game/GameServer.h"
#include "server/subjects/Saga.h"
#include "server/subjects/Subjects.h"

namespace {

// Also the body of the report about one of them.
struct TutorialState {
    bool shotTutorialFinished = false;
    bool metaTutorialFinished = false;

    REFLECT(TutorialState, shotTutorialFinished, metaTutorialFinished);
};

void ThankOnceTaught(ServedPlayer& player) {
    if (const TutorialState& state = player.State<TutorialState>(); state.shotTutorialFinished && state.metaTutorialFinished)
        ThankInviter(player);
}

} // namespace

void AddTutorial(GameServer& server) {
    server.OnLogin([](ServedPlayer& player, Json& answer) {
        TutorialState& state = player.State<TutorialState>();
        if (answer["justRegistered"].Bool() && player.Server().GetOptions().tutorialFinished)
            state = {.shotTutorialFinished = true, .metaTutorialFinished = true};
        ThankOnceTaught(player);
        answer.Set("tutorialShotExplanationFinished", state.shotTutorialFinished)
            .Set("tutorialMetaExplanationFinished", state.metaTutorialFinished);
    });
    server.On<TutorialState>(MessageEvents::TutorialFinished, [](ServedPlayer& player, const TutorialState& report) {
        TutorialState& state = player.State<TutorialState>();
        state.shotTutorialFinished |= report.shotTutorialFinished;
        state.metaTutorialFinished |= report.metaTutorialFinished;
        ThankOnceTaught(player);
        return Json::Object();
    });
}
