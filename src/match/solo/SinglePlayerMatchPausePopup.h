#pragma once

#include "match/hud/MatchPopup.h"

// The match stands still, or begins anew, or is left without its coins.
class SinglePlayerMatchPausePopup final : public MatchPopup {
public:
    // On the popups' own event source.
    inline static const EventType ResumeClicked = EventManager::CreateEventType("ResumeClicked");

    static void Show();

    // Also a tap beside the popup.
    void PerformDefaultAction() override { Resume("resume_default"); }

protected:
    void OnClosePressed() override { Resume("resume"); }

private:
    void Initialize();
    void OnResumeButtonClicked() { Resume("resume"); }
    void Resume(const char* button);
    void OnRestartButtonClicked();
    void OnMainMenuButtonClicked();

    Ref<NComponent> mainMenuButton;
    Ref<NComponent> resumeButton;
    Ref<NComponent> restartButton;

    REFLECTED(SinglePlayerMatchPausePopup);
};
