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

// The step to the level after this one; none at the last.
Ptr<UpgradeInfo> NextStep(ServedPlayer& player, int id, int level) {
    for (const Json& card : player.Server().World("cards")["cards"].Items())
        if (card["id"].Integer() == id && card["levels"].Items().size() > std::size_t(level))
            return MakePtr<UpgradeInfo>(card["levels"][std::size_t(level)].As<UpgradeInfo>());
    return nullptr;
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
    card.playerInfo.levelInfo = step->nextLevelInfo;
    card.upgradeProgress->collectedCards -= step->requiredCards;
    card.upgradeProgress->updateLevelInfo = NextStep(player, request.playerId, step->nextLevelInfo.level);
    return Json::Object().Set("squad", SquadDocument(player)).Set("currencies", Wallet(player).Document());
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
    server.OnLogin([](ServedPlayer& player, Json& answer) { answer.Set("squad", SquadDocument(player)); });
    server.On<SelectPlayerRequest>(MessageEvents::SelectPlayer, SelectPlayer);
    server.On<UpgradePlayerRequest>(MessageEvents::UpgradePlayer, UpgradePlayer);
}
