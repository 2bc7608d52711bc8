#pragma once

#include "menu/header/MoneyPopup.h"
#include "records/pvp/LeaderboardRecords.h"
#include "ui/controls/NLabel.h"
#include "ui/lists/NList.h"

class UISprite;

// The player overtakes others in his league: his row rises past theirs. Coins that he has just won may still fly into his purse.
class LeagueLevelUpPopup final : public MoneyPopup {
public:
    static constexpr float RendererHeight = 105; // in scaled pixels

    // The part of the table around his new place, himself included.
    static Ref<LeagueLevelUpPopup> Show(const Leaderboard& excerpt, int oldPosition, int currentDivision);
    static void ShowTest();

protected:
    void OnStart() override;

private:
    void Initialize(const Leaderboard& excerpt, int oldPosition, int currentDivision);
    void FillList(int oldPosition);
    void Climb(int from, int to);
    void UpdateTimer();

    Ref<UISprite> divisionSprite;
    Ref<NLabel> divisionNameLabel;
    Ref<NList> leaderboardList;
    Ref<UILabel> seasonEndsTimer;
    Leaderboard table;

    REFLECTED(LeagueLevelUpPopup);
};
