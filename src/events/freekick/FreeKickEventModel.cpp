#include "events/freekick/FreeKickEventModel.h"

#include "core/logger/NLog.h"
#include "online/channel/SocketIOSession.h"

void FreeKickEventModel::GetFreeKickEvent(const std::string& eventId, StagesCallback onDone) {
    const auto tell = [this, eventId, onDone] {
        if (const FreeKickStages* const stages = GetStages(eventId); stages && onDone)
            onDone(*stages);
    };
    SocketIOSession::Instance().Ask(
        MessageEvents::GetFreeKickEvent, WriteRecordJson(GetFreeKickEventRequest{eventId}),
        [this, eventId](const GetFreeKickEventResponse& response) {
            if (response.stages.empty()) // a refusal
                throw InvalidOperationException("The cup has no stages.");
            stagesByEventId[eventId] = response.stages;
        },
        Bind(this, [this, eventId, onDone, tell] {
            if (GetStages(eventId)) // after a refusal those from before
                prices.Fetch(GetProductIdsFromStages(eventId), Bind(this, tell));
            else if (onDone)
                onDone({});
        }));
}

const FreeKickStages* FreeKickEventModel::GetStages(const std::string& eventId) const {
    const auto found = stagesByEventId.find(eventId);
    return found == stagesByEventId.end() ? nullptr : &found->second;
}

Ptr<FreeKickStage> FreeKickEventModel::GetStage(const std::string& eventId, int stageId) const {
    if (const FreeKickStages* const stages = GetStages(eventId))
        for (const Ptr<FreeKickStage>& stage : *stages)
            if (stage->id == stageId)
                return stage;
    return nullptr;
}

void FreeKickEventModel::RemoveKicksThatAreFree(const std::string& eventId, int stageId) {
    if (const Ptr<FreeKickStage> stage = GetStage(eventId, stageId))
        std::erase_if(stage->prices, [](const FreeKickPrice& price) { return price.freeShot; });
}

std::vector<std::string> FreeKickEventModel::GetProductIdsFromStages(const std::string& eventId) const {
    std::vector<std::string> products;
    const FreeKickStages* const stages = GetStages(eventId);
    for (const Ptr<FreeKickStage>& stage : stages ? *stages : FreeKickStages())
        for (const FreeKickPrice& price : stage->prices)
            if (price.productId.find_first_not_of(" \t") != std::string::npos &&
                std::find(products.begin(), products.end(), price.productId) == products.end())
                products.push_back(price.productId);
    return products;
}

bool FreeKickEventModel::HasPricesForAllProducts(const std::string& eventId) const {
    return EventPrices::HasAll(GetProductIdsFromStages(eventId));
}

void FreeKickEventModel::Clear() {
    GameModel::Clear();
    stagesByEventId.clear();
    prices.Cancel();
}
