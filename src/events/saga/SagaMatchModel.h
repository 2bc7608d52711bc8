#pragma once

#include "platform/base/Reflect.h"
#include "events/EventMatchModel.h"
#include "records/events/SagaRecords.h"
#include "online/models/GameModel.h"

// One stage of a saga: a single shot that has to reach one of the stage's objectives. The server judges it, and keeps the lives.
class SagaMatchModel final : public GameModel<SagaMatchModel>, public EventMatchModel {
public:
    // Get whether the server has answered.
    using Done = Callback<void(bool)>;

    void Play(const std::string& eventId, int stageId, Done onDone);
    void InitializeMatch(const SagaMatchStartResponse& answer);
    // Counts the shot, and tells the server how it went; the saga's new state comes back.
    void FinishScenario(Done onDone);
    void Clear() override;

    std::string MatchModeString() const override { return "Saga Event"; }
    int ArenaOfLight() const override;
    const std::vector<FreeKickGoalType>& Objectives() const { return objectives; }
    bool FullFiledObjective() const;

    // For the developers' console.
    static void StartSagaMatch(const std::string& eventId, int stageId);
    static void SagaScoreGoal(); // the running shot reaches the objective

private:
    std::vector<FreeKickGoalType> objectives; // the first one is shown

    REFLECTED(SagaMatchModel);
};
