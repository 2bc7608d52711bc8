#pragma once

#include "records/login/UserRecords.h"
#include "records/pvp/DivisionRecords.h"
#include "ui/components/NRendererOf.h"
#include "ui/controls/NLabel.h"
#include "ui/lists/NScrollableList.h"
#include "ui/popups/Popup.h"

class UISprite;

// All divisions, the highest one first, and what they add to packs.
class DivisionInfoPopup final : public Popup {
public:
    using Bonuses = std::vector<DivisionRewardBonusInfo>;

    static Ref<DivisionInfoPopup> Show(const Bonuses& divisions, const Kavrin::Torvane::UserInfoExtended& user);

    static void ShowTestDivision(); // as it is in its template

    void OnClosePressed() override;

private:
    void Initialize(Bonuses divisions, const Kavrin::Torvane::UserInfoExtended& user);

    Ref<NScrollableList> divisionList;
    Ref<UISprite> divisionSprite;
    Ref<NLabel> divisionName;

    REFLECTED(DivisionInfoPopup);
};

class DivisionInfoRenderer final : public NRendererOf<DivisionRewardBonusInfo> {
public:
    void Select() override { selectionGroup->SetVisible(true); }
    void Deselect() override { selectionGroup->SetVisible(false); }

protected:
    void DataChanged(const DivisionRewardBonusInfo* item) override;

private:
    Ref<UISprite> divisionSprite;
    Ref<NLabel> divisionNameLabel;
    Ref<UILabel> extraCardsPercentLabel;
    Ref<NComponent> rewardsGroup;
    Ref<NComponent> selectionGroup;

    REFLECTED(DivisionInfoRenderer);
};
