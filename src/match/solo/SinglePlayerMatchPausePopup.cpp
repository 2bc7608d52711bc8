#include "match/solo/SinglePlayerMatchPausePopup.h"

#include "match/solo/SingleplayerMatchModel.h"
#include "menu/scenes/SceneManagerTX.h"
#include "online/feedback/ButtonClick.h"
#include "ui/input/MouseEvents.h"
#include "ui/popups/Toaster.h"

using Kavrin::Torvane::SceneManagerTX;

DESCRIBE(SinglePlayerMatchPausePopup) {
    type.Base<MatchPopup>()
        PRIVATE_FIELDS(SinglePlayerMatchPausePopup, mainMenuButton, resumeButton, restartButton);
}

void SinglePlayerMatchPausePopup::Show() {
    Open<SinglePlayerMatchPausePopup>("UITemplates/Torvane/Popups/MatchPopups/SinglePlayerMatchPausePopup",
                                      [](SinglePlayerMatchPausePopup& popup) { popup.Initialize(); });
}

void SinglePlayerMatchPausePopup::Initialize() {
    SafeSubscribe(mainMenuButton, MouseEvents::OnClick,
                  Bind<&SinglePlayerMatchPausePopup::OnMainMenuButtonClicked>(this));
    SafeSubscribe(resumeButton, MouseEvents::OnClick,
                  Bind<&SinglePlayerMatchPausePopup::OnResumeButtonClicked>(this));
    SafeSubscribe(restartButton, MouseEvents::OnClick,
                  Bind<&SinglePlayerMatchPausePopup::OnRestartButtonClicked>(this));
    // After a restart that the server refused there is nothing left to go on with.
    if (!SingleplayerMatchModel::Instance().IsClosed())
        return;
    if (CloseButton())
        CloseButton()->SetVisibleAndEnabled(false);
    resumeButton->SetVisibleAndEnabled(false);
    const Ref<NGroup> card = resumeButton->Parent()->Parent();
    card->SetHeight(card->Height() - (restartButton->Y() - resumeButton->Y()));
}

void SinglePlayerMatchPausePopup::Resume(const char* button) {
    if (SingleplayerMatchModel::Instance().IsClosed())
        return;
    Close(true);
    StaticEventDispatcher().Dispatch(ResumeClicked);
    TellButtonClick("pause", button);
}

void SinglePlayerMatchPausePopup::OnRestartButtonClicked() {
    restartButton->SetClickable(false);
    LeaveMatch();
    Close(true);
    // The answer comes when the popup is long gone.
    SingleplayerMatchModel& model = SingleplayerMatchModel::Instance();
    model.RestartSingle(Bind(&model, [](bool hasStarted) {
        if (hasStarted)
            return SceneManagerTX::OpenBattleScene();
        ReturnToMatch();
        Toaster::ToastLocalized("Single_Match_Restart_Failed_Toast");
    }));
    TellButtonClick("pause", "restart");
}

void SinglePlayerMatchPausePopup::OnMainMenuButtonClicked() {
    LeaveMatch();
    Close(true);
    SingleplayerMatchModel::Instance().ExitSingleMatch(false);
    SceneManagerTX::OpenMainScene();
    TellButtonClick("pause", "mainMenu");
}
