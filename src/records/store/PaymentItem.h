#pragma once

#include "records/squad/PackRecords.h"

#include <optional>

// One thing that an offer, a video or a daily gift brings. As a rule one of them is there.

using PackPaymentItem = PackRewardItem;
using BallPaymentItem = BallRewardItem;
using PlayerPaymentItem = PlayerRewardItem; // his cards

struct PaymentItem {
    std::optional<Currencies> currencies;
    std::optional<PackPaymentItem> pack;
    std::optional<BallPaymentItem> ball;
    std::optional<PlayerPaymentItem> player;

    REFLECT(PaymentItem, currencies, pack, ball, player);
};
