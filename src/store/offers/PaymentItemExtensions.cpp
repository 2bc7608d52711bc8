#include "store/offers/PaymentItemExtensions.h"

#include "content/pictures/TextureProviderTX.h"
#include "core/logger/NLog.h"
#include "core/text/NumbersUtil.h"
#include "core/text/StringExtensions.h"
#include "records/store/DailyLoginRewards.h"
#include "records/store/VideoRecords.h"
#include "settings/game/VisualSettings.h"
#include "settings/localization/NLocalization.h"
#include "squad/balls/BallInfoExtensions.h"
#include "squad/cards/SquadModel.h"
#include "squad/packs/PackUtil.h"
#include "ui/render/images/UITexture.h"

PaymentItemType PaymentItemExtensions::GetPaymentItemType(const PaymentItem& item) {
    return item.pack                                       ? PaymentItemType::Pack
           : item.ball                                     ? PaymentItemType::Ball
           : item.player                                   ? PaymentItemType::Player
           : item.currencies && item.currencies->coins > 0 ? PaymentItemType::Coins
           : item.currencies && item.currencies->gems > 0  ? PaymentItemType::Gems
                                                           : PaymentItemType::Invalid;
}

std::string PaymentItemExtensions::GetTitleKey(const PaymentItem& item) {
    switch (GetPaymentItemType(item)) {
    case PaymentItemType::Coins: return "coins_currency";
    case PaymentItemType::Gems: return "gems_currency";
    case PaymentItemType::Pack: return PackUtil::GetUppercaseLocalizationKey(item.pack->typeId);
    case PaymentItemType::Ball: return BallInfoExtensions::GetLocalizationKey(item.ball->TypeId());
    default: return {};
    }
}

std::int64_t PaymentItemExtensions::GetAmount(const PaymentItem& item) {
    switch (GetPaymentItemType(item)) {
    case PaymentItemType::Coins: return item.currencies->coins;
    case PaymentItemType::Gems: return item.currencies->gems;
    case PaymentItemType::Ball: return item.ball->amount;
    case PaymentItemType::Player: return item.player->amount;
    default: return 0;
    }
}

std::string PaymentItemExtensions::GetDescription(const PaymentItem& item) {
    using namespace Kavrin::Util::BaseLib;
    if (item.pack)
        return NLocalization::Get("packs_match_arena_" + std::to_string(item.pack->level));
    return NLocalization::Get("promotion_item_amount", {NumbersUtil::NumberToStringWithSeparators(GetAmount(item), ',')});
}

void PaymentItemExtensions::SetPaymentImage(const PaymentItem& item, UITexture& image) {
    switch (GetPaymentItemType(item)) {
    case PaymentItemType::Coins: return image.SetMainTexture(TextureProviderTX::GetCoinsPackageImageUrl("coins_5"));
    case PaymentItemType::Gems: return image.SetMainTexture(TextureProviderTX::GetGemPackageImageUrl(5));
    case PaymentItemType::Pack: return image.SetMainTexture(VisualSettings::LoadBigPackTexture(int(item.pack->typeId)));
    case PaymentItemType::Ball: return image.SetMainTexture(VisualSettings::GetBallTexture(item.ball->TypeId()));
    default: return;
    }
}

std::vector<PaymentItemExtensions::RendererData> PaymentItemExtensions::ConvertToRendererData(const std::vector<PaymentItem>& items) {
    std::vector<RendererData> data;
    for (const PaymentItem& item : items) {
        data.push_back(MakePtr<PaymentItemRendererData>(item));
        if (GetPaymentItemType(item) == PaymentItemType::Player && SquadModel::Instance().HasPlayer(item.player->id))
            data.back()->Player = SquadModel::Instance().GetPlayer(item.player->id);
    }
    return data;
}

std::vector<PaymentItemExtensions::RendererData>
PaymentItemExtensions::ConvertToRendererData(const std::vector<VideoAdRewardDefinition>& rewards) {
    std::vector<PaymentItem> items;
    for (const VideoAdRewardDefinition& reward : rewards) {
        const std::optional<PaymentItem> item = GetPaymentItemFromVideoItem(reward);
        if (!item) {
            NLog::Logger().Error("You are trying to convert video ad reward which doesn't have any reward");
            return {};
        }
        items.push_back(*item);
    }
    return ConvertToRendererData(items);
}

std::optional<PaymentItem> PaymentItemExtensions::GetPaymentItemFromVideoItem(const VideoAdRewardDefinition& reward) {
    if (!reward.rewardInfo)
        return std::nullopt;
    return PaymentItem{reward.rewardInfo->currencies, reward.rewardInfo->pack, reward.rewardInfo->ball, reward.rewardInfo->player};
}

PaymentItemExtensions::RendererData PaymentItemExtensions::GetPaymentItemFromDailyLoginReward(const DailyLoginRewardWrapper& day) {
    return MakePtr<PaymentItemRendererData>(PaymentItem{day.CurrencyReward(), day.PackReward(), day.BallReward(), std::nullopt});
}
