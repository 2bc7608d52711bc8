#pragma once

#include "platform/base/DateTime.h"
#include "records/login/UserRecords.h"
#include "records/squad/BallRecords.h"
#include "squad/cards/SquadModel.h"
#include "ui/popups/Popup.h"

class BallMeshComponent;
class NList;
class PlayerAvatar;
class TeamOvrRenderer;
class UILabel;

// Both sides of a duel beside each other, while there is still time to pick another ball. The intro closes it.
class CompareOvrPopup final : public Popup {
public:
    using UserInfoExtended = Kavrin::Torvane::UserInfoExtended;

    std::string MatchId;
    Ptr<BallInfo> MyBallInfo;
    Ptr<BallInfo> OpponentBallInfo;

    static Ref<CompareOvrPopup> Show(const std::string& matchId, const UserInfoExtended& me, int myOvr, Ptr<BallInfo> myBall,
                                     const UserInfoExtended& opponent, int opponentOvr, Ptr<BallInfo> opponentBall,
                                     DateTime timeToSwitchToNextPhase);
    // With the model of a duel.
    template <class Model>
    static Ref<CompareOvrPopup> Show(const Model& match, DateTime timeToSwitchToNextPhase) {
        const auto& info = *match.MatchInfo();
        return Show(match.MatchId(), info.MyUser(), SquadModel::GetSquadOvr(info.MyPlayers()), info.MyBall(), info.OpponentUser(),
                    SquadModel::GetSquadOvr(info.OpponentPlayers()), info.OpponentBall(), timeToSwitchToNextPhase);
    }
    static void ShowTest();

    // Itself, what was opened from it, and spinners, as far as nothing else lies above.
    static void CloseAllRelatedPopups();

    void PerformDefaultAction() override {}

protected:
    void OnStart() override;
    void Subscribe() override;
    void HandleDestroy() override;
    void OnClosePressed() override;

private:
    void FillBalls();
    void ShowBalls();
    void UpdateTime();
    void OnBallTapped(EventManager::EventArgs& args);
    void OnBallsUpdated();
    void OnMyBall(Ptr<BallInfo> ball);
    void OnOpponentBall(Ptr<BallInfo> ball);

    Ref<PlayerAvatar> myUserAvatar;
    Ref<PlayerAvatar> opponentUserAvatar;
    Ref<UILabel> myPlayerTrophies;
    Ref<UILabel> opponentPlayerTrophies;
    Ref<TeamOvrRenderer> myTeamOvr;
    Ref<TeamOvrRenderer> opponentTeamOvr;
    Ref<NGroup> myBall;
    Ref<NGroup> opponentBall;
    Ref<BallMeshComponent> myTurningBall;
    Ref<BallMeshComponent> opponentTurningBall;
    Ref<UILabel> timer;
    Ref<NList> ballsList;
    DateTime timeForClosing;

    REFLECTED(CompareOvrPopup);
};
