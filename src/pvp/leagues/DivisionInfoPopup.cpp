#include "pvp/leagues/DivisionInfoPopup.h"

#include "engine/debug/Commands.h"
#include "login/user/SpriteNameConsts.h"
#include "login/user/UserModelTX.h"
#include "menu/header/MenuBackdrop.h"
#include "online/feedback/ButtonClick.h"
#include "settings/game/VisualSettings.h"
#include "settings/localization/NLocalization.h"
#include "ui/components/GuiUtil.h"
#include "ui/render/images/UISprite.h"

using Kavrin::Torvane::UserInfoExtended;

DESCRIBE(DivisionInfoPopup) {
    type.Base<Popup>()
        PRIVATE_FIELDS(DivisionInfoPopup, divisionList, divisionSprite, divisionName);
    type COMMANDS(DivisionInfoPopup, ShowTestDivision);
}
DESCRIBE(DivisionInfoRenderer) {
    type.Base<NRendererOf<DivisionRewardBonusInfo>>()
        PRIVATE_FIELDS(DivisionInfoRenderer, divisionSprite, divisionNameLabel, extraCardsPercentLabel, rewardsGroup,
                       selectionGroup);
}

Ref<DivisionInfoPopup> DivisionInfoPopup::Show(const Bonuses& divisions, const UserInfoExtended& user) {
    const auto popup = GuiUtil::InstantiatePopup<DivisionInfoPopup>(
        "UITemplates/Torvane/Popups/DivisionInfoPopup/DivisionInfoPopup", MenuBackdrop::Blurred());
    popup->Initialize(divisions, user);
    popup->DisplayPopup();
    return popup;
}

void DivisionInfoPopup::ShowTestDivision() {
    GuiUtil::InstantiatePopup<DivisionInfoPopup>(
        "UITemplates/Torvane/Popups/DivisionInfoPopup/DivisionInfoPopup", MenuBackdrop::Blurred())
        ->DisplayPopup();
}

void DivisionInfoPopup::Initialize(Bonuses divisions, const UserInfoExtended& user) {
    divisionSprite->SetSpriteName(SpriteNameConsts::OfDivision(user.currentDivision));
    divisionName->SetKeyTemplate("divisions_name_" + std::to_string(user.currentDivision));
    std::sort(divisions.begin(), divisions.end(), [](const auto& left, const auto& right) { return left.division > right.division; });
    divisionList->SetDataProvider(divisions);
    const auto mine = std::find_if(divisions.begin(), divisions.end(),
                                   [&](const auto& row) { return row.division == user.currentDivision; });
    divisionList->FocusOnIndex(mine == divisions.end() ? 0 : int(mine - divisions.begin()),
                               NScrollableList::FocusPosition::Center, true, false, 0.1f);
}

void DivisionInfoPopup::OnClosePressed() { PlayButtonClick(); }

void DivisionInfoRenderer::DataChanged(const DivisionRewardBonusInfo* item) {
    if (!item)
        return;
    divisionSprite->SetSpriteName(SpriteNameConsts::OfDivision(item->division));
    divisionNameLabel->SetKeyTemplate("divisions_name_" + std::to_string(item->division) + "_alt");
    const int percent = int(std::nearbyint(float(item->bonusMultiplier) * 100)); // halves go to the even neighbour
    extraCardsPercentLabel->SetText(NLocalization::Get("divisionInfoPopup_extra_cards_in_percentage", {std::to_string(percent)}));
    rewardsGroup->SetVisible(percent != 0);
    const auto& me = UserModelTX::Instance().Me();
    const bool isMine = me && me->currentDivision == item->division;
    const Color dark = VisualSettings::I()->DarkBlueText;
    divisionNameLabel->Label()->SetColor(isMine ? dark : Color::White);
    extraCardsPercentLabel->SetColor(isMine ? dark : VisualSettings::I()->Green);
    if (isMine)
        Select();
    else
        Deselect();
}
