#include "store/rewards/StateAfterReward.h"

#include "online/models/ResourcesModel.h"
#include "squad/balls/BallsModel.h"
#include "squad/cards/SquadModel.h"

// Copies, which later changes leave alone.
static TempStateBeforePayment TakeSnapshot() {
    const ResourcesModel& resources = ResourcesModel::Instance();
    TempStateBeforePayment state{.currencies = {resources.CoinsAmount(), resources.GemsAmount()}};
    for (const auto& [id, player] : SquadModel::Instance().PlayerById())
        state.players[id] = MakePtr<Player>(MakePtr<PlayerMessage>(*player->GetPlayerMessage()));
    for (const Ptr<BallInfo>& ball : BallsModel::Instance().AllBalls())
        state.balls.push_back(MakePtr<BallInfo>(*ball));
    return state;
}

std::optional<StateBeforePayment> StateAfterRewardProcessor::ProcessStateAfterReward(
    const std::optional<StateAfterPayment>& state) {
    if (!state)
        return std::nullopt;
    ResourcesModel& resources = ResourcesModel::Instance();
    SquadModel& squad = SquadModel::Instance();
    BallsModel& balls = BallsModel::Instance();
    StateBeforePayment before;
    for (const TempStateAfterPayment& step : state->temporaryStates) {
        if (step.currencies) {
            before.temporaryStates.push_back(TakeSnapshot());
            resources.UpdateCurrencies(step.currencies);
        }
        if (step.pack) {
            before.temporaryStates.push_back(TakeSnapshot());
            resources.UpdateCurrencies(step.pack->currencies);
            if (step.pack->squad)
                squad.PopulateSquad(step.pack->squad->players);
            if (step.pack->ballsInventory)
                balls.PopulateAllBalls(step.pack->ballsInventory->balls);
        }
        if (step.balls) {
            before.temporaryStates.push_back(TakeSnapshot());
            balls.PopulateAllBalls(step.balls->balls);
        }
        if (step.squad) {
            before.temporaryStates.push_back(TakeSnapshot());
            squad.PopulateSquad(step.squad->players);
        }
    }
    return before;
}
