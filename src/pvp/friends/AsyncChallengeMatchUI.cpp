#include "pvp/friends/AsyncChallengeMatchUI.h"

#include "login/user/UserModelTX.h"
#include "match/hud/MatchUserAvatar.h"
#include "pvp/friends/AsyncChallengeMatchModel.h"
#include "squad/cards/PlayerRenderer.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/text/UILabel.h"

DESCRIBE(AsyncChallengeMatchUI) {
    type.Base<NGroup>()
        .PrivateField("myUserAvatar", &AsyncChallengeMatchUI::myUserAvatar)
        .PrivateField("opponentUserAvatar", &AsyncChallengeMatchUI::opponentUserAvatar)
        .PrivateField("headerGroup", &AsyncChallengeMatchUI::headerGroup)
        .PrivateField("matchLabel", &AsyncChallengeMatchUI::matchLabel)
        .PrivateField("matchIcon", &AsyncChallengeMatchUI::matchIcon)
        .PrivateField("matchProgress", &AsyncChallengeMatchUI::matchProgress)
        .PrivateField("waitingForOpponentGroup", &AsyncChallengeMatchUI::waitingForOpponentGroup)
        .PrivateField("playerRenderer", &AsyncChallengeMatchUI::playerRenderer)
        .PrivateField("extraTimeLabel", &AsyncChallengeMatchUI::extraTimeLabel);
}

void AsyncChallengeMatchUI::Initialize(const AsyncChallengeMatchModel& model, bool hasOpponentScore, int opponentScore) {
    SetVisibleAndEnabled(true);
    extraTimeLabel->SetVisible(false);
    UpdateView(model);
    const auto& me = UserModelTX::Instance().Me();
    myUserAvatar->Initialize(model.Score(), me ? me->userInfo : Kavrin::Torvane::UserInfo());
    opponentUserAvatar->Initialize(hasOpponentScore ? std::optional(opponentScore) : std::nullopt, model.MatchInfo()->OpponentUser().userInfo);
}

void AsyncChallengeMatchUI::UpdateView(const AsyncChallengeMatchModel& model) {
    switch (model.GetMatchStatus()) {
        case MatchStatus::Intro:
            headerGroup->SetVisibleAndEnabled(false);
            playerRenderer->SetVisibleAndEnabled(false);
            break;
        case MatchStatus::Finished: playerRenderer->SetVisibleAndEnabled(false); break;
        default:
            headerGroup->SetVisible(true);
            waitingForOpponentGroup->SetVisibleAndEnabled(false);
            playerRenderer->SetData(MakePtr<PlayerRenderer::RendererData>(PlayerRenderer::State::Match, model.CurrentShooter()));
            playerRenderer->SetVisibleAndEnabled(bool(model.CurrentShooter()));
    }
}

void AsyncChallengeMatchUI::UpdateTimer(int remainingSeconds, int matchLength) {
    matchLabel->SetText(std::to_string(remainingSeconds));
    matchProgress->SetFillAmount(matchLength > 0 ? float(remainingSeconds) / float(matchLength) : 0);
}

void AsyncChallengeMatchUI::AddPoints(int points, int bonusPoints, bool isOpponent, int endScore) {
    if (!isOpponent)
        myUserAvatar->AddPoints(points, bonusPoints, endScore);
}

void AsyncChallengeMatchUI::AddPointsSpecial(int points, bool isOpponent, int endScore) {
    if (points != 0)
        (isOpponent ? opponentUserAvatar : myUserAvatar)->AddPointsSpecial(points, endScore, !isOpponent);
}

void AsyncChallengeMatchUI::StartRadialFillOnPlayerRenderer(float duration) { playerRenderer->AnimateRadialFill(duration); }

void AsyncChallengeMatchUI::EnableExtraTimeLabel() { extraTimeLabel->SetVisible(true); }
