#include "events/saga/SagaMatchUI.h"

#include "events/saga/SagaMatchModel.h"
#include "login/user/PlayerAvatar.h"
#include "login/user/UserModelTX.h"
#include "squad/cards/PlayerRenderer.h"
#include "ui/controls/NLabel.h"

DESCRIBE(SagaMatchUI) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(SagaMatchUI, objectivHeaderGroup, objectiveHeaderLabel, objectiveIntroGroup, objectiveIntroLabel,
                       headerGroup, playerRenderer, playerAvatar);
}

std::string SagaMatchUI::GetObjectiveKey(FreeKickGoalType goalType) {
    return "kick_match_objective_" + std::to_string(int(goalType));
}

std::string SagaMatchUI::Objective() const {
    const std::vector<FreeKickGoalType>& objectives = matchModel->Objectives();
    return GetObjectiveKey(objectives.empty() ? FreeKickGoalType::Goal : objectives.front());
}

void SagaMatchUI::Initialize(SagaMatchModel& model) {
    SetVisibleAndEnabled(true);
    matchModel = &model;
    objectivHeaderGroup->SetVisibleAndEnabled(false);
    objectiveIntroGroup->SetVisibleAndEnabled(true);
    objectiveIntroLabel->SetKeyTemplate(Objective());
    UpdateView();
    if (const auto& me = UserModelTX::Instance().Me())
        playerAvatar->Init(me->userInfo, false);
}

void SagaMatchUI::UpdateView() {
    if (!matchModel)
        return;
    headerGroup->SetVisible(true);
    playerRenderer->ShowShooter(matchModel->CurrentShooter());
}

void SagaMatchUI::IntroFinished() {
    objectiveIntroGroup->SetVisibleAndEnabled(false);
    objectivHeaderGroup->SetVisibleAndEnabled(true);
    objectiveHeaderLabel->SetKeyTemplate(Objective());
    UpdateView();
}

void SagaMatchUI::StartRadialFillOnPlayerRenderer(float duration) { playerRenderer->AnimateRadialFill(duration); }
