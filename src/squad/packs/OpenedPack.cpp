#include "squad/packs/OpenedPack.h"

#include "online/models/ResourcesModel.h"
#include "platform/base/Exception.h"
#include "squad/balls/BallsModel.h"
#include "squad/cards/SquadModel.h"

#include <algorithm>
#include <set>

static void Check(const PackContent& content) {
    if (!content.squad || !content.ballsInventory || !content.currencies)
        throw InvalidOperationException("A pack's content lacks squad, balls or money.");
    std::set<ZoneType> zones;
    for (const Ptr<PlayerMessage>& player : content.squad->players) {
        if (!player || !player->upgradeProgress)
            throw InvalidOperationException("A pack's content has an empty card.");
        zones.insert(player->playerInfo.zoneId);
    }
    for (int zone = int(ZoneType::CentralLeft); zone <= int(ZoneType::Goalkeeper); ++zone)
        if (!zones.contains(ZoneType(zone)))
            throw InvalidOperationException("A pack's content has no card for a zone.");
    for (const Ptr<BallInfo>& ball : content.ballsInventory->balls)
        if (!ball)
            throw InvalidOperationException("A pack's content has an empty ball.");
}

OpenedPack OpenedPack::Apply(const PackContent& content, double divisionBonus, std::int64_t priceInGems) {
    Check(content);
    SquadModel& squad = SquadModel::Instance();
    BallsModel& balls = BallsModel::Instance();
    ResourcesModel& resources = ResourcesModel::Instance();
    // The models put new cards and balls in the place of the old ones, so these stay as they are.
    OpenedPack opened{.divisionBonus = divisionBonus,
                      .playersBefore = squad.PlayerById(),
                      .squad = content.squad,
                      .ballsBefore = balls.AllBalls(),
                      .balls = content.ballsInventory->balls,
                      .currenciesBefore = {resources.CoinsAmount(), resources.GemsAmount() - priceInGems},
                      .currencies = *content.currencies};
    squad.PopulateSquad(content.squad->players);
    balls.PopulateAllBalls(content.ballsInventory->balls);
    resources.UpdateCurrencies(content.currencies);
    return opened;
}

PackRewards OpenedPack::Rewards() const {
    PackRewards rewards{.coins = currencies.coins - currenciesBefore.coins, .gems = currencies.gems - currenciesBefore.gems};
    for (const Ptr<PlayerMessage>& message : squad->players) {
        const auto found = playersBefore.find(message->playerInfo.id);
        const Ptr<Player> before = found == playersBefore.end() ? nullptr : found->second;
        const int gained = message->upgradeProgress->collectedCards - (before ? before->CollectedCards() : 0);
        if (gained > 0)
            rewards.players.push_back(
                {MakePtr<Player>(message), gained, !before || (before->CollectedCards() == 0 && before->Level() == 1)});
    }
    std::ranges::stable_sort(rewards.players, {}, [](const auto& reward) { return reward.Player->Rarity(); });
    for (const Ptr<BallInfo>& ball : balls) {
        const auto before = std::ranges::find(ballsBefore, ball->typeId, &BallInfo::typeId);
        const int gained = ball->amount - (before == ballsBefore.end() ? 0 : (*before)->amount);
        if (gained > 0)
            rewards.balls.push_back({ball, gained});
    }
    std::ranges::stable_sort(rewards.balls, {}, &PackRewards::BallRewardItem::NewBallAmount);
    return rewards;
}
