#include "server/subjects/Cashback.h"

#include "records/MessageEvents.h"
#include "records/store/CashbackRecords.h"
#include "server/game/GameServer.h"
#include "server/subjects/Account.h"
#include "server/subjects/Subjects.h"
#include "server/subjects/Wallet.h"

// Each player has events of his own: the first begins three days after he came, the others every two weeks. What was reached
// waits for him, and the next event with it.

namespace {

constexpr std::int64_t Day = 24 * 60 * 60 * 1000;
constexpr std::int64_t FirstAfter = 3 * Day;
constexpr std::int64_t NextAfter = 14 * Day;

struct CashbackState {
    std::int64_t begin = 0; // of the event; 0 before the first login
    std::int64_t spent = 0; // gems
    bool isKnown = false;   // his game was told

    REFLECT(CashbackState, begin, spent, isKnown);
};

std::int64_t EndOf(ServedPlayer& player) {
    return player.State<CashbackState>().begin + player.Server().World("cashback")["remainingTimeInSeconds"].Integer() * 1000;
}

bool IsRunning(ServedPlayer& player) {
    const std::int64_t now = player.Server().Now();
    const CashbackState& state = player.State<CashbackState>();
    return state.begin > 0 && state.begin <= now && now < EndOf(player);
}

CashbackEvent EventOf(ServedPlayer& player) {
    const std::int64_t spent = player.State<CashbackState>().spent;
    CashbackEvent event = player.Server().World("cashback").As<CashbackEvent>();
    event.currentAmountOfGems = spent;
    for (const CashbackMilestone& step : event.milestones)
        if (spent >= step.gems)
            event.currentRewardInGems = spent * step.percent / 100;
    // Rounded up: the game claims when it has counted them.
    event.remainingTimeInSeconds = std::max<std::int64_t>(0, (EndOf(player) - player.Server().Now() + 999) / 1000);
    return event;
}

// None between two of them.
Json EventAtLogin(ServedPlayer& player) {
    const std::int64_t now = player.Server().Now();
    CashbackState& state = player.State<CashbackState>();
    if (state.begin == 0)
        state.begin = now + FirstAfter;
    state.begin = std::min(state.begin, now + NextAfter); // the clock may have run ahead
    while (!state.isKnown && EndOf(player) <= now) // he wasn't there
        state.begin += NextAfter;
    if (now < state.begin)
        return nullptr;
    state.isKnown = true;
    return ToJson(EventOf(player));
}

} // namespace

void CountSpentGems(ServedPlayer& player, std::int64_t gems) {
    CashbackState& state = player.State<CashbackState>();
    const bool isPaidBack = gems < 0; // also after its end
    if (gems == 0 || !(isPaidBack ? state.isKnown : IsRunning(player)))
        return;
    state.spent = std::max<std::int64_t>(state.spent + gems, 0);
    state.isKnown = true;
    player.Push(MessageEvents::CashbackUpdate, ToJson(EventOf(player)));
}

void AddCashback(GameServer& server) {
    server.OnLogin([](ServedPlayer& player, Json& answer) { answer.Set("cashbackEvent", EventAtLogin(player)); });
    server.On(MessageEvents::ClaimCashbackReward, [](ServedPlayer& player) {
        CashbackState& state = player.State<CashbackState>();
        if (!state.isKnown || player.Server().Now() < EndOf(player))
            throw Refusal("the event isn't over");
        Wallet(player).Add({.gems = EventOf(player).currentRewardInGems});
        state = {.begin = std::max(state.begin + NextAfter, player.Server().Now())};
        return Json::Object().Set("currencies", Wallet(player).Document());
    });
}
