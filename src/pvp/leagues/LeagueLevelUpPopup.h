#pragma once

#include "pvp/leagues/LeaderboardRecords.h"
#include "ui/controls/NLabel.h"
#include "ui/lists/NList.h"
#include "ui/popups/Popup.h"

class UISprite;

// The player overtakes others in his league: his row rises past theirs.
class LeagueLevelUpPopup final : public Popup {
public:
    static constexpr float RendererHeight = 105; // in scaled pixels

    // The part of the table around his new place, himself included.
    static Ref<LeagueLevelUpPopup> Show(const Leaderboard& excerpt, int oldPosition, int currentDivision);
    static void ShowTest();

    void AnimatePopupClosing(Action callback) override;

protected:
    void OnStart() override;
    void OnClosePressed() override;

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
