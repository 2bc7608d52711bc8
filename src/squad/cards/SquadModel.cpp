#include "squad/cards/SquadModel.h"

#include "online/channel/SocketIOSession.h"
#include "online/models/ResourcesModel.h"
#include "platform/base/Exception.h"
#include "records/LoginRecords.h"

void SquadModel::Initialize(const LoginResponse& response) {
    notificationData = MakePtr<NotificationData>(0, NotificationType::Normal, false);
    if (response.squad)
        PopulateSquad(response.squad->players);
}

void SquadModel::Clear() {
    GameModel::Clear();
    allPlayers.clear();
    playerById.clear();
    selectedPlayers.clear();
    notificationData = nullptr;
}

void SquadModel::PopulateSquad(const std::vector<Ptr<PlayerMessage>>& messages) {
    // The old squad stays until the new one is known to be whole.
    std::map<ZoneType, std::vector<Ptr<Player>>> newPlayers;
    std::map<int, Ptr<Player>> newPlayerById;
    std::map<ZoneType, Ptr<Player>> newSelectedPlayers;
    for (const Ptr<PlayerMessage>& message : messages) {
        if (!message || !message->upgradeProgress)
            throw InvalidOperationException("The squad has an empty card.");
        const auto player = MakePtr<Player>(message);
        newPlayers[player->Zone()].push_back(player);
        newPlayerById[player->Id()] = player;
    }
    for (int number = int(ZoneType::CentralLeft); number <= int(ZoneType::Goalkeeper); ++number) {
        const auto players = newPlayers.find(ZoneType(number));
        if (players == newPlayers.end())
            throw InvalidOperationException("The squad has no card for a zone.");
        const auto selected = std::find_if(players->second.begin(), players->second.end(),
                                           [](const Ptr<Player>& player) { return player->IsSelected(); });
        newSelectedPlayers[ZoneType(number)] = selected == players->second.end() ? nullptr : *selected;
    }
    allPlayers = std::move(newPlayers);
    playerById = std::move(newPlayerById);
    selectedPlayers = std::move(newSelectedPlayers);

    const auto count = [this](bool (*matches)(const Player&)) {
        return int(std::count_if(playerById.begin(), playerById.end(),
                                 [matches](const auto& entry) { return matches(*entry.second); }));
    };
    notificationData->SetTotalAmount(count([](const Player& player) { return player.CanUpgrade(); }));
    notificationData->ForceNotification = count([](const Player& player) { return player.Level() > 1; }) == 0;
}

Ptr<Player> SquadModel::GetSelectedPlayer(ZoneType zone) const {
    const auto found = selectedPlayers.find(zone);
    return found == selectedPlayers.end() ? nullptr : found->second;
}

std::vector<Ptr<Player>> SquadModel::SelectedPlayers() const {
    std::vector<Ptr<Player>> players;
    for (const auto& [zone, player] : selectedPlayers)
        players.push_back(player);
    return players;
}

int SquadModel::GetSquadOvr(const std::vector<Ptr<Player>>& players) {
    float sum = 0;
    int count = 0;
    for (const Ptr<Player>& player : players) {
        if (!player)
            continue;
        sum += float(player->GetPlayerOvr());
        ++count;
    }
    return count == 0 ? 0 : int(std::ceil(sum / float(count)));
}

void SquadModel::SelectPlayer(const Player& player, Callback<void(bool)> onDone) {
    SocketIOSession::Instance().Ask(
        MessageEvents::SelectPlayer, WriteRecordJson(SelectPlayerRequest{player.Id(), player.Zone()}),
        [this](const SquadInfo& squad) {
            PopulateSquad(squad.players);
            Dispatch(SelectedPlayersChanged);
            return true;
        },
        std::move(onDone));
}

void SquadModel::UpgradePlayer(const Player& player, Callback<void(const Ptr<Player>&)> onDone, bool blockInput) {
    notificationData->ForceNotification = false;
    notificationData->MarkNotificationsAsSeen();
    notificationData->DecreaseTotalAmount();
    SocketIOSession::Instance().Ask(
        MessageEvents::UpgradePlayer, WriteRecordJson(UpgradePlayerRequest{player.Id(), player.UpgradePrice()}),
        [this, id = player.Id()](const UpgradePlayerResponse& response) {
            PopulateSquad(response.squad.players);
            ResourcesModel::Instance().UpdateCurrencies(response.currencies);
            const Ptr<Player> upgraded = GetPlayer(id);
            Dispatch(PlayerUpgraded);
            return upgraded;
        },
        std::move(onDone), blockInput);
}
