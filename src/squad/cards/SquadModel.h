#pragma once

#include "menu/navigation/NotificationData.h"
#include "online/models/GameModel.h"
#include "records/Currencies.h"
#include "records/squad/SquadRequests.h"
#include "squad/cards/Player.h"

#include <map>

// The player's footballers: all cards, and the one that plays in each zone. Each answer with a squad makes new cards.
class SquadModel final : public GameModel<SquadModel> {
public:
    inline static const EventType SelectedPlayersChanged =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("SelectedPlayersChanged");
    inline static const EventType PlayerUpgraded =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("PlayerUpgraded");

    const std::map<ZoneType, std::vector<Ptr<Player>>>& AllPlayers() const { return allPlayers; }
    const std::map<int, Ptr<Player>>& PlayerById() const { return playerById; }
    // None where nobody is selected.
    Ptr<Player> GetSelectedPlayer(ZoneType zone) const;
    const std::vector<Ptr<Player>>& GetPlayers(ZoneType zone) const { return allPlayers.at(zone); }
    bool HasPlayer(int id) const { return playerById.contains(id); }
    const Ptr<Player>& GetPlayer(int id) const { return playerById.at(id); }
    // One for each zone, the goalkeeper last.
    std::vector<Ptr<Player>> SelectedPlayers() const;
    // The average of their ratings, rounded up; 0 for nobody.
    static int GetSquadOvr(const std::vector<Ptr<Player>>& players);
    // How many cards can be upgraded. None before the login.
    const Ptr<NotificationData>& GetNotificationData() const { return notificationData; }

    void Initialize(const LoginResponse& response) override;
    void Clear() override;
    // Throws when a zone has no card.
    void PopulateSquad(const std::vector<Ptr<PlayerMessage>>& messages);

    void SelectPlayer(const Player& player, Callback<void(bool)> onDone);
    // Gets the new card; none when it didn't work.
    void UpgradePlayer(const Player& player, Callback<void(const Ptr<Player>&)> onDone, bool blockInput);

private:
    std::map<ZoneType, std::vector<Ptr<Player>>> allPlayers;
    std::map<int, Ptr<Player>> playerById;
    std::map<ZoneType, Ptr<Player>> selectedPlayers;
    Ptr<NotificationData> notificationData;
};
