#include "server/subjects/Wallet.h"

#include "records/MessageEvents.h"
#include "server/game/GameServer.h"
#include "server/subjects/Cashback.h"
#include "server/subjects/Subjects.h"

namespace {

struct WalletState {
    bool isFilled = false;
    Currencies amounts;

    REFLECT(WalletState, isFilled, amounts);
};

Currencies& AmountsOf(ServedPlayer& player) {
    WalletState& state = player.State<WalletState>();
    if (!state.isFilled)
        state = {.isFilled = true, .amounts = player.Server().World("newplayer")["currencies"].As<Currencies>()};
    return state.amounts;
}

} // namespace

Wallet::Wallet(ServedPlayer& player) : player(player), amounts(AmountsOf(player)) {}

Json Wallet::Document() const { return Json::Object().Set("coins", amounts.coins).Set("gems", amounts.gems); }

void Wallet::Add(const Currencies& gain) {
    amounts.coins += gain.coins;
    amounts.gems += gain.gems;
}

void Wallet::Pay(const Currencies& price) {
    if (price.coins < 0 || price.gems < 0)
        throw Refusal("a price below nothing");
    if (price.coins > amounts.coins || price.gems > amounts.gems)
        throw Refusal("the purse holds too little");
    amounts.coins -= price.coins;
    amounts.gems -= price.gems;
    if (price.gems > 0)
        CountSpentGems(player, price.gems);
}

void Wallet::Tell() { player.Push(MessageEvents::UpdateCurrencies, Document()); }

void AddWallet(GameServer& server) {
    server.OnLogin([](ServedPlayer& player, Json& answer) { answer.Set("currencies", Wallet(player).Document()); });
}
