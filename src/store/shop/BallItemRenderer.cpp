#include "store/shop/BallItemRenderer.h"

#include "core/text/NumbersUtil.h"
#include "online/models/ResourcesModel.h"
#include "settings/game/VisualSettings.h"
#include "settings/localization/NLocalization.h"
#include "squad/balls/BallInfoExtensions.h"
#include "ui/controls/ButtonZu.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/images/UITexture.h"

DESCRIBE(BallItemRenderer) {
    type.Base<NRenderer>()
        PRIVATE_FIELDS(BallItemRenderer, ballImage, titleLabel, buttonLabel, button, badge, ballGround);
}

using RendererData = BallItemRenderer::RendererData;

Ptr<RendererData> RendererData::CreateShopRendererData(const Ptr<::BallInfo>& ball) {
    const auto data = MakePtr<RendererData>();
    data->Type = Type::Shop;
    data->BallInfo = ball;
    return data;
}
Ptr<RendererData> RendererData::CreateBallInfoPopupRendererData(::BallType type, const BallShopItem& item) {
    const auto data = MakePtr<RendererData>();
    data->Type = Type::BallInfoPopup;
    data->BallType = type;
    data->ShopItem = item;
    return data;
}
Ptr<RendererData> RendererData::CreateBallVideoItemRendererData(const BallRewardItem& item) {
    const auto data = MakePtr<RendererData>();
    data->Type = Type::VideoItem;
    data->VideoItem = item;
    return data;
}
Ptr<RendererData> RendererData::CreateMatchBallRendererData(::BallType type, const BallShopItem& item) {
    const Ptr<RendererData> data = CreateBallInfoPopupRendererData(type, item);
    data->Type = Type::Match;
    return data;
}

Ptr<RendererData> BallItemRenderer::Offer() const {
    return Data().IsNone() || &Data().GetType() != &TypeOf<Ptr<RendererData>>() ? nullptr : Data().As<Ptr<RendererData>>();
}

static std::string PriceOf(const BallShopItem& item) {
    return Kavrin::Util::BaseLib::NumbersUtil::NumberToStringWithSeparators(item.PriceAmount(), ',') +
           (item.PriceCurrency() == CurrencyType::Gems ? " {g}" : " {c}");
}

void BallItemRenderer::DataChanged() {
    NRenderer::DataChanged();
    const Ptr<RendererData> offer = Offer();
    if (!offer)
        return;
    switch (offer->Type) {
    case Type::BallInfoPopup:
        Show(offer->BallType, std::to_string(offer->ShopItem.amount), PriceOf(offer->ShopItem) + " ", "yellow_button_mid");
        break;
    case Type::VideoItem:
        Show(offer->VideoItem.TypeId(), std::to_string(offer->VideoItem.amount),
             NLocalization::Get("new_ui_ball_info_popup_ball_item_free"), "purple_button_mid");
        break;
    case Type::Match: {
        Show(offer->BallType, std::to_string(offer->ShopItem.amount), PriceOf(offer->ShopItem), "yellow_button_mid");
        const bool isAffordable =
            ResourcesModel::Instance().HasEnough(offer->ShopItem.PriceCurrency(), offer->ShopItem.PriceAmount());
        button->NComponent::SetEnabled(isAffordable);
        SetClickable(isAffordable);
        break;
    }
    default:
        if (offer->BallInfo)
            Show(offer->BallInfo->typeId, BallInfoExtensions::GetName(*offer->BallInfo), NLocalization::Get("shop_balls_buy"),
                 "yellow_button_mid");
    }
    badge->SetVisible(offer->Type == Type::VideoItem);
}

void BallItemRenderer::Show(::BallType ball, const std::string& title, const std::string& words, const char* face) {
    ballImage->GetTexture()->SetMainTexture(VisualSettings::GetBallTexture(ball));
    if (ballGround)
        ballGround->GetTexture()->SetMainTexture(VisualSettings::GetBallBackgroundTexture(ball));
    titleLabel->SetLocalizationMethod([title] { return title; });
    buttonLabel->SetStyle(ButtonZu::StyleOfWordsOn(face));
    buttonLabel->SetText(words);
    if (button->Background() && button->Background()->Sprite())
        button->Background()->Sprite()->SetSpriteName(face);
}
