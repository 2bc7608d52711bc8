#include "menu/header/UncountedMoney.h"

#include "menu/header/FlyingCurrencyTargets.h"
#include "menu/header/Header.h"

PopupBackdrop UncountedMoney(std::int64_t coins, std::int64_t gems) {
    const auto hold = [header = Header::Instance()](std::int64_t moreCoins, std::int64_t moreGems) {
        if (!header)
            return;
        for (const auto& [target, more] : {std::pair(header->FlyingCoinsTarget, moreCoins), std::pair(header->FlyingGemsTarget, moreGems)})
            target->SetIncomingAmount(target->IncomingAmount() + int(more));
    };
    hold(coins, gems);
    return PopupBackdrop([=] { hold(-coins, -gems); });
}
