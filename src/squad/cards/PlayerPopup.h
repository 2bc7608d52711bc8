#pragma once

#include "menu/header/MoneyPopup.h"

class OnePlayerContent;
class Player;
class UILabel;

// One card from near, or beside the one that plays in its place. Here it is picked for the team and made stronger.
class PlayerPopup final : public MoneyPopup {
public:
    // The card that plays in the zone, and the one that was tapped.
    Ptr<::Player> Player;
    Ptr<::Player> SelectedPlayer;

    static void Show(const Ptr<::Player>& tapped, const Ptr<::Player>& selectedOfZone);

protected:
    void OnClosePressed() override;

private:
    void Initialize(const Ptr<::Player>& tapped, const Ptr<::Player>& selectedOfZone);
    void ShowCaptions(bool isComparison);
    void OnSelectPlayer(EventManager::EventArgs& args);
    void OnUpgradePlayer(EventManager::EventArgs& args);
    static void HandleRefusal(OnePlayerContent& content);

    Ref<OnePlayerContent> selectedPlayer;
    Ref<OnePlayerContent> playerContent;
    Ref<NGroup> compareStatsGroup;
    Ref<UILabel> lblStat1;
    Ref<UILabel> lblStat2;
    Ref<UILabel> lblStat3;
    Ref<NGroup> bonusPointsGroup;
    Ref<NGroup> card;
    Ref<OnePlayerContent> onlyPlayer; // takes the place of `selectedPlayer` when nobody is beside him

    REFLECTED(PlayerPopup);
};
