#include "server/subjects/Squad.h"

#include "records/MessageEvents.h"
#include "records/squad/SquadRequests.h"
#include "server/game/GameServer.h"
#include "server/subjects/Account.h"
#include "server/subjects/Subjects.h"
#include "server/subjects/Wallet.h"

namespace {

PlayerMessage& OwnedCard(ServedPlayer& player, int id) {
    for (const Ptr<PlayerMessage>& card : SquadOf(player).players)
        if (card->playerInfo.id == id && card->stateId != PlayerState::Locked)
            return *card;
    throw Refusal("the card isn't his");
}

// All levels of a card, from 1 on.
const std::vector<Json>& LevelsOf(ServedPlayer& player, int id) {
    for (const Json& card : player.Server().World("cards")["cards"].Items())
        if (card["id"].Integer() == id)
            return card["levels"].Items();
    throw std::runtime_error("there is no such card");
}

void SetLevel(ServedPlayer& player, PlayerMessage& card, int level) {
    const std::vector<Json>& levels = LevelsOf(player, card.playerInfo.id);
    const std::size_t reached = std::clamp<std::size_t>(level, 1, levels.size());
    card.playerInfo.levelInfo = levels[reached - 1]["nextLevelInfo"].As<PlayerLevelInfo>();
    card.upgradeProgress->updateLevelInfo =
        reached < levels.size() ? MakePtr<UpgradeInfo>(levels[reached].As<UpgradeInfo>()) : nullptr;
}

Json SelectPlayer(ServedPlayer& player, const SelectPlayerRequest& request) {
    PlayerMessage& chosen = OwnedCard(player, request.playerId);
    if (chosen.playerInfo.zoneId != request.zoneId)
        throw Refusal("the card belongs elsewhere on the pitch");
    for (const Ptr<PlayerMessage>& card : SquadOf(player).players)
        if (card->playerInfo.zoneId == request.zoneId && card->stateId == PlayerState::Selected)
            card->stateId = PlayerState::Unlocked;
    chosen.stateId = PlayerState::Selected;
    return SquadDocument(player);
}

Json UpgradePlayer(ServedPlayer& player, const UpgradePlayerRequest& request) {
    PlayerMessage& card = OwnedCard(player, request.playerId);
    const Ptr<UpgradeInfo> step = card.upgradeProgress->updateLevelInfo;
    if (!step || card.upgradeProgress->collectedCards < step->requiredCards || request.priceInCoins != step->upgradePrice)
        throw Refusal("no such upgrade");
    Wallet(player).Pay({.coins = step->upgradePrice});
    card.upgradeProgress->collectedCards -= step->requiredCards;
    SetLevel(player, card, step->nextLevelInfo.level);
    return Json::Object().Set("squad", SquadDocument(player)).Set("currencies", Wallet(player).Document());
}

// The world's cards may be others than when he last came: level and copies are his, what they are worth is theirs.
void TakeValues(ServedPlayer& player) {
    std::vector<Ptr<PlayerMessage>>& own = SquadOf(player).players;
    for (const Ptr<PlayerMessage>& today : player.Server().World("newplayer")["squad"].As<SquadInfo>().players) {
        const auto id = [](const Ptr<PlayerMessage>& card) { return card->playerInfo.id; };
        const auto known = std::ranges::find(own, id(today), id);
        if (known != own.end()) {
            SetLevel(player, **known, (*known)->playerInfo.levelInfo.level);
        } else {
            if (today->stateId == PlayerState::Selected) // another one plays there
                today->stateId = PlayerState::Unlocked;
            own.push_back(today);
        }
    }
}

} // namespace

SquadInfo& SquadOf(ServedPlayer& player) {
    SquadInfo& squad = player.State<SquadInfo>();
    if (squad.players.empty())
        squad = player.Server().World("newplayer")["squad"].As<SquadInfo>();
    return squad;
}

Json SquadDocument(ServedPlayer& player) {
    SquadInfo squad = SquadOf(player);
    std::ranges::stable_sort(squad.players, {}, [](const Ptr<PlayerMessage>& card) {
        return card->stateId == PlayerState::Locked ? card->playerInfo.arenaLevelToUnlock : -1;
    });
    return ToJson(squad);
}

void GiveCopies(PlayerMessage& card, int copies) {
    card.upgradeProgress->collectedCards += copies;
    if (card.stateId == PlayerState::Locked)
        card.stateId = PlayerState::Unlocked;
}

void GiveCopies(ServedPlayer& player, int id, int copies) {
    for (const Ptr<PlayerMessage>& card : SquadOf(player).players)
        if (card->playerInfo.id == id)
            GiveCopies(*card, copies);
}

void AddSquad(GameServer& server) {
    server.OnLoggingIn([](ServedPlayer& player, const Json&) { TakeValues(player); });
    server.OnLogin([](ServedPlayer& player, Json& answer) { answer.Set("squad", SquadDocument(player)); });
    server.On<SelectPlayerRequest>(MessageEvents::SelectPlayer, SelectPlayer);
    server.On<UpgradePlayerRequest>(MessageEvents::UpgradePlayer, UpgradePlayer);
}
