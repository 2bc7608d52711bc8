#include "pvp/friends/AsyncEndGamePopup.h"

#include "core/text/NumbersUtil.h"
#include "engine/debug/Commands.h"
#include "login/user/PlayerAvatar.h"
#include "login/user/UserModelTX.h"
#include "online/feedback/ButtonClick.h"
#include "platform/render/ParticleSystem.h"
#include "platform/render/Screen.h"
#include "pvp/match/EndGamePopup.h"
#include "records/pvp/PvPMatchRecords.h"
#include "settings/game/VisualSettings.h"
#include "ui/components/NComponent6D.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NLayoutSettings.h"

using Kavrin::Torvane::UserInfoExtended;

DESCRIBE(AsyncEndGamePopup) {
    using P = AsyncEndGamePopup;
    type.Base<MoneyPopup>()
        .PrivateField("title", &P::title)
        .PrivateField("myAvatar", &P::myAvatar)
        .PrivateField("opponentAvatar", &P::opponentAvatar)
        .PrivateField("myTrophies", &P::myTrophies)
        .PrivateField("opponentTrophies", &P::opponentTrophies)
        .PrivateField("btnMainMenu", &P::btnMainMenu)
        .PrivateField("winnerParticleCircleHolder", &P::winnerParticleCircleHolder)
        .PrivateField("winnerParticleStarHolder", &P::winnerParticleStarHolder)
        .PrivateField("myWinnerGroup", &P::myWinnerGroup)
        .PrivateField("opponentWinnerGroup", &P::opponentWinnerGroup)
        .PrivateField("challengeSentButton", &P::challengeSentButton)
        .PrivateField("scoreMine", &P::scoreMine)
        .PrivateField("scoreOpponent", &P::scoreOpponent)
        .PrivateField("targetPointsMine", &P::targetPointsMine)
        .PrivateField("targetPointsOpponent", &P::targetPointsOpponent)
        .PrivateField("playerBonusMine", &P::playerBonusMine)
        .PrivateField("playerBonusOpponent", &P::playerBonusOpponent)
        .PrivateField("ballBonusMine", &P::ballBonusMine)
        .PrivateField("ballBonusOpponent", &P::ballBonusOpponent)
        .PrivateField("shotsMine", &P::shotsMine)
        .PrivateField("shotsOpponent", &P::shotsOpponent)
        .PrivateField("goalsMine", &P::goalsMine)
        .PrivateField("goalsOpponent", &P::goalsOpponent);
    type MEMBER_COMMANDS(AsyncEndGamePopup, ShowTest);
}

void AsyncEndGamePopup::Show(const UserInfoExtended& opponent, const MatchStats& mine, bool hasOpponentScore, const Ptr<MatchStats>& theirs) {
    Open<AsyncEndGamePopup>("UITemplates/Torvane/Popups/AsyncEndGamePopup/AsyncEndGamePopup", [&](AsyncEndGamePopup& popup) {
        popup.UpdateView(opponent, mine, hasOpponentScore && theirs, theirs ? *theirs : MatchStats());
    });
}

void AsyncEndGamePopup::ShowTest() {
    const UserInfoExtended opponent{
        .userInfo = {.userIdentity = {.userId = 4, .snIdentities = {{SocialNetworkType::FACEBOOK, "4"}}}, .name = "Test"},
        .trophiesTotal = 110,
        .currentDivision = 3};
    Show(opponent,
         {.score = 1200, .shots = 20, .goals = 15, .goalPercent = 0.4, .saves = 10, .bonusPoints = 250, .ballBonuses = 100, .playerBonuses = 350},
         false, nullptr);
}

void AsyncEndGamePopup::UpdateView(const UserInfoExtended& opponent, const MatchStats& mine, bool hasOpponentScore, const MatchStats& theirs) {
    const bool isTie = hasOpponentScore && mine.score == theirs.score;
    iWon = hasOpponentScore && mine.score > theirs.score;
    myWinnerGroup->SetVisible(iWon);
    opponentWinnerGroup->SetVisible(hasOpponentScore && !iWon && !isTie);
    title->SetKeyTemplate(!hasOpponentScore ? "singleMatchReward_title"
                          : isTie           ? "friendRenderer_challenge_draw"
                          : iWon            ? "friendRenderer_challenge_won"
                                            : "friendRenderer_challenge_lost");
    if (iWon)
        MatchResultPopup::Gild(*title->Label());
    const auto trophies = [](const UserInfoExtended& user) {
        return Kavrin::Util::BaseLib::NumbersUtil::NumberToStringWithSeparators(user.trophiesTotal, ',') + " {trd}";
    };
    if (const auto& me = UserModelTX::Instance().Me()) {
        myAvatar->Init(me->userInfo, true);
        myTrophies->SetText(trophies(*me));
    }
    opponentAvatar->Init(opponent.userInfo, true);
    opponentTrophies->SetText(trophies(opponent));
    challengeSentButton->SetVisibleAndEnabled(!hasOpponentScore);
    SafeSubscribe(Ref<IEventDispatcher>(btnMainMenu), MouseEvents::OnClick, Bind<&AsyncEndGamePopup::OnBtnMainMenu>(this));
    if (hasOpponentScore && !winnerParticleCircleHolder->HasContent())
        ShowWinner(isTie);
    SetupStatsView(mine, theirs, hasOpponentScore);
}

// Confetti from the winner's side.
void AsyncEndGamePopup::ShowWinner(bool isTie) {
    const auto circles = winnerParticleCircleHolder->InstantiateTemplate<ParticleSystem>("UITemplates/WinnerVfx");
    const auto stars = winnerParticleStarHolder->InstantiateTemplate<ParticleSystem>("UITemplates/WinnerParticleSmallCircle");
    const float ratio = float(Screen::Height()) / float(Screen::Width());
    if (ratio > 16.0f / 9)
        for (const Ref<ParticleSystem>& effect : {circles, stars}) {
            const float scale = (67 - 18 * ratio) / 35;
            ParticleSettings& settings = effect->Settings();
            settings.size = {settings.size.min * scale, settings.size.max * scale};
            settings.radius *= scale;
        }
    for (const Ref<NComponent6D>& holder : {winnerParticleCircleHolder, winnerParticleStarHolder}) {
        holder->SetVisibleAndEnabled(!isTie);
        NLayoutSettings& place = *holder->LayoutSettings();
        (iWon ? place.RightOffset : place.LeftOffset).SetInactive();
        (iWon ? place.LeftOffset : place.RightOffset).SetRelative(0);
    }
    float& force = circles->Settings().force.x;
    force = iWon ? std::fabs(force) : -std::fabs(force);
    winnerParticleCircleHolder->Parent()->ForceResize();
}

void AsyncEndGamePopup::SetupStatsView(const MatchStats& mine, const MatchStats& theirs, bool hasOpponentScore) {
    const auto show = [hasOpponentScore](const Ref<UILabel>& left, const std::string& value, const Ref<UILabel>& right, const std::string& other) {
        left->SetText(value);
        right->SetText(hasOpponentScore ? other : "-");
    };
    const auto compare = [&](const Ref<UILabel>& left, int value, const Ref<UILabel>& right, int other) {
        show(left, std::to_string(value), right, std::to_string(other));
        if (value != other)
            (value > other ? left : right)->SetColor(VisualSettings::I()->YellowStartsColor);
    };
    const auto targetPoints = [](const MatchStats& stats) { return stats.score - stats.ballBonuses - stats.playerBonuses; };
    const auto goals = [](const MatchStats& stats) {
        return std::to_string(stats.goals) + " (" + std::to_string(int(std::nearbyint(float(stats.goalPercent) * 100))) + "%)";
    };
    show(scoreMine, std::to_string(mine.score), scoreOpponent, std::to_string(theirs.score));
    compare(targetPointsMine, targetPoints(mine), targetPointsOpponent, targetPoints(theirs));
    compare(playerBonusMine, mine.playerBonuses, playerBonusOpponent, theirs.playerBonuses);
    compare(ballBonusMine, mine.ballBonuses, ballBonusOpponent, theirs.ballBonuses);
    compare(shotsMine, mine.shots, shotsOpponent, theirs.shots);
    compare(goalsMine, mine.goals, goalsOpponent, theirs.goals);
    show(goalsMine, goals(mine), goalsOpponent, goals(theirs));
}

void AsyncEndGamePopup::OnBtnMainMenu() {
    Close(true);
    TellButtonClick("endGamePopup", "mainMenu");
}
