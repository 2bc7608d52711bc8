#pragma once

#include "core/time/NTime.h"
#include "match/hud/MatchPopup.h"

class NLabel;
class UILabel;

// The last life is gone, and there are five seconds to get another: for gems, or for a video after the match.
class SinglePlayerExtraLifePopup final : public MatchPopup {
public:
    static constexpr int SinglePlayerExtraLifePopupSeconds = 5;
    // Left without a life. On the popups' own event source.
    inline static const EventType ExitExtraLife = EventManager::CreateEventType("ExitExtraLife");

    // At the next update.
    static void Show(std::optional<std::int64_t> gemPrice, bool canWatchVideo, int numberOfPointsMissing);

    static void ShowTest(bool canShowVideo) { Show(5, canShowVideo, 150); }

    void PerformDefaultAction() override {}

protected:
    void OnClosePressed() override;
    void HandleDestroy() override;

private:
    void Initialize(std::optional<std::int64_t> gemPrice, bool canWatchVideo, int numberOfPointsMissing);
    void UpdateTime();
    void OnBtnBuyForGemsClick();
    void OnBtnWatchVideoAdClick();
    void OnExtraLifeGained() { Close(true); }

    Ref<NGroup> btnBuyForGems;
    Ref<NGroup> btnWatchVideoAd;
    Ref<UILabel> lblBtnGems;
    Ref<NLabel> lblDescription;
    Ref<UILabel> timer;
    Ref<NLabel> adWillPlayAfterLabel;
    Ref<NGroup> contentGroup;
    DateTime timeForClosing;

    REFLECTED(SinglePlayerExtraLifePopup);
};
