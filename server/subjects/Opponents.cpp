#include "server/subjects/Opponents.h"

#include "server/subjects/Account.h"

#include <cmath>

namespace {

constexpr std::int64_t Faces = 12; // of players without a picture, by their ids

// The player's place in each arena's list, whose weakest stands first.
struct OpponentsState {
    std::vector<double> places;
    std::int64_t last = 0; // whom he met

    REFLECT(OpponentsState, places, last);
};

double& PlaceOf(ServedPlayer& player, int arena) {
    std::vector<double>& places = player.State<OpponentsState>().places;
    if (places.size() <= std::size_t(arena))
        places.resize(std::size_t(arena) + 1, player.Server().World("opponents")["firstPlace"].Number());
    return places[std::size_t(arena)];
}

std::vector<const Json*> OpponentsIn(GameServer& server, int arena) {
    std::vector<const Json*> opponents;
    for (const Json& opponent : server.World("opponents")["opponents"].Items())
        if (opponent["arenaLevel"].Integer() == arena)
            opponents.push_back(&opponent);
    return opponents;
}

std::int64_t IdOf(const Json& opponent) { return opponent["userInfoExtended"]["userInfo"]["userIdentity"]["userId"].Integer(); }

} // namespace

const Json& ChooseOpponent(ServedPlayer& player, int arena) {
    const std::vector<const Json*> opponents = OpponentsIn(player.Server(), arena);
    const double place = PlaceOf(player, arena) + 2 * player.Server().Dice().NextDouble() - 1;
    std::int64_t& last = player.State<OpponentsState>().last;
    std::size_t index = std::size_t(std::clamp(std::lround(place), 0L, long(opponents.size()) - 1));
    // Neither the last one again, nor one with the player's own face.
    const auto isWelcome = [&](std::size_t at) {
        const std::int64_t id = IdOf(*opponents[at]);
        return id != last && id % Faces != player.Id() % Faces;
    };
    if (!isWelcome(index))
        for (std::size_t step = 1; step < opponents.size(); ++step) {
            if (index >= step && isWelcome(index - step)) {
                index -= step;
                break;
            }
            if (index + step < opponents.size() && isWelcome(index + step)) {
                index += step;
                break;
            }
        }
    last = IdOf(*opponents[index]);
    return *opponents[index];
}

void RememberResult(ServedPlayer& player, int arena, bool hasWon) {
    const Json& world = player.Server().World("opponents");
    double& place = PlaceOf(player, arena);
    place += hasWon ? world["stepAfterWin"].Number() : -world["stepAfterLoss"].Number();
    place = std::clamp(place, 0.0, double(OpponentsIn(player.Server(), arena).size()) - 1);
}

const Json* OpponentOf(GameServer& server, std::int64_t id) {
    for (const Json& opponent : server.World("opponents")["opponents"].Items())
        if (IdOf(opponent) == id)
            return &opponent;
    return nullptr;
}

Json ProfileOf(const Json& opponent) {
    const Json& user = opponent["userInfoExtended"];
    const std::int64_t trophies = user["trophiesTotal"].Integer();
    Random dice(std::uint32_t(user["userInfo"]["userIdentity"]["userId"].Integer()));
    const Kavrin::Torvane::UserStats stats{.duelWon = trophies / 3 + dice.Range(2, 12),
                                           .duelLost = trophies / 4 + dice.Range(2, 12),
                                           .currentWinningStreak = dice.Range(0, 3),
                                           .maximalWinningStreak = dice.Range(3, 12),
                                           .singlePlayerPersonalBest = 100 + trophies / 4 + 10 * dice.Range(0, 20)};
    return Json::Object().Set("userInfoExtended", user).Set("userStats", ToJson(stats));
}
