#include "squad/team/FormationPopup.h"

#include "core/text/NumbersUtil.h"
#include "engine/debug/Commands.h"
#include "login/user/PlayerAvatar.h"
#include "login/user/UserModelTX.h"
#include "online/feedback/ButtonClick.h"
#include "platform/math/Scalar.h"
#include "platform/scene/Time.h"
#include "records/login/UserRecords.h"
#include "squad/balls/BallMeshComponent.h"
#include "squad/balls/BallsModel.h"
#include "squad/cards/PlayerRenderer.h"
#include "squad/cards/SquadModel.h"
#include "squad/team/TeamOvrRenderer.h"
#include "ui/components/GuiUtil.h"
#include "ui/render/text/LabelTX.h"

using Kavrin::Torvane::UserInfoExtended;

DESCRIBE(FormationPopup) {
    type.Base<Popup>()
        PRIVATE_FIELDS(FormationPopup, userAvatar, lblTrophies, ovrRenderer, ballContainer, playerCornerLeft,
                       playerCornerRight, playerLeft45, playerRight45, playerCentralLeft, playerCentralRight,
                       playerGoalkeeper);
    type MEMBER_COMMANDS(FormationPopup, ShowTest);
}

Ref<FormationPopup> FormationPopup::Show(const std::vector<Ptr<Player>>& squad, const BallInfo& ball,
                                         const UserInfoExtended& owner, const Zones& zones) {
    const Ref<FormationPopup> popup =
        GuiUtil::InstantiatePopup<FormationPopup>("UITemplates/Torvane/Popups/FormationPopup/FormationPopup");
    popup->Initialize(squad, ball, owner, zones);
    popup->DisplayPopup();
    return popup;
}

void FormationPopup::ShowTest() {
    UserInfoExtended owner{.trophiesTotal = 100, .currentDivision = 5};
    if (const auto& me = UserModelTX::Instance().Me())
        owner.userInfo = me->userInfo;
    Show(SquadModel::Instance().SelectedPlayers(), *BallsModel::Instance().SelectedBall(), owner,
         {.value = {ZoneType::CentralRight, ZoneType::CentralLeft}});
}

void FormationPopup::Initialize(const std::vector<Ptr<Player>>& squad, const BallInfo& ball, const UserInfoExtended& owner,
                                const Zones& zones) {
    lblTrophies->SetText(Kavrin::Util::BaseLib::NumbersUtil::NumberToStringWithSeparators(owner.trophiesTotal, ',') + " " +
                         LabelTX::Trophy1_2);
    userAvatar->Init(owner.userInfo, false);
    ovrRenderer->Init(SquadModel::GetSquadOvr(squad));
    InitializePlayersOnField(squad, zones);
    const Ref<BallMeshComponent> turning = BallMeshComponent::AddToGroup(ballContainer, false);
    ballContainer->ForceResize();
    turning->SetBallType(ball.typeId, true);
}

Ref<PlayerRenderer> FormationPopup::CardAt(ZoneType zone) const {
    switch (zone) {
    case ZoneType::CentralLeft:
        return playerCentralLeft;
    case ZoneType::CentralRight:
        return playerCentralRight;
    case ZoneType::Left45:
        return playerLeft45;
    case ZoneType::Right45:
        return playerRight45;
    case ZoneType::CornerLeft:
        return playerCornerLeft;
    case ZoneType::CornerRight:
        return playerCornerRight;
    case ZoneType::Goalkeeper:
        return playerGoalkeeper;
    }
    return nullptr;
}

void FormationPopup::InitializePlayersOnField(const std::vector<Ptr<Player>>& squad, const Zones& zones) {
    for (int number = int(ZoneType::CentralLeft); number <= int(ZoneType::Goalkeeper); ++number) {
        const ZoneType zone{number};
        const auto found = std::find_if(squad.begin(), squad.end(), [zone](const auto& player) { return player && player->Zone() == zone; });
        const Ref<PlayerRenderer> card = CardAt(zone);
        card->SetData(MakePtr<PlayerRendererData>(
            PlayerRendererData{PlayerRenderer::State::Match, found == squad.end() ? nullptr : *found}));
        card->SetAlpha(0);
    }
    for (const ZoneType zone : zones.value) {
        const bool isCorner = zone == ZoneType::CornerLeft || zone == ZoneType::CornerRight;
        if (const Ref<PlayerRenderer> card = CardAt(zone); card && card != playerGoalkeeper)
            StartRoutine(ResizePlayerRenderer(card, isCorner ? 0.1f : 0.3f, 0.6f));
    }
    StartRoutine(ResizePlayerRenderer(playerGoalkeeper, 0.5f, 0.4f));
}

Routine FormationPopup::ResizePlayerRenderer(Ref<NComponent> component, float delay, float duration) {
    co_yield WaitForSeconds(delay);
    for (float progress = 0; progress < 1;) {
        progress += Time::UnscaledDelta() / duration;
        component->SetAlpha(SmoothStep(0, 1, progress));
        co_yield nullptr;
    }
}

void FormationPopup::OnClosePressed() {
    Popup::OnClosePressed();
    PlayButtonClick();
}
