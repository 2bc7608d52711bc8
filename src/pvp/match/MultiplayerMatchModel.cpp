#include "pvp/match/MultiplayerMatchModel.h"

#include "core/logger/NLog.h"
#include "core/time/NTime.h"
#include "online/channel/SocketIOSession.h"
#include "platform/base/Exception.h"
#include "squad/balls/BallsModel.h"

using Kavrin::Util::BaseLib::NTime;

// --- The way in and out ---

void MultiplayerMatchModel::StartDuel(const Ptr<MatchStartingResponse>& match) {
    RejoinedToMatch = false;
    InitializeMatch(*match);
    Listen(true);
    MatchModelEvents::OnMatchStartReceived.Dispatch(matchInfo);
}

void MultiplayerMatchModel::InitializeActiveMatch(const ActivePvpMatch& match) {
    RejoinedToMatch = true;
    InitializeMatch(*match.matchStartingResponse);
    matchInfo->UpdateMatchStatus(match);
    if (const Ptr<MatchStats>& mine = matchInfo->MyMatchStats) {
        totalGoals = mine->goals;
        totalGoalkeeperSaves = mine->saves;
        totalMisses = mine->shots - mine->goals;
        score = mine->score;
    }
    std::tie(comboLength, previousGoalType) = streak;
    Listen(true);
    ReportAgain();
}

void MultiplayerMatchModel::InitializeMatch(const MatchStartingResponse& match) {
    Listen(false);
    if (match.matchId != MatchId()) {
        unconfirmed.clear();
        streak = {};
    }
    TakeMatch(match);
    ArenaEntryFee = match.arenaEntryFee;
    matchMode = match.matchType;
    MatchStartingTime = NTime::Now().AddSeconds(double(match.startsIn) / 1000);
}

void MultiplayerMatchModel::ClearMatch() {
    Listen(false);
    RivalMatchModel::ClearMatch();
}

void MultiplayerMatchModel::Listen(bool listens) {
    using Self = MultiplayerMatchModel;
    const std::pair<const char*, SocketIOSession::Handler> handlers[] = {
        {MessageEvents::MatchTick, Bind<&Self::OnMatchTick>(this)},
        {MessageEvents::MatchExtraTime, Bind<&Self::OnMatchExtraTime>(this)},
        {MatchFinishedEventCode(), Bind<&Self::OnMatchFinished>(this)},
        {MessageEvents::MatchTimeIsUp, Bind<&Self::OnMatchTimeIsUp>(this)},
        {MessageEvents::UpdatePvPMatchStatus, Bind<&Self::OnMatchTick>(this)},
        {MessageEvents::OpponentChangedZerkosBall, Bind<&Self::OnOpponentBallChanged>(this)},
    };
    SocketIOSession& session = SocketIOSession::Instance();
    for (const auto& [event, handler] : handlers)
        listens ? session.Subscribe(event, handler) : session.Unsubscribe(event, handler);
    const auto ballsUpdated = Bind<&Self::OnBallsUpdated>(this);
    if (listens)
        BallsModel::Instance().Subscribe(BallsModel::BallsUpdated, ballsUpdated);
    else
        BallsModel::Instance().Unsubscribe(BallsModel::BallsUpdated, ballsUpdated);
}

// --- A shot ---

void MultiplayerMatchModel::FinishScenario() {
    RivalMatchModel::FinishScenario();
    streak = {comboLength, previousGoalType};
    UpdateMatchStatus();
}

void MultiplayerMatchModel::UpdateMatchStatus() {
    if (matchInfo->RemainingSeconds < 1)
        finished = true;
    unconfirmed.push_back({.goals = totalGoals,
                           .saves = totalGoalkeeperSaves,
                           .misses = totalMisses,
                           .score = score,
                           .shot = FinishedShot(),
                           .lastShot = finished});
    Report(unconfirmed.back());
}

void MultiplayerMatchModel::Report(const UpdatePvPMatchStatusMessage& message) {
    SocketIOSession::Instance().Ask(
        MessageEvents::UpdatePvPMatchStatus, WriteRecordJson(message),
        [this, match = matchInfo](const UpdateMatchStatusResponse& status) {
            if (match != matchInfo)
                return false; // a later match doesn't want to hear of this one
            TakeStatus(status);
            return true;
        },
        Bind(this, [this, id = message.shot.id](bool isTaken) {
            std::erase_if(unconfirmed, [&](const UpdatePvPMatchStatusMessage& one) { return one.shot.id == id; });
            if (isTaken)
                MatchModelEvents::OnMatchStatustReceived.Dispatch(matchInfo);
        }),
        false);
}

// The connection may have been lost before the server read them. It counts each shot once.
void MultiplayerMatchModel::ReportAgain() {
    for (const UpdatePvPMatchStatusMessage& message : std::vector(unconfirmed)) {
        if (const int shots = message.goals + message.misses; shots > matchInfo->ShotNumber) {
            matchInfo->ShotNumber = shots;
            totalGoals = message.goals;
            totalGoalkeeperSaves = message.saves;
            totalMisses = message.misses;
            score = message.score;
        }
        Report(message);
    }
}

void MultiplayerMatchModel::FinishMatch() {
    finished = true;
    SocketIOSession::Instance().SendMessage(MessageEvents::FinishPvPMatch, MessageEvents::EmptyRequest);
}

// --- What the server says ---

void MultiplayerMatchModel::TakeStatus(const UpdateMatchStatusResponse& status) {
    if (status.maxGameTime < 1) // a refusal: nobody's clock has run out
        throw InvalidOperationException("The match's status has no clock.");
    matchInfo->UpdateMatchStatus(status);
}

bool MultiplayerMatchModel::TakePushedStatus(const std::string& json) {
    if (!matchInfo)
        return false;
    try {
        TakeStatus(ReadJson<UpdateMatchStatusResponse>(json));
        return true;
    } catch (const std::exception&) {
        NLog::Logger().Error("Update Match Status failed! Response received: " + json);
        return false;
    }
}

void MultiplayerMatchModel::OnMatchTick(const std::string& json) {
    if (TakePushedStatus(json))
        MatchModelEvents::OnMatchTickReceived.Dispatch(matchInfo);
}

void MultiplayerMatchModel::OnMatchTimeIsUp(const std::string& json) {
    if (TakePushedStatus(json))
        MatchModelEvents::OnMatchTimeIsUpReceived.Dispatch(matchInfo);
}

void MultiplayerMatchModel::OnMatchExtraTime(const std::string& json) {
    if (!TakePushedStatus(json))
        return;
    finished = false;
    MatchModelEvents::OnMatchExtraTimeReceived.Dispatch(matchInfo);
}

// Also an end that can't be read leads out of the match.
void MultiplayerMatchModel::OnMatchFinished(const std::string& json) {
    const Ptr<PvPMatchInfo> match = matchInfo;
    std::optional<MatchFinishedResponse> result;
    try {
        result = ReadJson<MatchFinishedResponse>(json);
        if (!result->homeMatchStats || !result->awayMatchStats) // then its purse is none, either
            throw InvalidOperationException("The match's result has no totals.");
        match->UpdateMatchStatus(*result);
    } catch (const std::exception& exception) {
        NLog::Logger().Error(exception);
        result.reset();
    }
    ClearMatch();
    TakeResult(match, result ? &*result : nullptr);
}

void MultiplayerMatchModel::OnOpponentBallChanged(const std::string& json) {
    if (!matchInfo || !matchInfo->OpponentBall())
        return;
    matchInfo->OpponentBall()->typeId = ReadJson<OpponentChangedZerkosBall>(json).typeId;
    MatchModelEvents::OnOpponentChangedBall.Dispatch(matchInfo->OpponentBall());
}

void MultiplayerMatchModel::OnBallsUpdated() {
    const Ptr<BallInfo> ball = BallsModel::Instance().SelectedBall();
    if (!matchInfo || !ball)
        return;
    matchInfo->SetMyBall(ball);
    MatchModelEvents::OnUserChangedBall.Dispatch(ball);
}
