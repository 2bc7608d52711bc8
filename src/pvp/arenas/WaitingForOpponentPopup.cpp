#include "pvp/arenas/WaitingForOpponentPopup.h"

#include "core/math/RandomUtil.h"
#include "core/time/NTime.h"
#include "engine/timers/Ticker.h"
#include "login/profile/VSControl.h"
#include "login/user/UserModelTX.h"
#include "menu/scenes/SceneManagerTX.h"
#include "online/channel/SocketIOSession.h"
#include "pvp/match/MultiplayerMatchModel.h"
#include "records/pvp/PvPMatchRecords.h"
#include "settings/localization/NLocalization.h"
#include "settings/localization/TimeUtilsZu.h"
#include "store/rewards/RewardControl.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/render/text/UILabel.h"

using Kavrin::Util::BaseLib::NTime;
using Kavrin::Util::EngineLib::Ticker;
using Kavrin::Util::EventManagement::IEventDispatcher;

DESCRIBE(WaitingForOpponentPopup) {
    type.Base<Popup>()
        PRIVATE_FIELDS(WaitingForOpponentPopup, lblRemainingTime, vsControl, btnCancel, rewardControl, tipGroup,
                       tipLabel, arenaNumber, arenaName, grpWaitingForOpponent);
}

int WaitingForOpponentPopup::FindTipTextId() {
    constexpr int LastTip = 40;
    for (int attempt = 0; attempt < 100; ++attempt) {
        const int id = Kavrin::Util::BaseLib::RandomUtil::GetRandomInt(0, LastTip);
        if (!NLocalization::Get("match_tip_" + std::to_string(id)).empty())
            return id;
    }
    return -1;
}

void WaitingForOpponentPopup::Initialize(const Ptr<BallInfo>& ball, DateTime end) {
    endTimestamp = end;
    selectedBall = ball;
    tipId = FindTipTextId();
    SafeSubscribe(btnCancel, MouseEvents::OnClick, Bind(this, [this] {
                      if (!HasOpponent())
                          OnBtnCancelClick();
                  }));
}

void WaitingForOpponentPopup::SetupView(Phase newPhase, const MatchClubInfo& opponent) {
    phase = newPhase;
    tipGroup->SetVisible(tipId != -1);
    if (tipId != -1)
        tipLabel->SetKeyTemplate("match_tip_" + std::to_string(tipId));
    rewardControl->SetVisibleAndEnabled(HasOpponent());
    grpWaitingForOpponent->SetVisibleAndEnabled(!HasOpponent());
    vsControl->InitializeAvatarsAndTrophies(*opponent.userInfoExtended, HasOpponent());
    const auto tick = Bind<&WaitingForOpponentPopup::OnTimerTick>(this);
    if (HasOpponent()) {
        Ticker::Instance().Unsubscribe(Ticker::TickEvent, tick);
        return;
    }
    Ticker::Instance().Subscribe(Ticker::TickEvent, tick);
    lblRemainingTime->SetText(TimeUtilsZu::ToFormattedString(std::max(endTimestamp - NTime::Now(), TimeSpan())));
}

void WaitingForOpponentPopup::OnTimerTick() {
    const TimeSpan left = endTimestamp - NTime::Now();
    if (left > TimeSpan())
        return lblRemainingTime->SetText(TimeUtilsZu::ToFormattedString(left));
    Ticker::Instance().Unsubscribe(Ticker::TickEvent, Bind<&WaitingForOpponentPopup::OnTimerTick>(this));
    OnCountdownFinished();
}

const MatchClubInfo& WaitingForOpponentPopup::OpponentOf(const MatchStartingResponse& match) {
    const bool isAwayMine =
        match.awayClub->userInfoExtended->userInfo.userIdentity.userId == UserModelTX::Instance().UserId();
    return isAwayMine ? *match.homeClub : *match.awayClub;
}

// When the connection has been lost meanwhile the game starts over, and finds the match by itself.
void WaitingForOpponentPopup::OpenBattleSceneSoon(const MultiplayerMatchModel& match) {
    InvokeAfterSeconds(1.5, Bind(this, [&match] {
        using Kavrin::Torvane::SceneManagerTX;
        if (!SocketIOSession::Instance().IsConnected())
            return;
        if (match.MatchInfo())
            SceneManagerTX::OpenBattleScene();
        else // over already, the window was minimised: the menu shows the result as it opens
            SceneManagerTX::OpenMainScene();
    }));
}
