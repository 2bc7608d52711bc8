#include "store/shop/ShopItemRenderers.h"

#include "content/pictures/TextureProviderTX.h"
#include "core/text/NumbersUtil.h"
#include "core/text/StringExtensions.h"
#include "platform/base/Text.h"
#include "settings/game/VisualSettings.h"
#include "settings/localization/NLocalization.h"
#include "squad/packs/PackUtil.h"
#include "ui/controls/NLabel.h"
#include "ui/input/MouseEvents.h"
#include "ui/render/images/UITexture.h"

DESCRIBE(GemItemRenderer) {
    type.Base<NRendererOf<Ptr<Kavrin::Payments::TokenOffer>>>()
        PRIVATE_FIELDS(GemItemRenderer, gemImage, percentageLabel, percentageGroup, oldAmountLabel, newAmountLabel,
                       packagePriceLabel);
}
DESCRIBE(CoinItemRenderer) {
    type.Base<NRendererOf<Ptr<CoinShopItem>>>()
        PRIVATE_FIELDS(CoinItemRenderer, coinsImage, percentageLabel, percentageGroup, amountLabel, packagePriceLabel,
                       oldAmountGroup, oldAmountLabel);
}
DESCRIBE(PackItemRenderer) {
    type.Base<NRendererOf<Ptr<PackShopItem>>>()
        PRIVATE_FIELDS(PackItemRenderer, content, buttonGroup, packImage, levelLabel, priceLabel, typeLabel);
}

static std::string Grouped(std::int64_t number) {
    return Kavrin::Util::BaseLib::NumbersUtil::NumberToStringWithSeparators(number, ',');
}

// The row is struck through as far as its words go.
static void ShowOldAmount(const Ref<NComponent>& label, std::int64_t amount) {
    label->Label()->SetText(Grouped(amount));
    label->Parent()->SetWidth(label->Label()->PrintedTextSize().x);
}

void GemItemRenderer::DataChanged(const Ptr<Kavrin::Payments::TokenOffer>* item) {
    if (!item || !*item)
        return;
    const Kavrin::Payments::TokenOffer& offer = **item;
    gemImage->GetTexture()->SetMainTexture(TextureProviderTX::GetGemPackageImageUrl(offer.PaymentWallImageUrl));
    percentageGroup->SetVisible(!IsWhiteSpace(offer.DescriptionKey));
    if (percentageGroup->Visible())
        percentageLabel->Label()->SetText(NLocalization::Get(offer.DescriptionKey));
    oldAmountLabel->Parent()->SetVisible(offer.OldPremiumCurrencyAmount() != 0);
    ShowOldAmount(oldAmountLabel, offer.OldPremiumCurrencyAmount());
    newAmountLabel->Label()->SetText(Grouped(offer.PremiumCurrencyAmount()));
    packagePriceLabel->Label()->SetText(offer.Price);
}

void CoinItemRenderer::DataChanged(const Ptr<CoinShopItem>* item) {
    if (!item || !*item)
        return;
    const CoinShopItem& offer = **item;
    coinsImage->GetTexture()->SetMainTexture(TextureProviderTX::GetCoinsPackageImageUrl(offer.productId));
    const bool hasDiscount = offer.discountPercentage >= 1;
    percentageGroup->SetVisibleAndIncludeInLayout(hasDiscount);
    oldAmountGroup->SetVisible(hasDiscount);
    if (hasDiscount) {
        percentageLabel->Label()->SetText(NLocalization::Get("shop_discount", {std::to_string(offer.discountPercentage)}));
        ShowOldAmount(oldAmountLabel, offer.oldCoinAmount);
    }
    amountLabel->Label()->SetText(Grouped(offer.coinAmount));
    packagePriceLabel->Label()->SetText(std::to_string(offer.priceInGems) + " {g}");
}

void PackItemRenderer::DataChanged(const Ptr<PackShopItem>* item) {
    if (!item || !*item)
        return;
    const PackInfo& pack = (*item)->packInfo;
    packImage->GetTexture()->SetMainTexture(VisualSettings::LoadBigPackTexture(int(pack.typeId)));
    typeLabel->SetKeyTemplate(PackUtil::GetLocalizationKey(pack.typeId));
    levelLabel->SetKeyTemplate("packs_match_arena_" + std::to_string(pack.level));
    priceLabel->Label()->SetText(Grouped((*item)->priceInGems) + " {g}");
    SafeSubscribe(content, MouseEvents::OnClick, Bind<&PackItemRenderer::OnContentClicked>(this));
    SafeSubscribe(buttonGroup, MouseEvents::OnClick, Bind<&PackItemRenderer::OnPriceClicked>(this));
}
