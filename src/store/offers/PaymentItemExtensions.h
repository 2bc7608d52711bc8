#pragma once

#include "records/store/PaymentItem.h"

#include <string>
#include <vector>

class DailyLoginRewardWrapper;
class Player;
class UITexture;
struct VideoAdRewardDefinition;

enum class PaymentItemType {
    Coins = 0,
    Gems = 1,
    Pack = 2,
    Ball = 3,
    Player = 4,
    Invalid = 2147483647,
};

// What a PromotionPaymentItemRenderer shows.
struct PaymentItemRendererData {
    ::PaymentItem PaymentItem;
    Ptr<::Player> Player; // none when the squad doesn't know him

    REFLECT(PaymentItemRendererData, PaymentItem);
};

// The names, amounts and pictures of what is sold and given.
struct PaymentItemExtensions {
    using RendererData = Ptr<PaymentItemRendererData>;

    static PaymentItemType GetPaymentItemType(const PaymentItem& item);
    // Empty for footballers.
    static std::string GetTitleKey(const PaymentItem& item);
    static std::int64_t GetAmount(const PaymentItem& item);
    // Its amount; of a pack its arena.
    static std::string GetDescription(const PaymentItem& item);
    // Footballers have none here.
    static void SetPaymentImage(const PaymentItem& item, UITexture& image);

    static std::vector<RendererData> ConvertToRendererData(const std::vector<PaymentItem>& items);
    // Empty when one of them has no reward.
    static std::vector<RendererData> ConvertToRendererData(const std::vector<VideoAdRewardDefinition>& rewards);
    static std::optional<PaymentItem> GetPaymentItemFromVideoItem(const VideoAdRewardDefinition& reward);
    static RendererData GetPaymentItemFromDailyLoginReward(const DailyLoginRewardWrapper& day);
};
