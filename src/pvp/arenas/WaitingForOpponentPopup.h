#pragma once

#include "menu/header/MenuBackdrop.h"
#include "platform/base/DateTime.h"
#include "ui/components/GuiUtil.h"
#include "ui/popups/Popup.h"

class MultiplayerMatchModel;
class NLabel;
class RewardControl;
class UILabel;
class VSControl;
struct BallInfo;
struct MatchClubInfo;
struct MatchStartingResponse;

// Both players, and a clock that runs out while the other one is missing. Nothing of the header shows meanwhile.
class WaitingForOpponentPopup : public Popup {
public:
    enum class Phase { Waiting = 0, Accepted = 1 };

    // Neither the back key nor a tap beside it ends the wait.
    void PerformDefaultAction() override {}

protected:
    template <class T, class Fill>
    static Ref<T> Open(const std::string& templatePath, Fill fill) {
        const Ref<T> popup = GuiUtil::InstantiatePopup<T>(templatePath, MenuBackdrop::WithoutHeader());
        fill(*popup);
        popup->DisplayPopup();
        return popup;
    }

    void Initialize(const Ptr<BallInfo>& ball, DateTime end);
    virtual void SetupView(Phase phase, const MatchClubInfo& opponent);
    virtual void OnBtnCancelClick() {}
    virtual void OnCountdownFinished() {}

    bool HasOpponent() const { return phase == Phase::Accepted; }
    // The one who isn't this player.
    static const MatchClubInfo& OpponentOf(const MatchStartingResponse& match);
    // Once the player has seen who it is.
    void OpenBattleSceneSoon(const MultiplayerMatchModel& match);

    Ref<VSControl> vsControl;
    Ref<RewardControl> rewardControl;
    Ref<NLabel> arenaNumber; // not for friends
    Ref<NLabel> arenaName;
    Ptr<BallInfo> selectedBall;

private:
    static int FindTipTextId();
    void OnTimerTick();

    Ref<UILabel> lblRemainingTime;
    Ref<NComponent> btnCancel;
    Ref<NGroup> tipGroup;
    Ref<NLabel> tipLabel;
    Ref<NComponent> grpWaitingForOpponent;
    DateTime endTimestamp; // local
    Phase phase = Phase::Waiting;
    int tipId = -1;

    REFLECT_NESTED_ENUM(Phase, Waiting, Accepted);
    REFLECTED(WaitingForOpponentPopup);
};
