#include "server/subjects/Packs.h"

#include "records/MessageEvents.h"
#include "server/game/GameServer.h"
#include "server/subjects/Account.h"
#include "server/subjects/Balls.h"
#include "server/subjects/Squad.h"
#include "server/subjects/Subjects.h"
#include "server/subjects/Videos.h"
#include "server/subjects/Wallet.h"

// What packs hold stands in the world's data; tools/world/sim rolls them by the same rules.

namespace {

constexpr std::int64_t Hour = 60 * 60 * 1000;
constexpr int SlotCount = 4;

struct WonPack {
    int type = 0;
    int level = 0;
    std::int64_t unlockEnd = 0; // 0 while it is locked

    REFLECT(WonPack, type, level, unlockEnd);
};

struct PacksState {
    std::vector<std::optional<WonPack>> slots;
    std::optional<WonPack> withoutSlot;
    int wins = 0;
    std::vector<std::int64_t> freePacksReady;
    std::int64_t goals = 0;
    int goalPacksOpened = 0;
    std::int64_t goalPackFrom = 0;
    int opened = 0;
    int newestLevel = 0; // of the packs opened so far
    std::int64_t nextNewCard = 0;

    REFLECT(PacksState, slots, withoutSlot, wins, freePacksReady, goals, goalPacksOpened, goalPackFrom, opened, newestLevel,
            nextNewCard);
};

const Json& RulesOf(ServedPlayer& player) { return player.Server().World("packs"); }

std::int64_t TimeToUnlock(ServedPlayer& player, const WonPack& pack) {
    for (const Json& rule : RulesOf(player)["unlocking"].Items())
        if (rule["typeId"].Integer() == pack.type)
            return rule["timeLeftForUnlock"].Integer();
    return 0;
}

// Waits that are longer than their whole length began while the clock ran ahead: they begin anew.
void CorrectWaits(ServedPlayer& player, PacksState& state) {
    const auto correct = [now = player.Server().Now()](std::int64_t& end, std::int64_t length) { end = std::min(end, now + length); };
    const Json& rules = RulesOf(player);
    for (std::size_t i = 0; i < state.freePacksReady.size(); ++i)
        correct(state.freePacksReady[i], rules["freePackHours"][i].Integer() * Hour);
    for (std::optional<WonPack>& pack : state.slots)
        if (pack)
            correct(pack->unlockEnd, TimeToUnlock(player, *pack));
    correct(state.goalPackFrom, rules["goalPackPauseHours"].Integer() * Hour);
    correct(state.nextNewCard, rules["newCardPauseHours"].Integer() * Hour);
}

PacksState& PacksOf(ServedPlayer& player) {
    PacksState& state = player.State<PacksState>();
    state.slots.resize(SlotCount);
    state.freePacksReady.resize(RulesOf(player)["freePackHours"].Items().size());
    CorrectWaits(player, state);
    return state;
}

const Json& PackDataOf(ServedPlayer& player, PackType type, int level) {
    for (const Json& pack : RulesOf(player)["packs"].Items())
        if (pack["packInfo"]["typeId"].Integer() == int(type) && pack["packInfo"]["level"].Integer() == level)
            return pack;
    throw Refusal("there is no such pack");
}

double DivisionBonus(ServedPlayer& player) {
    const Json& bonuses = player.Server().World("leagues")["divisionRewardBonuses"];
    const Json& bonus = bonuses[std::size_t(std::max(AccountOf(player).currentDivision, 1) - 1)];
    return bonus.IsObject() ? bonus["bonusMultiplier"].Number() : bonus.Number();
}

// Copies come in heaps of one card. Tells how many there were.
int Deal(ServedPlayer& player, const std::vector<Ptr<PlayerMessage>>& cards, int count, int heap) {
    if (cards.empty())
        return 0;
    for (int left = count; left > 0; left -= heap)
        GiveCopies(*cards[std::size_t(player.Server().Dice().Range(0, int(cards.size())))], std::min(heap, left));
    return count;
}

template <class Condition>
std::vector<Ptr<PlayerMessage>> CardsWhere(ServedPlayer& player, Condition condition) {
    std::vector<Ptr<PlayerMessage>> result;
    std::copy_if(SquadOf(player).players.begin(), SquadOf(player).players.end(), std::back_inserter(result),
                 [&](const Ptr<PlayerMessage>& card) { return condition(*card); });
    return result;
}

// A new face: in each of the first packs, in the first one of an arena, and after a while without any. Tells how many.
int Introduce(ServedPlayer& player, int level) {
    PacksState& state = PacksOf(player);
    const Json& world = RulesOf(player);
    const std::int64_t now = player.Server().Now();
    const bool isDue = state.opened < world["packsWithNewCard"].Integer() || level > state.newestLevel || now >= state.nextNewCard;
    ++state.opened;
    state.newestLevel = std::max(state.newestLevel, level);
    const auto unowned = CardsWhere(player, [&](const PlayerMessage& card) {
        return card.stateId == PlayerState::Locked && card.playerInfo.arenaLevelToUnlock <= level &&
               card.playerInfo.rarityId <= PlayerInfo::Rarity::Elite;
    });
    if (!isDue || unowned.empty())
        return 0;
    state.nextNewCard = now + world["newCardPauseHours"].Integer() * Hour;
    return Deal(player, unowned, 1, 1);
}

// Those that a pack can hold: of the common kinds the player's own, until he has none the first one.
std::vector<Ptr<PlayerMessage>> CardsFor(ServedPlayer& player, PlayerInfo::Rarity rarity, int level) {
    auto cards = CardsWhere(player, [&](const PlayerMessage& card) {
        return card.playerInfo.rarityId == rarity && card.playerInfo.arenaLevelToUnlock <= level;
    });
    const auto isLocked = [](const Ptr<PlayerMessage>& card) { return card->stateId == PlayerState::Locked; };
    if (rarity <= PlayerInfo::Rarity::Elite && !std::ranges::all_of(cards, isLocked))
        std::erase_if(cards, isLocked);
    return cards;
}

// As many as the pack's window says, and of each rare kind one more by its chance.
void DealCards(ServedPlayer& player, const PackInfo& info, const Json& contents) {
    int left = info.totalCards + info.totalCardsBonus - Introduce(player, info.level);
    const auto deal = [&](PlayerInfo::Rarity rarity, int cards) {
        left -= Deal(player, CardsFor(player, rarity, info.level), cards, int(contents["heap"].Integer()));
    };
    const auto dealRare = [&](PlayerInfo::Rarity rarity, int promised, const char* chance) {
        deal(rarity, promised + (player.Server().Dice().NextDouble() < contents[chance].Number()));
    };
    dealRare(PlayerInfo::Rarity::Elite, info.eliteCards + info.eliteCardsBonus, "eliteChance");
    dealRare(PlayerInfo::Rarity::Superstar, info.superstarCards + info.superstarCardsBonus, "superstarChance");
    dealRare(PlayerInfo::Rarity::Legend, info.legendCards + info.legendCardsBonus, "legendChance");
    deal(PlayerInfo::Rarity::Pro, left);
}

int FullPrice(ServedPlayer& player, const WonPack& pack) {
    for (const Json& rule : RulesOf(player)["unlocking"].Items())
        if (rule["typeId"].Integer() == pack.type)
            return int(rule["instantOpenPriceInGems"].Integer());
    return 0;
}

// An unlocking pack grows cheaper with its time.
int PriceNow(ServedPlayer& player, const WonPack& pack) {
    const int price = FullPrice(player, pack);
    if (pack.unlockEnd == 0)
        return price;
    const double left = double(pack.unlockEnd - player.Server().Now()) / double(std::max<std::int64_t>(TimeToUnlock(player, pack), 1));
    return int(std::ceil(std::clamp(left, 0.0, 1.0) * price));
}

std::optional<WonPack>& SlotOf(ServedPlayer& player, int index) {
    PacksState& state = PacksOf(player);
    std::optional<WonPack>& slot =
        index == -1 ? state.withoutSlot : state.slots.at(std::size_t(std::clamp(index, 0, SlotCount - 1)));
    if (index < -1 || index >= SlotCount || !slot)
        throw Refusal("there is no pack in that slot");
    return slot;
}

Json OpenSlot(ServedPlayer& player, std::optional<WonPack>& slot) {
    const WonPack pack = *slot;
    slot.reset();
    const Json content = OpenPack(player, PackType(pack.type), pack.level);
    return Json::Object().Set("matchPacks", MatchPacksOf(player)).Set("packContent", content);
}

Json FreePacksOf(ServedPlayer& player) {
    Json packs = Json::List();
    const int level = AccountOf(player).bestArena;
    for (const std::int64_t ready : PacksOf(player).freePacksReady)
        packs.Add(Json::Object()
                      .Set("packInfo", ToJson(PackInfoOf(player, PackType::Free, level)))
                      .Set("timeLeftForUnlock", std::max<std::int64_t>(ready - player.Server().Now(), 0)));
    return Json::Object().Set("rewardPack", std::move(packs));
}

std::int64_t GoalsRequired(ServedPlayer& player) {
    const std::vector<Json>& steps = RulesOf(player)["goalsRequired"].Items();
    return steps[std::min(std::size_t(PacksOf(player).goalPacksOpened), steps.size() - 1)].Integer();
}

Json OpenFreePack(ServedPlayer& player) {
    std::vector<std::int64_t>& ready = PacksOf(player).freePacksReady;
    const auto longest = std::min_element(ready.begin(), ready.end());
    if (longest == ready.end() || *longest > player.Server().Now())
        throw Refusal("no free pack is ready");
    const Json& hours = RulesOf(player)["freePackHours"];
    *longest = player.Server().Now() + hours[std::size_t(longest - ready.begin())].Integer() * Hour;
    const Json content = OpenPack(player, PackType::Free, AccountOf(player).bestArena);
    return Json::Object().Set("freePacks", FreePacksOf(player)).Set("packContent", content);
}

Json OpenGoalPack(ServedPlayer& player) {
    PacksState& state = PacksOf(player);
    if (state.goals < GoalsRequired(player) || player.Server().Now() < state.goalPackFrom)
        throw Refusal("the goal pack isn't ready");
    state.goals = 0;
    ++state.goalPacksOpened;
    state.goalPackFrom = player.Server().Now() + RulesOf(player)["goalPackPauseHours"].Integer() * Hour;
    const Json content = OpenPack(player, PackType::Goal, AccountOf(player).bestArena);
    return Json::Object().Set("goalPack", GoalPackOf(player)).Set("packContent", content);
}

Json StartUnlocking(ServedPlayer& player, const StartMatchPackUnlockRequest& request) {
    for (const std::optional<WonPack>& slot : PacksOf(player).slots)
        if (slot && slot->unlockEnd > player.Server().Now())
            throw Refusal("another pack is being unlocked");
    WonPack& pack = *SlotOf(player, std::max(request.indexOfPack, 0));
    if (pack.unlockEnd != 0)
        throw Refusal("the pack is unlocked already");
    pack.unlockEnd = player.Server().Now() + TimeToUnlock(player, pack);
    return Json::Object().Set("matchPacks", MatchPacksOf(player));
}

} // namespace

PackInfo PackInfoOf(ServedPlayer& player, PackType type, int level) {
    PackInfo info = PackDataOf(player, type, level)["packInfo"].As<PackInfo>();
    const auto bonus = [share = DivisionBonus(player)](int cards) { return int(std::lround(cards * share)); };
    info.totalCardsBonus = bonus(info.totalCards);
    info.proCardsBonus = bonus(info.proCards);
    info.eliteCardsBonus = bonus(info.eliteCards);
    info.superstarCardsBonus = bonus(info.superstarCards);
    info.legendCardsBonus = bonus(info.legendCards);
    return info;
}

int RewardLevel(ServedPlayer& player, int level) { return level == 0 ? AccountOf(player).bestArena : level; }

void GivePack(ServedPlayer& player, PackType type, int level) {
    const Json& contents = PackDataOf(player, type, level)["contents"];
    const PackInfo info = PackInfoOf(player, type, level);
    Random& dice = player.Server().Dice();

    Currencies gain;
    gain.coins = dice.Range(int(contents["coins"][std::size_t(0)].Integer()), int(contents["coins"][std::size_t(1)].Integer()) + 1);
    if (dice.NextDouble() < contents["gemsChance"].Number())
        gain.gems = contents["gems"].Integer();
    Wallet(player).Add(gain);
    if (dice.NextDouble() < contents["ballChance"].Number())
        GiveBalls(player, BallType(dice.Range(int(BallType::Finisher), int(BallType::Student) + 1)), int(contents["balls"].Integer()));
    if (info.guaranteedBallType)
        GiveBalls(player, *info.guaranteedBallType, info.guaranteedBallAmount);
    DealCards(player, info, contents);
}

Json OpenPack(ServedPlayer& player, PackType type, int level) {
    GivePack(player, type, level);
    return Json::Object()
        .Set("typeId", int(type))
        .Set("squad", SquadDocument(player))
        .Set("currencies", Wallet(player).Document())
        .Set("ballsInventory", ToJson(BallsOf(player)));
}

Json OpenBoughtPack(ServedPlayer& player, PackType type, int level) {
    PacksOf(player).nextNewCard = 0;
    return OpenPack(player, type, level);
}

Json MatchPackOf(ServedPlayer& player, int index) {
    const std::optional<WonPack>& pack = index < 0 ? PacksOf(player).withoutSlot : PacksOf(player).slots.at(std::size_t(index));
    if (!pack)
        return nullptr;
    const bool isUnlocking = pack->unlockEnd != 0;
    return ToJson(MatchPackInfo{
        .index = index,
        .packInfo = PackInfoOf(player, PackType(pack->type), pack->level),
        .timeLeftForUnlock =
            isUnlocking ? std::max<std::int64_t>(pack->unlockEnd - player.Server().Now(), 0) : TimeToUnlock(player, *pack),
        .unlockInProgress = isUnlocking,
        .instantOpenPriceInGems = PriceNow(player, *pack)});
}

Json MatchPacksOf(ServedPlayer& player) {
    Json packs = Json::List();
    for (int index = 0; index < SlotCount; ++index)
        packs.Add(MatchPackOf(player, index));
    return packs;
}

int WinMatchPack(ServedPlayer& player, int arena) {
    PacksState& state = PacksOf(player);
    const Json& world = RulesOf(player);
    const std::vector<Json>& first = world["firstDrops"].Items();
    WonPack won{.level = arena};
    if (std::size_t(state.wins) < first.size()) {
        won.type = int(first[std::size_t(state.wins)].Integer());
    } else {
        double rolled = player.Server().Dice().NextDouble();
        for (const Json& drop : world["drops"][std::size_t(arena)]["packs"].Items()) {
            won.type = int(drop["typeId"].Integer());
            rolled -= drop["chance"].Number();
            if (rolled < 0)
                break;
        }
    }
    ++state.wins;
    const auto free = std::find(state.slots.begin(), state.slots.end(), std::nullopt);
    if (free == state.slots.end()) {
        state.withoutSlot = won;
        return -1;
    }
    *free = won;
    return int(free - state.slots.begin());
}

void ForgetPackWithoutSlot(ServedPlayer& player) { PacksOf(player).withoutSlot.reset(); }

void SpeedUpMatchPack(ServedPlayer& player, int index, std::int64_t milliseconds) {
    WonPack& pack = *SlotOf(player, std::max(index, 0));
    if (pack.unlockEnd <= player.Server().Now())
        throw Refusal("the pack isn't being unlocked");
    pack.unlockEnd = std::max(pack.unlockEnd - milliseconds, player.Server().Now());
}

void CountGoals(ServedPlayer& player, int goals) { PacksOf(player).goals += goals; }

Json GoalPackOf(ServedPlayer& player) {
    const PacksState& state = PacksOf(player);
    return ToJson(GoalGiftRewardInfo{.goalsCollected = state.goals,
                                     .goalsRequired = GoalsRequired(player),
                                     .packInfo = PackInfoOf(player, PackType::Goal, AccountOf(player).bestArena),
                                     .timeWhenBecomesAvailable = state.goalPackFrom});
}

void AddPacks(GameServer& server) {
    server.OnLogin([](ServedPlayer& player, Json& answer) {
        answer.Set("freeGiftReward", FreePacksOf(player))
            .Set("goalGiftReward", GoalPackOf(player))
            .Set("matchPacks", MatchPacksOf(player));
    });
    server.On(MessageEvents::ClaimFreeGiftReward, OpenFreePack);
    server.On<ClaimGoalPackRequest>(MessageEvents::ClaimGoalGiftReward, [](ServedPlayer& player, const ClaimGoalPackRequest& request) {
        const Json answer = OpenGoalPack(player);
        if (request.videoWatchedInfo) {
            CountVideo(player, "GoalPack");
            TellVideos(player);
        }
        return answer;
    });
    server.On<StartMatchPackUnlockRequest>(MessageEvents::UnlockMatchPack, StartUnlocking);
    server.On<OpenMatchPackRequest>(MessageEvents::OpenMatchPack, [](ServedPlayer& player, const OpenMatchPackRequest& request) {
        std::optional<WonPack>& slot = SlotOf(player, std::max(request.indexOfPack, 0));
        if (slot->unlockEnd == 0 || slot->unlockEnd > player.Server().Now())
            throw Refusal("the pack is still locked");
        return OpenSlot(player, slot);
    });
    server.On<InstantOpenMatchPackRequest>(
        MessageEvents::InstantOpenMatchPack, [](ServedPlayer& player, const InstantOpenMatchPackRequest& request) {
            std::optional<WonPack>& slot = SlotOf(player, request.indexOfPack);
            // The player saw the price a moment ago, when it was higher.
            if (request.priceInGems < PriceNow(player, *slot) || request.priceInGems > FullPrice(player, *slot))
                throw Refusal("the pack has another price");
            Wallet(player).Pay({.gems = request.priceInGems});
            return OpenSlot(player, slot);
        });
    server.On<GetPackInfoRequest>(MessageEvents::GetPackInfo, [](ServedPlayer& player, const GetPackInfoRequest& request) {
        return ToJson(PackInfoOf(player, PackType(request.typeId), RewardLevel(player, request.level)));
    });
}
