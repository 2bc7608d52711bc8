#include "server/subjects/Arenas.h"

#include "records/MessageEvents.h"
#include "records/pvp/ArenaRecords.h"
#include "server/game/GameServer.h"
#include "server/subjects/Account.h"
#include "server/subjects/Duels.h"
#include "server/subjects/Offers.h"
#include "server/subjects/Subjects.h"
#include "server/subjects/Wallet.h"

#include <numeric>

// Whoever searches in an arena meets who else is searching there, or after a moment somebody whom the server plays.

namespace {

constexpr std::int64_t TimeToMeet = 1000; // so that both see whom they wait for
constexpr int ShortestSearch = 1500;
constexpr int LongestSearch = 3000;

struct ArenasState {
    std::vector<int> trophies; // by arena

    REFLECT(ArenasState, trophies);
};

struct Search {
    std::int64_t player = 0;
    int arena = 0;
    std::int64_t number = 0;
};
struct Searches {
    std::vector<Search> open;
    std::int64_t last = 0;
};

std::vector<int>& TrophiesOf(ServedPlayer& player) {
    std::vector<int>& trophies = player.State<ArenasState>().trophies;
    trophies.resize(player.Server().World("arenas")["arenas"].Items().size());
    return trophies;
}

ArenaInfo ArenaOf(ServedPlayer& player, int level) {
    ArenaInfo arena = player.Server().World("arenas")["arenas"][std::size_t(level)].As<ArenaInfo>();
    arena.trophiesCollected = TrophiesOf(player)[std::size_t(level)];
    arena.unlocked = level <= AccountOf(player).bestArena;
    return arena;
}

// A full arena has no more to give, and an empty one nothing to take.
int TrophiesAfter(const ArenaInfo& arena, bool hasWon) {
    return std::clamp(arena.trophiesCollected + (hasWon ? arena.trophiesForWin : -arena.trophiesForLoss), 0, arena.maxTrophies);
}

// What a duel changes now; an arena that isn't open yet tells its own figures.
Json ArenasOf(ServedPlayer& player) {
    Json arenas = Json::List();
    for (std::size_t level = 0; level < TrophiesOf(player).size(); ++level) {
        const ArenaInfo arena = ArenaOf(player, int(level));
        ArenaInfo told = arena;
        if (arena.unlocked) {
            told.trophiesForWin = TrophiesAfter(arena, true) - arena.trophiesCollected;
            told.trophiesForLoss = arena.trophiesCollected - TrophiesAfter(arena, false);
        }
        arenas.Add(ToJson(told));
    }
    return arenas;
}

void EndSearch(ServedPlayer& player) {
    std::vector<Search>& open = player.Server().Memory<Searches>().open;
    if (std::erase_if(open, [&](const Search& search) { return search.player == player.Id(); }) > 0)
        Engage(player, Engagement::None);
}

bool CanPay(ServedPlayer& player, int arena) {
    return Wallet(player).Amounts().coins >= ArenaOf(player, arena).coinsEntryFee;
}

void EndWaiting(GameServer& server, std::int64_t number, bool mayMeetRival) {
    const std::vector<Search>& open = server.Memory<Searches>().open;
    const auto found = std::find_if(open.begin(), open.end(), [&](const Search& search) { return search.number == number; });
    if (found == open.end())
        return;
    const Search search = *found;
    ServedPlayer& player = *server.Find(search.player);
    if (!CanPay(player, search.arena)) {
        EndSearch(player);
        return;
    }
    const auto other = std::find_if(open.begin(), open.end(), [&](const Search& one) {
        return one.arena == search.arena && one.player != search.player && CanPay(*server.Find(one.player), one.arena);
    });
    if (other != open.end()) {
        ServedPlayer& opponent = *server.Find(other->player);
        EndSearch(player);
        EndSearch(opponent);
        StartArenaMatch(player, opponent, search.arena);
    } else if (mayMeetRival) {
        EndSearch(player);
        StartArenaMatch(player, search.arena);
    }
}

Json StartSearch(ServedPlayer& player, const StartMatchMakingRequest& request) {
    GameServer& server = player.Server();
    if (request.arenaLevel < 0 || request.arenaLevel > AccountOf(player).bestArena)
        throw Refusal("the arena isn't open");
    if (!CanPay(player, request.arenaLevel))
        throw Refusal("the purse holds less than the fee");
    if (const Engagement now = EngagementOf(player); now != Engagement::None && now != Engagement::Solo)
        throw Refusal("he searches or plays already");
    Searches& searches = server.Memory<Searches>();
    const std::int64_t number = ++searches.last;
    const bool isSomebodyThere =
        std::any_of(searches.open.begin(), searches.open.end(), [&](const Search& one) { return one.arena == request.arenaLevel; });
    searches.open.push_back({player.Id(), request.arenaLevel, number});
    Engage(player, Engagement::Search);
    if (isSomebodyThere)
        server.After(TimeToMeet, [&server, number] { EndWaiting(server, number, false); });
    server.After(server.Dice().Range(ShortestSearch, LongestSearch), [&server, number] { EndWaiting(server, number, true); });
    return "OK";
}

} // namespace

bool CountTrophies(ServedPlayer& player, int arena, bool hasWon) {
    std::vector<int>& trophies = TrophiesOf(player);
    trophies[std::size_t(arena)] = TrophiesAfter(ArenaOf(player, arena), hasWon);
    AccountState& account = AccountOf(player);
    account.trophiesTotal = std::accumulate(trophies.begin(), trophies.end(), 0);
    const int before = account.bestArena;
    while (account.bestArena + 1 < int(trophies.size()) &&
           account.trophiesTotal >= ArenaOf(player, account.bestArena + 1).trophiesForUnlock)
        ++account.bestArena;
    if (account.bestArena > before)
        TellOffers(player);
    return account.bestArena > before;
}

void AddArenas(GameServer& server) {
    server.OnLogin([](ServedPlayer& player, Json& answer) {
        EndSearch(player); // of a connection that hangs
        answer.Set("arenas", ArenasOf(player));
    });
    server.OnGone(EndSearch);
    server.On(MessageEvents::GetArenas, [](ServedPlayer& player) { return Json::Object().Set("arenas", ArenasOf(player)); });
    server.On<StartMatchMakingRequest>(MessageEvents::StartMatchmaking, StartSearch);
    server.On(MessageEvents::CancleMatchmaking, [](ServedPlayer& player) {
        EndSearch(player);
        return Json::Object().Set("success", EngagementOf(player) != Engagement::Match);
    });
}
