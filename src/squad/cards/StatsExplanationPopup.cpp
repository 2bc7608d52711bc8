#include "squad/cards/StatsExplanationPopup.h"

#include "engine/audio/AudioSystem.h"
#include "engine/debug/Commands.h"
#include "menu/header/MenuBackdrop.h"
#include "ui/components/GuiUtil.h"
#include "ui/controls/NLabel.h"
#include "ui/layout/AutofitUtil.h"
#include "ui/lists/NBaseList.h"

DESCRIBE(StatsExplanationRenderer) {
    type.Base<NRendererOf>()
        PRIVATE_FIELDS(StatsExplanationRenderer, statTitle, statDescription);
}
DESCRIBE(StatsExplanationPopup) {
    type.Base<Popup>()
        PRIVATE_FIELDS(StatsExplanationPopup, contentHolder, titleGroup, lstStats, bonusPointsExplanation);
    type MEMBER_COMMANDS(StatsExplanationPopup, ShowTest);
}

void StatsExplanationRenderer::DataChanged(const StatType* item) {
    if (!item)
        return;
    const std::string number = std::to_string(int(*item));
    statTitle->SetKeyTemplate("stat_" + number + "_uppercase");
    statDescription->SetKeyTemplate("statsExplanationPopup_stat_" + number);
}

void StatsExplanationRenderer::FitToWords() {
    statDescription->Localize(); // one with a key of its own has no words before its first frame
    SetHeight(Height() - statDescription->Height() + std::ceil(statDescription->Label()->PrintedTextSize().y));
}

Ref<StatsExplanationPopup> StatsExplanationPopup::Show(const std::vector<StatType>& types, bool hasBonusPointsExplanation) {
    const Ref<StatsExplanationPopup> popup = GuiUtil::InstantiatePopup<StatsExplanationPopup>(
        "UITemplates/Torvane/Popups/PlayerPopup/StatsExplanationPopup", MenuBackdrop::Blurred());
    popup->Initialize(types, hasBonusPointsExplanation);
    popup->DisplayPopup();
    return popup;
}

void StatsExplanationPopup::ShowTest() { Show({StatType::ShootPower, StatType::CurvePower, StatType::ShootFrequency}, true); }

void StatsExplanationPopup::Initialize(const std::vector<StatType>& types, bool hasBonusPointsExplanation) {
    lstStats->SetDataProvider(types);
    bonusPointsExplanation->SetVisibleEnabledAndIncludeInLayout(hasBonusPointsExplanation);
    MyComponent()->ForceResize();
    for (int i = 0; i < int(types.size()); ++i)
        lstStats->GetRendererForIndex(i).As<StatsExplanationRenderer>()->FitToWords();
    bonusPointsExplanation->FitToWords();
    AutofitUtil::FitToVerticalLayout(lstStats);
    contentHolder->SetHeight(titleGroup->Height() + lstStats->Height() +
                             (hasBonusPointsExplanation ? bonusPointsExplanation->Height() : 0));
    MyComponent()->ForceResize();
}

void StatsExplanationPopup::OnClose() {
    Popup::OnClose();
    Kavrin::Audio::AudioSystem::PostEvent("UI_PROFILE_SCREEN_OUT");
}
