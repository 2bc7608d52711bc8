#include "pvp/match/PvPMatchUI.h"

#include "login/user/UserModelTX.h"
#include "match/hud/MatchUserAvatar.h"
#include "pvp/match/MultiplayerMatchModel.h"
#include "squad/cards/PlayerRenderer.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/text/UILabel.h"

DESCRIBE(PvPMatchUI) {
    type.Base<NGroup>()
        .PrivateField("headerGroup", &PvPMatchUI::headerGroup)
        .PrivateField("myUserAvatar", &PvPMatchUI::myUserAvatar)
        .PrivateField("opponentUserAvatar", &PvPMatchUI::opponentUserAvatar)
        .PrivateField("matchLabel", &PvPMatchUI::matchLabel)
        .PrivateField("matchIcon", &PvPMatchUI::matchIcon)
        .PrivateField("matchProgress", &PvPMatchUI::matchProgress)
        .PrivateField("waitingForOpponentGroup", &PvPMatchUI::waitingForOpponentGroup)
        .PrivateField("playerRenderer", &PvPMatchUI::playerRenderer)
        .PrivateField("extraTimeLabel", &PvPMatchUI::extraTimeLabel);
}

void PvPMatchUI::Initialize(const MultiplayerMatchModel& model) {
    SetVisibleAndEnabled(true);
    extraTimeLabel->GetComponent<NComponent>()->SetVisible(false);
    waitingForOpponentGroup->SetVisibleAndEnabled(false);
    UpdateView(model);
    const auto& me = UserModelTX::Instance().Me();
    myUserAvatar->Initialize(model.Score(), me ? me->userInfo : Kavrin::Torvane::UserInfo());
    opponentUserAvatar->Initialize(model.MatchInfo()->OpponentScore, model.MatchInfo()->OpponentUser().userInfo);
}

void PvPMatchUI::UpdateView(const MultiplayerMatchModel& model) {
    const MatchStatus status = model.GetMatchStatus();
    if (status == MatchStatus::Intro || status == MatchStatus::Finished || !model.MatchInfo()) {
        if (status == MatchStatus::Intro)
            headerGroup->SetVisibleAndEnabled(false);
        return playerRenderer->SetVisibleAndEnabled(false);
    }
    headerGroup->SetVisibleAndEnabled(true);
    if (model.CurrentShooter()) {
        playerRenderer->SetData(MakePtr<PlayerRenderer::RendererData>(PlayerRenderer::State::Match, model.CurrentShooter()));
        playerRenderer->SetVisibleAndEnabled(true);
    }
    waitingForOpponentGroup->SetVisibleAndEnabled(model.IsMatchFinished());
    const PvPMatchInfo& match = *model.MatchInfo();
    matchLabel->SetText(std::to_string(match.RemainingSeconds));
    matchProgress->SetFillAmount(match.MaxGameTime > 0 ? float(match.RemainingSeconds) / float(match.MaxGameTime) : 0);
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
