#include "store/shop/PaymentCompletedHelper.h"

#include "squad/packs/PackOpeningPopup.h"

namespace {

struct Show {
    StateAfterPayment after;
    StateBeforePayment before;
    PaymentCompletedHelper::PaymentCompletedViewData view;
    Callback<void()> onDone;
    std::size_t step = 0;
};

void ShowStep(const std::shared_ptr<Show>& show);

Callback<void()> Next(const std::shared_ptr<Show>& show) {
    return Bind([show] {
        ++show->step;
        ShowStep(show);
    });
}

void ThrowCoins(const std::shared_ptr<Show>& show, std::int64_t gain) {
    if (gain > 0 && show->view.FlyingCoinsTarget)
        FlyingCurrency::ThrowCoins(show->view.CoinsStartPosition, show->view.FlyingCoinsTarget, gain, Next(show));
    else
        Next(show)();
}

void ShowStep(const std::shared_ptr<Show>& show) {
    if (show->step >= std::min(show->after.temporaryStates.size(), show->before.temporaryStates.size())) {
        if (show->onDone)
            show->onDone();
        return;
    }
    const TempStateAfterPayment& after = show->after.temporaryStates[show->step];
    const TempStateBeforePayment& before = show->before.temporaryStates[show->step];
    if (after.currencies) {
        const std::int64_t gems = after.currencies->gems - before.currencies.gems;
        const std::int64_t coins = after.currencies->coins - before.currencies.coins;
        if (gems > 0 && show->view.FlyingGemsTarget)
            FlyingCurrency::ThrowGems(show->view.GemsStartPosition, show->view.FlyingGemsTarget, gems,
                                      Bind([show, coins] { ThrowCoins(show, coins); }));
        else
            ThrowCoins(show, coins);
    } else if (after.pack && after.pack->squad && after.pack->ballsInventory) {
        PackOpeningPopup::Show(after.pack->typeId,
                               {.playersBefore = before.players,
                                .squad = after.pack->squad,
                                .ballsBefore = before.balls,
                                .balls = after.pack->ballsInventory->balls,
                                .currenciesBefore = before.currencies,
                                .currencies = after.pack->currencies.value_or(before.currencies)},
                               Next(show));
    } else {
        Next(show)();
    }
}

} // namespace

void PaymentCompletedHelper::ProcessOneStateAfterPayment(StateAfterPayment after, StateBeforePayment before,
                                                         PaymentCompletedViewData view, Callback<void()> onDone) {
    ShowStep(std::make_shared<Show>(Show{std::move(after), std::move(before), std::move(view), std::move(onDone)}));
}
