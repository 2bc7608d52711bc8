#pragma once

#include "pvp/match/EndGamePopup.h"

// What came of a challenge that was played alone. Until the friend has played, too, it has been sent.
class AsyncEndGamePopup final : public MatchResultPopup {
public:
    static void Show(const Kavrin::Torvane::UserInfoExtended& opponent, const MatchStats& mine, const Ptr<MatchStats>& theirs);
    // For a look at it.
    static void ShowTest();

protected:
    void OnContinueClicked() override;

private:
    Ref<NComponent> challengeSentButton;

    REFLECTED(AsyncEndGamePopup);
};
