#include "server/subjects/Offers.h"

#include "records/MessageEvents.h"
#include "records/store/PromotionInfo.h"
#include "server/game/GameServer.h"
#include "server/subjects/Account.h"
#include "server/subjects/Balls.h"
#include "server/subjects/Packs.h"
#include "server/subjects/Squad.h"
#include "server/subjects/Wallet.h"

namespace {

struct BegunOffer {
    int offerId = 0;
    std::int64_t start = 0;
    int dealsBought = 0;

    REFLECT(BegunOffer, offerId, start, dealsBought);
};

struct OffersState {
    std::vector<BegunOffer> offers;

    REFLECT(OffersState, offers);
};

// As the world's data has it: times count from its start.
PromotionInfo DataOf(GameServer& server, int offerId) {
    for (const Json& offer : server.World("promotions")["Offers"].Items())
        if (offer["OfferId"].Integer() == offerId)
            return offer.As<PromotionInfo>();
    throw Refusal("there is no such offer");
}

std::vector<BegunOffer>& OffersOf(ServedPlayer& player) {
    std::vector<BegunOffer>& begun = player.State<OffersState>().offers;
    const Json& world = player.Server().World("promotions");
    std::erase_if(begun, [&](const BegunOffer& one) { // that the world no longer has
        return std::ranges::none_of(world["Offers"].Items(), [&](const Json& offer) { return offer["OfferId"].Integer() == one.offerId; });
    });
    for (BegunOffer& one : begun)
        one.start = std::min(one.start, player.Server().Now()); // the clock may have run ahead
    for (std::size_t i = 0; i < world["Offers"].Items().size(); ++i) {
        const int id = int(world["Offers"][i]["OfferId"].Integer());
        if (world["fromArena"][i].Integer() <= AccountOf(player).bestArena &&
            std::none_of(begun.begin(), begun.end(), [&](const BegunOffer& one) { return one.offerId == id; }))
            begun.push_back({id, player.Server().Now()});
    }
    return begun;
}

// As it stands for the player now.
PromotionInfo StateOf(ServedPlayer& player, const BegunOffer& begun) {
    PromotionInfo offer = DataOf(player.Server(), begun.offerId);
    offer.StartTime += begun.start;
    offer.EndTime += begun.start;
    offer.IsBought = begun.dealsBought > int(offer.NextDealIds.size());
    for (int i = 0; i < begun.dealsBought && !offer.NextDealIds.empty(); ++i) {
        offer.DealId = offer.NextDealIds.front();
        offer.NextDealIds.erase(offer.NextDealIds.begin());
    }
    for (PaymentItem& item : offer.ClientConfig.paymentItem.items)
        if (item.pack)
            item.pack->level = RewardLevel(player, item.pack->level);
    const Json& words = player.Server().World("promotions")["words"][AccountOf(player).locale];
    Localizations& texts = offer.Localizations;
    for (std::string* text : {&texts.title, &texts.notificationTitle, &texts.discountDescription, &texts.description, &texts.buyDescription})
        if (words[*text].IsText())
            *text = words[*text].Text();
    OfferImages& images = offer.ClientConfig.images;
    for (std::string* image : {&images.backgroundUrl, &images.notificationBackgroundUrl, &images.badgeUrl, &images.ribbonUrl})
        if (!image->empty())
            *image = player.Server().GetOptions().contentAddress + *image;
    return offer;
}

Json Step(const char* member, Json value) {
    Json step = Json::Object().Set("currencies", nullptr).Set("pack", nullptr).Set("squad", nullptr).Set("balls", nullptr);
    step.Set(member, std::move(value));
    return step;
}

// Coins and gems together, then each pack. Balls and cards lie in the first one; without any they have one of their own, so
// that they are seen.
Json Deliver(ServedPlayer& player, const std::vector<PaymentItem>& items) {
    Json steps = Json::List();
    Currencies money;
    for (const PaymentItem& item : items)
        if (item.currencies) {
            money.coins += item.currencies->coins;
            money.gems += item.currencies->gems;
        }
    if (money.coins > 0 || money.gems > 0) {
        Wallet(player).Add(money);
        steps.Add(Step("currencies", Wallet(player).Document()));
    }
    bool isAllSeen = true;
    for (const PaymentItem& item : items) {
        if (item.ball)
            GiveBalls(player, item.ball->TypeId(), item.ball->amount);
        if (item.player)
            GiveCopies(player, item.player->id, item.player->amount);
        isAllSeen &= !item.ball && !item.player;
    }
    for (const PaymentItem& item : items)
        if (item.pack) {
            steps.Add(Step("pack", OpenBoughtPack(player, item.pack->typeId, item.pack->level)));
            isAllSeen = true;
        }
    if (!isAllSeen)
        steps.Add(Step("pack", Json::Object()
                                   .Set("typeId", int(PackType::Gold))
                                   .Set("squad", SquadDocument(player))
                                   .Set("currencies", Wallet(player).Document())
                                   .Set("ballsInventory", ToJson(BallsOf(player)))));
    return steps;
}

} // namespace

void TellOffers(ServedPlayer& player) {
    Json offers = Json::List();
    for (const BegunOffer& begun : OffersOf(player))
        if (const PromotionInfo offer = StateOf(player, begun); offer.EndTime > player.Server().Now())
            offers.Add(ToJson(offer));
    if (!offers.Items().empty())
        player.Push(MessageEvents::PromotionOffersBroadcast,
                    Json::Object().Set("promotionOffers", Json::Object().Set("Offers", std::move(offers)).Write()));
}

bool GiveBoughtOffer(ServedPlayer& player, const std::string& productId, const std::string& dealId) {
    for (BegunOffer& begun : OffersOf(player)) {
        const PromotionInfo offer = StateOf(player, begun);
        if (offer.ClientConfig.paymentItem.productId != productId || std::to_string(offer.DealId) != dealId || offer.IsBought ||
            offer.EndTime <= player.Server().Now())
            continue;
        ++begun.dealsBought;
        player.Push(MessageEvents::PaymentCompleted,
                    Json::Object().Set("temporaryStates", Deliver(player, offer.ClientConfig.paymentItem.items)));
        TellOffers(player);
        return true;
    }
    return false;
}
