#include "pvp/match/CompareOvrPopup.h"

#include "analytics/tracking/TXAnalytics.h"
#include "core/text/NumbersUtil.h"
#include "core/time/NTime.h"
#include "engine/debug/Commands.h"
#include "engine/timers/Ticker.h"
#include "login/user/PlayerAvatar.h"
#include "match/controllers/MatchModelEvents.h"
#include "online/feedback/ButtonClick.h"
#include "settings/localization/TimeUtilsZu.h"
#include "squad/balls/BallInfoPopup.h"
#include "squad/balls/BallMeshComponent.h"
#include "squad/balls/BallRenderer.h"
#include "squad/balls/BallsModel.h"
#include "squad/team/TeamOvrRenderer.h"
#include "ui/components/GuiUtil.h"
#include "ui/lists/NList.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/SpinnerPopup.h"
#include "ui/render/text/LabelTX.h"

using Kavrin::Util::BaseLib::NTime;
using Kavrin::Util::EngineLib::Ticker;

DESCRIBE(CompareOvrPopup) {
    type.Base<Popup>()
        PRIVATE_FIELDS(CompareOvrPopup, myUserAvatar, opponentUserAvatar, myPlayerTrophies, opponentPlayerTrophies,
                       myTeamOvr, opponentTeamOvr, myBall, opponentBall, timer, ballsList);
    type MEMBER_COMMANDS(CompareOvrPopup, ShowTest);
}

static std::string Trophies(int count) {
    return Kavrin::Util::BaseLib::NumbersUtil::NumberToStringWithSeparators(count, ',') + " " + LabelTX::Trophy1;
}

Ref<CompareOvrPopup> CompareOvrPopup::Show(const std::string& matchId, const UserInfoExtended& me, int myOvr, Ptr<BallInfo> myBall,
                                           const UserInfoExtended& opponent, int opponentOvr, Ptr<BallInfo> opponentBall,
                                           DateTime timeToSwitchToNextPhase) {
    const Ref<CompareOvrPopup> popup =
        GuiUtil::InstantiatePopup<CompareOvrPopup>("UITemplates/Torvane/Popups/CompareOvrPopup/CompareOvrPopup");
    popup->MatchId = matchId;
    popup->MyBallInfo = std::move(myBall);
    popup->OpponentBallInfo = std::move(opponentBall);
    popup->myUserAvatar->Init(me.userInfo, false);
    popup->myPlayerTrophies->SetText(Trophies(me.trophiesTotal));
    popup->myTeamOvr->Init(myOvr);
    popup->opponentUserAvatar->Init(opponent.userInfo, false);
    popup->opponentPlayerTrophies->SetText(Trophies(opponent.trophiesTotal));
    popup->opponentTeamOvr->Init(opponentOvr);
    popup->myTurningBall = BallMeshComponent::AddToGroup(popup->myBall, false);
    popup->opponentTurningBall = BallMeshComponent::AddToGroup(popup->opponentBall, false);
    popup->ShowBalls();
    popup->FillBalls();
    popup->timeForClosing = timeToSwitchToNextPhase;
    popup->SafeSubscribe(&Ticker::Instance(), Ticker::TickEvent, Bind<&CompareOvrPopup::UpdateTime>(popup.Get()));
    popup->UpdateTime();
    popup->DisplayPopup();
    return popup;
}

void CompareOvrPopup::ShowTest() {
    UserInfoExtended me{.trophiesTotal = 100};
    me.userInfo.name = "Player";
    UserInfoExtended opponent{.trophiesTotal = 200};
    opponent.userInfo.name = "Opponent";
    const auto ball = [](int type) {
        const auto info = MakePtr<BallInfo>();
        info->typeId = BallType(type);
        return info;
    };
    Show("test", me, 75, ball(1), opponent, 80, ball(0), NTime::Now() + TimeSpan::FromSeconds(15));
}

void CompareOvrPopup::CloseAllRelatedPopups() {
    while (PopupManager::Instance().IsAnyPopupOpened()) {
        const Ref<Popup> top = PopupManager::Instance().OpenedPopups().back()->GetComponent<Popup>();
        if (!top.As<ZerkosBallInfoPopup>() && !top.As<CompareOvrPopup>() && !top.As<SpinnerPopup>())
            return;
        top->Close(true);
    }
}

void CompareOvrPopup::OnStart() {
    Popup::OnStart();
    SafeSubscribe(ballsList, BallRenderer::OpenBallPopup, Bind<&CompareOvrPopup::OnBallTapped>(this));
    SafeSubscribe(&BallsModel::Instance(), BallsModel::BallsUpdated, Bind<&CompareOvrPopup::OnBallsUpdated>(this));
}

void CompareOvrPopup::Subscribe() {
    Popup::Subscribe();
    MatchModelEvents::OnUserChangedBall += Bind<&CompareOvrPopup::OnMyBall>(this);
    MatchModelEvents::OnOpponentChangedBall += Bind<&CompareOvrPopup::OnOpponentBall>(this);
}

void CompareOvrPopup::HandleDestroy() {
    MatchModelEvents::OnUserChangedBall -= Bind<&CompareOvrPopup::OnMyBall>(this);
    MatchModelEvents::OnOpponentChangedBall -= Bind<&CompareOvrPopup::OnOpponentBall>(this);
    Popup::HandleDestroy();
}

void CompareOvrPopup::OnClosePressed() {
    Popup::OnClosePressed();
    PlayButtonClick();
}

void CompareOvrPopup::UpdateTime() {
    timer->SetText(TimeUtilsZu::GetRemainingTimeWithSpaces(std::max(timeForClosing - NTime::Now(), TimeSpan())));
}

void CompareOvrPopup::FillBalls() {
    std::vector<Ptr<BallRendererData>> items;
    for (const Ptr<BallInfo>& ball : BallsModel::Instance().AllBalls())
        items.push_back(MakePtr<BallRendererData>(BallRendererData{ball, false}));
    ballsList->SetDataProvider(items);
}

void CompareOvrPopup::ShowBalls() {
    if (MyBallInfo)
        myTurningBall->SetBallType(MyBallInfo->typeId, true);
    if (OpponentBallInfo)
        opponentTurningBall->SetBallType(OpponentBallInfo->typeId, true);
}

void CompareOvrPopup::OnBallTapped(EventManager::EventArgs& args) {
    const auto renderer = args.OriginalTarget().As<BallRenderer>();
    const Ptr<BallInfo> ball = renderer ? renderer->Ball() : nullptr;
    if (!ball)
        return;
    const std::string type = Value::Of(ball->typeId).ToString();
    if (ball->amount == 0 || ball->selected) {
        TXAnalytics::TrackButtonClick("compareOvPopup", "open_ball_" + type);
        ZerkosBallInfoPopup::Show(MatchId, ball);
    } else {
        TXAnalytics::TrackButtonClick("compareOvPopup", "select_ball_" + type);
        BallsModel::Instance().SelectMatchBall(MatchId, ball->typeId);
    }
}

void CompareOvrPopup::OnBallsUpdated() {
    MyBallInfo = BallsModel::Instance().SelectedBall();
    FillBalls();
    ShowBalls();
}

void CompareOvrPopup::OnMyBall(Ptr<BallInfo> ball) {
    MyBallInfo = std::move(ball);
    ShowBalls();
}

void CompareOvrPopup::OnOpponentBall(Ptr<BallInfo> ball) {
    OpponentBallInfo = std::move(ball);
    ShowBalls();
}
