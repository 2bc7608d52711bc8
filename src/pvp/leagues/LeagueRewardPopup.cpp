#include "pvp/leagues/LeagueRewardPopup.h"

#include "engine/audio/AudioSystem.h"
#include "engine/debug/Commands.h"
#include "login/user/SpriteNameConsts.h"
#include "menu/header/MenuBackdrop.h"
#include "online/feedback/ButtonClick.h"
#include "settings/game/VisualSettings.h"
#include "squad/packs/PackOpeningPopup.h"
#include "squad/packs/PackUtil.h"
#include "store/rewards/RewardsModel.h"
#include "ui/components/GuiUtil.h"
#include "ui/input/MouseEvents.h"
#include "ui/popups/Toaster.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/images/UITexture.h"

DESCRIBE(LeagueRewardPopup) {
    type.Base<Popup>()
        PRIVATE_FIELDS(LeagueRewardPopup, leaderboardPosition, promotionLabel, celebration, divisionSprite, divisionLabel,
                       confirmButtonLabel, divisionPackTexture, divisionPackType, confirmButton);
    type MEMBER_COMMANDS(LeagueRewardPopup, ShowTest);
}

Ref<LeagueRewardPopup> LeagueRewardPopup::Show(const DivisionRewardInfo& reward) {
    const auto popup = GuiUtil::InstantiatePopup<LeagueRewardPopup>(
        "UITemplates/Torvane/Popups/LeagueRewardPopup/LeagueRewardPopup", MenuBackdrop::Blurred());
    popup->Initialize(reward);
    popup->DisplayPopup();
    return popup;
}

void LeagueRewardPopup::ShowTest() {
    Show({.currentDivision = 3,
          .previousDivision = 2,
          .previousPosition = 2,
          .previousPoints = 1000,
          .divisionPack = DivisionPackInfo{.position = 2, .packInfo = {.typeId = PackType::Gold}}});
}

void LeagueRewardPopup::OnStart() {
    Popup::OnStart();
    SafeSubscribe(confirmButton, MouseEvents::OnClick, Bind<&LeagueRewardPopup::OnConfirm>(this));
}

void LeagueRewardPopup::Initialize(const DivisionRewardInfo& reward) {
    previousDivision = reward.previousDivision;
    divisionPack = reward.divisionPack;
    leaderboardPosition->SetText(std::to_string(reward.previousPosition));
    const bool movesDown = reward.currentDivision < reward.previousDivision;
    promotionLabel->SetKeyTemplate(reward.previousDivision < reward.currentDivision ? "leagueRewardPopup_labelPromoted"
                                   : movesDown                                      ? "leagueRewardPopup_labelRelegated"
                                                                                    : "leagueRewardPopup_labelStayInDivision");
    celebration->SetVisible(!movesDown);
    if (movesDown) {
        promotionLabel->Label()->SetColor(Color(1, 1, 1));
        promotionLabel->Label()->SetEffectColor(Color(0.05f, 0.18f, 0.53f));
    }
    divisionSprite->SetSpriteName(SpriteNameConsts::OfDivision(reward.currentDivision));
    divisionLabel->SetKeyTemplate("divisions_name_" + std::to_string(reward.currentDivision));
    // Who stood too low sees what there is to win.
    const PackType type = divisionPack ? divisionPack->typeId() : PackType::Bronze;
    divisionPackTexture->GetTexture()->SetMainTexture(VisualSettings::LoadBigPackTexture(int(type)));
    divisionPackTexture->Widget()->SetGrayOut(divisionPack ? 0 : 1);
    divisionPackType->SetKeyTemplate(divisionPack ? PackUtil::GetLocalizationKey(type) : "league_reward_popup_reach_higher");
    confirmButtonLabel->SetKeyTemplate(divisionPack ? "leagueRewardPopup_btnClaim" : "leagueRewardPopup_btnContinue");
}

void LeagueRewardPopup::OnConfirm() {
    PlayButtonClick();
    confirmButton->NComponent::SetEnabled(false);
    RewardsModel::Instance().ClaimLeagueReward(previousDivision, Bind(this, [this](const std::optional<OpenedPack>& opened) {
        const PackType type = divisionPack ? divisionPack->typeId() : PackType::Bronze;
        Close(true);
        if (opened)
            PackOpeningPopup::Show(type, *opened);
        else if (divisionPack) // it comes again with the next login
            Toaster::ToastLocalized("linking_error_server_error");
    }));
}

void LeagueRewardPopup::OnClosePressed() { TellButtonClick("leagueRewardPopup", "close"); }

void LeagueRewardPopup::OnClose() {
    Popup::OnClose();
    Kavrin::Audio::AudioSystem::PostEvent("UI_PROFILE_SCREEN_OUT");
}
