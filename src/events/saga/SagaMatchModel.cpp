#include "events/saga/SagaMatchModel.h"

#include "core/logger/NLog.h"
#include "engine/debug/Commands.h"
#include "events/saga/SagaEventModel.h"
#include "menu/scenes/SceneManagerTX.h"
#include "online/channel/SocketIOSession.h"
#include "platform/base/Exception.h"

using Kavrin::Torvane::SceneManagerTX;

DESCRIBE(SagaMatchModel) {
    type COMMANDS(SagaMatchModel, SagaScoreGoal, StartSagaMatch);
}

void SagaMatchModel::Play(const std::string& eventId, int stageId, Done onDone) {
    SocketIOSession::Instance().Ask(
        MessageEvents::StartSagaMatch, WriteRecordJson(SagaMatchStartRequest{eventId, stageId}),
        [this](const SagaMatchStartResponse& answer) {
            InitializeMatch(answer);
            return true;
        },
        std::move(onDone));
}

void SagaMatchModel::InitializeMatch(const SagaMatchStartResponse& answer) {
    SetUp(::MatchMode::SagaEvent, answer.eventId, answer.stageId, answer.matchSettings, answer.levelInfo);
    objectives = answer.objectives;
}

void SagaMatchModel::FinishScenario(Done onDone) {
    CountShot();
    SocketIOSession::Instance().Ask(
        MessageEvents::SagaMatchFinish, WriteRecordJson(FinishSagaMatchRequest{EventId(), goalType, StageId()}),
        [event = EventId()](const FinishSagaMatchResponse& answer) {
            if (answer.sagaEvent.progressState.stages.empty())
                throw InvalidOperationException("The saga has no stages");
            SagaEventModel::Instance().UpdateSaga(event, answer.sagaEvent);
            return true;
        },
        std::move(onDone), false);
}

void SagaMatchModel::Clear() {
    GameModel::Clear();
    ForgetPlayers();
}

bool SagaMatchModel::FullFiledObjective() const {
    return std::find(objectives.begin(), objectives.end(), goalType) != objectives.end();
}

void SagaMatchModel::StartSagaMatch(const std::string& eventId, int stageId) {
    Instance().Play(eventId, stageId, Bind(&Instance(), [](bool isStarted) {
                        if (isStarted)
                            SceneManagerTX::OpenBattleScene();
                    }));
}

void SagaMatchModel::SagaScoreGoal() {
    if (!Instance().objectives.empty())
        Instance().goalType = Instance().objectives.front();
}

// "Under the lights" it is night, "Against the wind" a storm blows, and the final is golden.
int SagaMatchModel::ArenaOfLight() const {
    constexpr int Arenas[] = {0, 1, 3, 6, 4, 7, 5, 8, 9, 10};
    return StageId() >= 1 && StageId() <= int(std::size(Arenas)) ? Arenas[StageId() - 1] : ArenaId();
}
