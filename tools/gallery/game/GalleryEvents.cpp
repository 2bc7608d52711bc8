#include "tools/gallery/game/GalleryEvents.h"

#include "events/freekick/FreeKickChooseShotsPopup.h"
#include "events/freekick/FreeKickMatchFinishedPopup.h"
#include "events/saga/GetMoreLivesPopup.h"
#include "events/saga/SagaAnnouncementPopup.h"
#include "events/saga/SagaFinishedPopup.h"
#include "events/saga/SagaInMatchPopup.h"
#include "events/saga/SagaProgressPopup.h"
#include "store/payments/GoogleWalletPaymentProvider.h"
#include "store/payments/PaidPremiumCurrencyModelTX.h"

using Kavrin::Payments::PaidPremiumCurrencyModel;
using Kavrin::Payments::TokenOffer;

DESCRIBE(GalleryEvents) { type.Base<BehaviourProxy>() PRIVATE_FIELDS(GalleryEvents, what, hasPrices); }

// As the store would answer.
static void FillPrices() {
    const auto provider = PaidPremiumCurrencyModel::NativePaymentProvider();
    if (!provider)
        return;
    for (const auto& [product, price] : {std::pair("saga_lives_3", "0.99"), std::pair("saga_lives_10", "2.99"),
                                         std::pair("freekick_shots_3", "0.99"), std::pair("freekick_shots_10", "2.99")})
        provider->TokenOffers().push_back(MakePtr<TokenOffer>(
            TokenOffer{.ProductId = product, .Price = std::string("€") + price, .PriceValue = price, .PriceCurrency = "EUR"}));
}

void GalleryEvents::HandleStart() {
    if (hasPrices)
        FillPrices();
    if (what == "saga_soon")
        SagaAnnouncementPopup::ShowTest();
    else if (what == "saga_map")
        SagaProgressPopup::ShowTest();
    else if (what == "saga_lives")
        GetMoreLivesPopup::ShowTest();
    else if (what == "saga_won")
        SagaFinishedPopup::ShowTest(true);
    else if (what == "saga_over")
        SagaFinishedPopup::ShowTest(false);
    else if (what == "saga_passed")
        SagaInMatchPopup::TestShow(true, false, 1323);
    else if (what == "saga_missed")
        SagaInMatchPopup::TestShow(false, false, 1323);
    else if (what == "saga_last")
        SagaInMatchPopup::TestShow(true, true, 1323);
    else if (what == "cup_shots")
        FreeKickChooseShotsPopup::ShowTest();
    else if (what == "cup_won")
        FreeKickMatchFinishedPopup::FreeKickMatchFinishedPopupShowTest();
    else if (what == "cup_none")
        FreeKickMatchFinishedPopup::FreeKickMatchFinishedPopupShowTestWithNoRewards();
}
