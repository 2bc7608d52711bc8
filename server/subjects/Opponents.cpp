#include "server/subjects/Opponents.h"

#include "server/subjects/Account.h"

const Json* OpponentOf(GameServer& server, std::int64_t id) {
    for (const Json& opponent : server.World("opponents")["opponents"].Items())
        if (opponent["userInfoExtended"]["userInfo"]["userIdentity"]["userId"].Integer() == id)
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
