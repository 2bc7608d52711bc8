#include "events/freekick/FreeKickEventModel.h"

#include "core/logger/NLog.h"
#include "online/channel/SocketIOSession.h"

void FreeKickEventModel::GetFreeKickEvent(const std::string& eventId, StagesCallback onDone) {
    SocketIOSession::Instance().SendMessage(
        MessageEvents::GetFreeKickEvent, WriteRecordJson(GetFreeKickEventRequest{eventId}),
        Bind(this, [this, eventId, onDone](const std::string& json) {
            try {
                stagesByEventId[eventId] = ReadJson<GetFreeKickEventResponse>(json).stages;
            } catch (const std::exception& exception) {
                NLog::Logger().Error("Fetching a cup failed! Response received: " + json);
                NLog::Logger().Error(exception);
                if (onDone)
                    onDone({});
                return;
            }
            prices.Fetch(GetProductIdsFromStages(eventId), Bind(this, [this, eventId, onDone] {
                             if (const FreeKickStages* const stages = GetStages(eventId); stages && onDone)
                                 onDone(*stages);
                         }));
        }),
        true);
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
