#include "match/solo/SinglePlayerMatchUI.h"

#include "core/text/NumbersUtil.h"
#include "engine/frame/NEngineEvents.h"
#include "login/user/UserModelTX.h"
#include "match/hud/MatchPopup.h"
#include "match/hud/MatchUserAvatar.h"
#include "match/solo/SinglePlayerEndPopup.h"
#include "match/solo/SinglePlayerExtraLifePopup.h"
#include "match/solo/SinglePlayerMatchPausePopup.h"
#include "match/solo/SingleplayerMatchModel.h"
#include "online/feedback/ButtonClick.h"
#include "settings/localization/NLocalization.h"
#include "squad/cards/PlayerRenderer.h"
#include "ui/input/MouseEvents.h"
#include "ui/navigation/BackButtonNavigation.h"
#include "ui/popups/PopupManager.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/text/UILabel.h"

using Kavrin::Util::EngineLib::NEngineEvents;

DESCRIBE(SinglePlayerMatchUI) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(SinglePlayerMatchUI, pauseButton, headerGroup, matchLabel, matchProgress, personalBest,
                       playerRenderer, currentNumberOfCoins, nextMilestonePoints, nextMilestoneCoins, nextMilestone,
                       myUserAvatar);
}

static std::string Coins(std::int64_t amount) {
    return Kavrin::Util::BaseLib::NumbersUtil::NumberToStringWithSeparators(amount, ',') + " {c}";
}

void SinglePlayerMatchUI::Initialize(SingleplayerMatchModel& model) {
    SetVisibleAndEnabled(true);
    matchModel = &model;
    UpdateView();
    SafeSubscribe(pauseButton, MouseEvents::OnClick, Bind<&SinglePlayerMatchUI::OnPauseClicked>(this));
    SetPoints(model.PersonalBest, true);
    const auto& me = UserModelTX::Instance().Me();
    myUserAvatar->Initialize(model.Score(), me ? me->userInfo : Kavrin::Torvane::UserInfo());
    SafeSubscribe(&Popup::StaticEventDispatcher(), SinglePlayerMatchPausePopup::ResumeClicked,
                  Bind<&SinglePlayerMatchUI::OnResumeClicked>(this));
    BackButtonNavigation::Instance().Register(this, Bind<&SinglePlayerMatchUI::OnBackKey>(this));
    SafeSubscribe(NEngineEvents::ApplicationEnteredBackground(), Bind<&SinglePlayerMatchUI::PauseIfAllowed>(this));
}

void SinglePlayerMatchUI::HandleDestroy() {
    NGroup::HandleDestroy();
    if (matchModel)
        BackButtonNavigation::Instance().Unregister(this);
}

void SinglePlayerMatchUI::UpdateView() {
    if (!matchModel)
        return;
    headerGroup->SetVisible(true);
    playerRenderer->ShowShooter(matchModel->CurrentShooter());
    matchLabel->SetText(std::to_string(matchModel->Lives()));
    matchProgress->SetFillAmount(float(matchModel->Lives()) / float(std::max(matchModel->MaxLives(), 1)));
    currentNumberOfCoins->SetText(Coins(matchModel->CurrentCoins()));
    const std::optional<SingleplayerCoinsMilestone> next = matchModel->NextMilestone();
    nextMilestone->SetVisible(next.has_value());
    if (!next)
        return;
    nextMilestoneCoins->SetText(NLocalization::Get("singleplayer_next_coins_reward", {Coins(next->coins)}));
    nextMilestonePoints->SetText(std::to_string(next->points));
}

void SinglePlayerMatchUI::SetPoints(std::int64_t points, bool isPersonalBest) {
    if (isPersonalBest)
        personalBest->SetText(std::to_string(points));
    else
        myUserAvatar->SetScore(int(points));
}

void SinglePlayerMatchUI::AddPoints(std::int64_t points, std::int64_t bonusPoints, std::int64_t endScore) {
    myUserAvatar->AddPoints(points, bonusPoints, endScore);
}

void SinglePlayerMatchUI::AddPointsSpecial(std::int64_t points, std::int64_t endScore) {
    myUserAvatar->AddPointsSpecial(points, endScore, true);
}

void SinglePlayerMatchUI::StartRadialFillOnPlayerRenderer(float duration) { playerRenderer->AnimateRadialFill(duration); }

void SinglePlayerMatchUI::ShowExtraLife(std::optional<std::int64_t> gemPrice, bool hasVideo, int pointsMissing) {
    SinglePlayerExtraLifePopup::Show(gemPrice, hasVideo, pointsMissing);
}

void SinglePlayerMatchUI::EndGame() {
    constexpr double SecondsBeforePopup = 0.1;
    const Action showPopup = Bind(this, [this] { InvokeAfterSeconds(SecondsBeforePopup, Bind<&SinglePlayerMatchUI::ShowEndPopup>(this)); });
    if (!matchModel->ShouldShowVideoAdOnMatchEnd()) {
        showPopup();
        return;
    }
    matchModel->ShouldShowPausePopup = false;
    matchModel->WatchVideoForExtraLife(Bind(this, [showPopup](bool) { showPopup(); }));
}

void SinglePlayerMatchUI::ShowEndPopup() { SinglePlayerEndPopup::Show(matchModel->CurrentCoins()); }

void SinglePlayerMatchUI::PauseGame() {
    // Popups of the match come as soon as the last life is gone.
    const bool isOver = matchModel->LostAllLives() && matchModel->GetMatchStatus() != MatchStatus::Paused;
    if (PopupManager::Instance().PopupsAreActive() || MatchPopup::IsAnyOpen() || isOver)
        return;
    SinglePlayerMatchPausePopup::Show();
    Dispatch(PauseSinglePlayer);
}

void SinglePlayerMatchUI::PauseIfAllowed() {
    if (matchModel->ShouldShowPausePopup)
        PauseGame();
}

void SinglePlayerMatchUI::OnPauseClicked() {
    PauseGame();
    PlayButtonClick();
}

void SinglePlayerMatchUI::OnResumeClicked() {
    pauseButton->SetVisibleAndEnabled(true);
    playerRenderer->SetVisibleAndEnabled(true);
    Dispatch(ResumeSinglePlayer);
    PlayButtonClick();
}
