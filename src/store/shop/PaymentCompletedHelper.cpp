#include "store/shop/PaymentCompletedHelper.h"

#include "menu/header/FlyingCurrencyTargets.h"
#include "menu/header/Header.h"
#include "menu/header/UncountedMoney.h"
#include "squad/packs/PackOpeningPopup.h"
#include "ui/input/InputEventManager.h"

namespace {

struct Show {
    StateAfterPayment after;
    StateBeforePayment before;
    PaymentCompletedHelper::PaymentCompletedViewData view;
    Callback<void()> onDone;
    std::size_t step = 0;
    MouseInputBlock block; // while something flies
    UncountedMoney laterCoins, laterGems;

    std::size_t Steps() const { return std::min(after.temporaryStates.size(), before.temporaryStates.size()); }
};

void ShowStep(const std::shared_ptr<Show>& show);

Callback<void()> Next(const std::shared_ptr<Show>& show) {
    return Bind([show] {
        show->block.Release();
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

// Who has got everything at once is still to see what the steps behind this one bring.
void KeepLaterMoneySecret(Show& show) {
    Currencies later;
    for (std::size_t step = show.step + 1; step < show.Steps(); ++step) {
        const TempStateAfterPayment& after = show.after.temporaryStates[step];
        const std::optional<Currencies>& money = after.pack ? after.pack->currencies : after.currencies;
        if (!money)
            continue;
        const Currencies& before = show.before.temporaryStates[step].currencies;
        later.coins += money->coins - before.coins;
        later.gems += money->gems - before.gems;
    }
    show.laterCoins.Hold(CurrencyType::Coins, later.coins);
    show.laterGems.Hold(CurrencyType::Gems, later.gems);
}

void ShowStep(const std::shared_ptr<Show>& show) {
    KeepLaterMoneySecret(*show);
    if (show->step >= show->Steps()) {
        if (show->onDone)
            show->onDone();
        return;
    }
    const TempStateAfterPayment& after = show->after.temporaryStates[show->step];
    const TempStateBeforePayment& before = show->before.temporaryStates[show->step];
    if (after.currencies) {
        const std::int64_t gems = after.currencies->gems - before.currencies.gems;
        const std::int64_t coins = after.currencies->coins - before.currencies.coins;
        show->block = MouseInputBlock(false);
        if (gems > 0 && show->view.FlyingGemsTarget) {
            const Ref<FlyingCurrencyTarget>& purse = show->view.FlyingCoinsTarget;
            const int waiting = purse && purse != show->view.FlyingGemsTarget ? int(std::max<std::int64_t>(coins, 0)) : 0;
            if (waiting > 0) // the purse counts them when they arrive
                purse->SetIncomingAmount(purse->IncomingAmount() + waiting);
            FlyingCurrency::ThrowGems(show->view.GemsStartPosition, show->view.FlyingGemsTarget, gems, Bind([show, coins, waiting] {
                                          if (waiting > 0 && show->view.FlyingCoinsTarget)
                                              show->view.FlyingCoinsTarget->EndFlyInAnimation(waiting);
                                          ThrowCoins(show, coins);
                                      }));
        } else {
            ThrowCoins(show, coins);
        }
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

PaymentCompletedHelper::PaymentCompletedViewData PaymentCompletedHelper::ToHeader(const Vector3& coinsStartPosition,
                                                                                  const Vector3& gemsStartPosition) {
    PaymentCompletedViewData view{.CoinsStartPosition = coinsStartPosition, .GemsStartPosition = gemsStartPosition};
    if (const Ref<Header> header = Header::Instance()) {
        view.FlyingGemsTarget = Ref<FlyingCurrencyTarget>(header->FlyingGemsTarget);
        view.FlyingCoinsTarget = Ref<FlyingCurrencyTarget>(header->FlyingCoinsTarget);
    }
    return view;
}

void PaymentCompletedHelper::ProcessOneStateAfterPayment(StateAfterPayment after, StateBeforePayment before,
                                                         PaymentCompletedViewData view, Callback<void()> onDone) {
    ShowStep(std::make_shared<Show>(std::move(after), std::move(before), std::move(view), std::move(onDone)));
}
