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

namespace {

// Whether the answer was one.
template <class Response, class Use>
bool Read(const char* event, const std::string& json, Use use) {
    try {
        use(ReadJson<Response>(json));
        return true;
    } catch (const std::exception& exception) {
        NLog::Logger().Error(std::string(event) + " failed! Response received: " + json);
        NLog::Logger().Error(exception);
        return false;
    }
}

} // namespace

void SagaMatchModel::Play(const std::string& eventId, int stageId, Done onDone) {
    SocketIOSession::Instance().SendMessage(
        MessageEvents::StartSagaMatch, WriteRecordJson(SagaMatchStartRequest{eventId, stageId}),
        Bind(this, [this, onDone](const std::string& json) {
            const bool isStarted = Read<SagaMatchStartResponse>(MessageEvents::StartSagaMatch, json,
                                                                [this](const auto& answer) { InitializeMatch(answer); });
            if (onDone)
                onDone(isStarted);
        }),
        true);
}

void SagaMatchModel::InitializeMatch(const SagaMatchStartResponse& answer) {
    SetUp(::MatchMode::SagaEvent, answer.eventId, answer.stageId, answer.matchSettings, answer.levelInfo);
    objectives = answer.objectives;
}

void SagaMatchModel::FinishScenario(Done onDone) {
    CountShot();
    SocketIOSession::Instance().SendMessage(
        MessageEvents::SagaMatchFinish, WriteRecordJson(FinishSagaMatchRequest{EventId(), goalType, StageId()}),
        Bind(this, [onDone, event = EventId()](const std::string& json) {
            const bool isJudged = Read<FinishSagaMatchResponse>(MessageEvents::SagaMatchFinish, json, [&](const auto& answer) {
                if (answer.sagaEvent.progressState.stages.empty())
                    throw InvalidOperationException("The saga has no stages");
                SagaEventModel::Instance().UpdateSaga(event, answer.sagaEvent);
            });
            if (onDone)
                onDone(isJudged);
        }));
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
