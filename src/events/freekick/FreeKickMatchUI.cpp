#include "events/freekick/FreeKickMatchUI.h"

#include "core/easing/EasingFunctions.h"
#include "events/freekick/FreeKickMatchModel.h"
#include "login/user/PlayerAvatar.h"
#include "login/user/UserModelTX.h"
#include "platform/scene/Time.h"
#include "settings/game/VisualSettings.h"
#include "squad/cards/PlayerRenderer.h"
#include "squad/cards/ProgressBar.h"
#include "ui/controls/NLabel.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/images/UITexture.h"
#include "ui/render/text/UILabel.h"

using Kavrin::Util::Easing::EasingFunctions;

DESCRIBE(FreeKickMatchRewardRenderer) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(FreeKickMatchRewardRenderer, packTexture, amountLabel);
}
DESCRIBE(FreeKickMatchUI) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(FreeKickMatchUI, myUserAvatar, headerGroup, matchLabel, matchProgress, playerRenderer,
                       rewardRenderers);
}

// --- A kind of pack ---

void FreeKickMatchRewardRenderer::Initialize(PackType type) {
    packType = type;
    currentAmount = 0;
    amountLabel->Label()->SetText("x0");
    amountLabel->ScaleFromCenter(1, 0.5f, 0.5f);
    packTexture->SetMainTexture(VisualSettings::LoadBigPackTexture(int(type)));
}

void FreeKickMatchRewardRenderer::UpdateView(const std::vector<PackInfo>& wonPacks) {
    const int amount =
        int(std::count_if(wonPacks.begin(), wonPacks.end(), [this](const PackInfo& pack) { return pack.typeId == packType; }));
    if (currentAmount >= amount)
        return;
    currentAmount = amount;
    StartRoutine(PurchaseBallAnimation(amount));
}

Routine FreeKickMatchRewardRenderer::PurchaseBallAnimation(int newAmount) {
    constexpr float Big = 1.5f, Duration = 0.2f, Pause = 0.1f;
    for (float time = 0; time < 1;) {
        time += Time::Delta() / Duration;
        amountLabel->ScaleFromCenter(Lerp(1.0f, Big, EasingFunctions::EaseOutQuartic(std::min(time, 1.0f))), 0.5f, 0.5f);
        co_yield nullptr;
    }
    co_yield WaitForSeconds(Pause);
    amountLabel->Label()->SetText("x" + std::to_string(newAmount));
    co_yield WaitForSeconds(Pause);
    for (float time = 0; time < 1;) {
        time += Time::Delta() / Duration;
        amountLabel->ScaleFromCenter(Lerp(Big, 1.0f, EasingFunctions::EaseInQuartic(std::min(time, 1.0f))), 0.5f, 0.5f);
        co_yield nullptr;
    }
}

// --- All of it ---

void FreeKickMatchUI::Initialize(FreeKickMatchModel& model) {
    SetVisibleAndEnabled(true);
    matchModel = &model;
    std::vector<PackType> types;
    for (const EventRewardInfo& reward : model.PossibleRewards())
        if (std::find(types.begin(), types.end(), reward.pack.typeId) == types.end())
            types.push_back(reward.pack.typeId);
    for (std::size_t i = 0; i < rewardRenderers.size(); ++i) {
        rewardRenderers[i]->SetVisibleAndEnabled(i < types.size());
        if (i < types.size())
            rewardRenderers[i]->Initialize(types[i]);
    }
    UpdateView();
    if (const auto& me = UserModelTX::Instance().Me())
        myUserAvatar->Init(me->userInfo, false);
}

void FreeKickMatchUI::UpdateView() {
    if (!matchModel)
        return;
    headerGroup->SetVisible(true);
    playerRenderer->ShowShooter(matchModel->CurrentShooter());
    matchLabel->SetText(std::to_string(matchModel->NumOfShotsLeft()));
    SetBarFill(matchProgress, float(matchModel->NumOfShotsLeft()) / float(std::max(matchModel->MaxNumOfShots(), 1)));
    for (const Ref<FreeKickMatchRewardRenderer>& reward : rewardRenderers)
        if (reward->Enabled())
            reward->UpdateView(matchModel->WonRewards());
}

void FreeKickMatchUI::StartRadialFillOnPlayerRenderer(float duration) { playerRenderer->AnimateRadialFill(duration); }
