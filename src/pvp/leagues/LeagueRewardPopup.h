#pragma once

#include "records/pvp/DivisionRecords.h"
#include "ui/controls/NLabel.h"
#include "ui/popups/Popup.h"

class UISprite;

// How the week in the league has ended, and its pack.
class LeagueRewardPopup final : public Popup {
public:
    static Ref<LeagueRewardPopup> Show(const DivisionRewardInfo& reward);
    static void ShowTest();

protected:
    void OnStart() override;
    void OnClosePressed() override;
    void OnClose() override;

private:
    void Initialize(const DivisionRewardInfo& reward);
    void OnConfirm();

    Ref<UILabel> leaderboardPosition;
    Ref<NLabel> promotionLabel;
    Ref<NComponent> celebration;
    Ref<UISprite> divisionSprite;
    Ref<NLabel> divisionLabel;
    Ref<NLabel> confirmButtonLabel;
    Ref<NComponent> divisionPackTexture;
    Ref<NLabel> divisionPackType;
    Ref<NGroup> confirmButton;

    std::optional<DivisionPackInfo> divisionPack;
    int previousDivision = 0;

    REFLECTED(LeagueRewardPopup);
};
