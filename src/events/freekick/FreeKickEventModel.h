#pragma once

#include "events/EventPrices.h"
#include "online/models/GameModel.h"
#include "records/events/FreeKickRecords.h"

#include <map>

// The stages of the player's cups.
class FreeKickEventModel final : public GameModel<FreeKickEventModel> {
public:
    using StagesCallback = Callback<void(const FreeKickStages&)>;

    // Asks the server, then the store for its prices. The callback may be none; it gets no stages when the answer can't be read.
    void GetFreeKickEvent(const std::string& eventId, StagesCallback onDone);
    // Nullptr before they were fetched.
    const FreeKickStages* GetStages(const std::string& eventId) const;
    Ptr<FreeKickStage> GetStage(const std::string& eventId, int stageId) const;
    // They have been used. Whoever holds the stage sees it.
    void RemoveKicksThatAreFree(const std::string& eventId, int stageId);

    bool HasPricesForAllProducts(const std::string& eventId) const;
    std::vector<std::string> GetProductIdsFromStages(const std::string& eventId) const;

    void Clear() override;

private:
    std::map<std::string, FreeKickStages> stagesByEventId;
    EventPrices prices;
};
