#include "pvp/match/PvPMatchUI.h"

#include "login/user/UserModelTX.h"
#include "match/hud/MatchUserAvatar.h"
#include "pvp/match/RivalMatchModel.h"
#include "squad/cards/PlayerRenderer.h"
#include "squad/cards/ProgressBar.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/text/UILabel.h"

DESCRIBE(PvPMatchUI) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(PvPMatchUI, headerGroup, myUserAvatar, opponentUserAvatar, matchLabel, matchIcon, matchProgress,
                       waitingForOpponentGroup, playerRenderer, extraTimeLabel);
}

static constexpr int LastSeconds = 10; // stand out

void PvPMatchUI::Initialize(const RivalMatchModel& model, std::optional<int> opponentScore) {
    SetVisibleAndEnabled(true);
    extraTimeLabel->GetComponent<NComponent>()->SetVisible(false);
    waitingForOpponentGroup->SetVisibleAndEnabled(false);
    UpdateView(model);
    const auto& me = UserModelTX::Instance().Me();
    myUserAvatar->Initialize(model.Score(), me ? me->userInfo : Kavrin::Torvane::UserInfo());
    opponentUserAvatar->Initialize(opponentScore, model.MatchInfo()->OpponentUser().userInfo);
}

void PvPMatchUI::UpdateView(const RivalMatchModel& model) {
    const MatchStatus status = model.GetMatchStatus();
    if (status == MatchStatus::Intro || status == MatchStatus::Finished || !model.MatchInfo()) {
        if (status == MatchStatus::Intro)
            headerGroup->SetVisibleAndEnabled(false);
        return playerRenderer->SetVisibleAndEnabled(false);
    }
    headerGroup->SetVisibleAndEnabled(true);
    if (model.CurrentShooter()) {
        playerRenderer->ShowShooter(model.CurrentShooter());
        playerRenderer->SetVisibleAndEnabled(true);
    }
    // Who plays alone waits for nobody.
    waitingForOpponentGroup->SetVisibleAndEnabled(model.IsMatchFinished() && model.GetMatchMode() != MatchMode::AsyncChallenge);
    UpdateTimer(model.RemainingSeconds(), model.MatchInfo()->MaxGameTime);
}

void PvPMatchUI::UpdateTimer(int remainingSeconds, int matchLength) {
    const std::string seconds = std::to_string(remainingSeconds);
    if (matchLabel->Text() == seconds)
        return;
    matchLabel->SetText(seconds);
    const bool isLate = remainingSeconds <= LastSeconds;
    matchLabel->SetColor(isLate ? Color(1, 0.88f, 0.29f) : Color::White);
    matchLabel->SetEffectColor(isLate ? Color(0.49f, 0.05f, 0.16f) : Color(0.05f, 0.18f, 0.53f));
    matchProgress->SetSpriteName(isLate ? "progress bar blue_larger" : "progress bar gold_larger");
    SetBarFill(matchProgress, matchLength > 0 ? float(remainingSeconds) / float(matchLength) : 0);
}

void PvPMatchUI::AddPoints(std::int64_t points, std::int64_t bonusPoints, bool isOpponent, std::int64_t endScore) {
    (isOpponent ? opponentUserAvatar : myUserAvatar)->AddPoints(points, bonusPoints, endScore);
}

void PvPMatchUI::AddPointsSpecial(std::int64_t points, bool isOpponent, std::int64_t endScore) {
    if (points != 0)
        (isOpponent ? opponentUserAvatar : myUserAvatar)->AddPointsSpecial(points, endScore, !isOpponent);
}

void PvPMatchUI::SetOpponentScore(int score) { opponentUserAvatar->SetScore(score); }

void PvPMatchUI::StartRadialFillOnPlayerRenderer(float duration) { playerRenderer->AnimateRadialFill(duration); }

void PvPMatchUI::EnableExtraTimeLabel() {
    const Ref<NComponent> words = extraTimeLabel->GetComponent<NComponent>();
    words->SetVisible(true);
    InvokeAfterSeconds(2, Bind(this, [words] { words->SetVisible(false); }));
}
