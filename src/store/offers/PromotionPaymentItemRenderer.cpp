#include "store/offers/PromotionPaymentItemRenderer.h"

#include "content/pictures/TextureProviderTX.h"
#include "core/logger/NLog.h"
#include "engine/resources/NResources.h"
#include "online/channel/SocketIOSession.h"
#include "platform/base/Json.h"
#include "settings/game/VisualSettings.h"
#include "settings/localization/NLocalization.h"
#include "squad/balls/BallInfoExtensions.h"
#include "squad/cards/CardLook.h"
#include "squad/cards/Player.h"
#include "squad/packs/PackContentPopup.h"
#include "ui/input/MouseEvents.h"
#include "ui/lists/NBaseList.h"
#include "ui/popups/Toaster.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/images/UITexture.h"

DESCRIBE(PromotionPaymentItemRenderer) {
    using Self = PromotionPaymentItemRenderer;
    type.Base<NRenderer>()
        PRIVATE_FIELDS(Self, title, standardContent, description, image, infoIcon, playerContent, playerBackground,
                       playerQuality, playerPosition, playerName, playerImage, ballContent, ballName, ballImage);
}

Vector3 PromotionPaymentItemRenderer::ImagePosition() const { return image->MyComponent()->PivotPosition(0.5f, 0.5f); }

Vector3 PromotionPaymentItemRenderer::PlaceOf(std::int64_t Currencies::*currency, const NBaseList& items) {
    for (const Ref<NRenderer>& renderer : items.Renderers()) {
        const auto item = renderer.As<PromotionPaymentItemRenderer>();
        const auto* const data = item->Item();
        if (data && (*data)->PaymentItem.currencies && (*(*data)->PaymentItem.currencies).*currency > 0)
            return item->ImagePosition();
    }
    return {};
}

void PromotionPaymentItemRenderer::OnStart() {
    NRendererOf::OnStart();
    SafeSubscribe(infoIcon->MyComponent(), MouseEvents::OnClick,
                  Bind<&PromotionPaymentItemRenderer::OnRendererClick>(this));
}

void PromotionPaymentItemRenderer::DataChanged(const Ptr<PaymentItemRendererData>* data) {
    if (!data || !*data)
        return;
    const PaymentItem& item = (*data)->PaymentItem;
    const PaymentItemType type = PaymentItemExtensions::GetPaymentItemType(item);
    standardContent->SetVisibleEnabledAndIncludeInLayout(type != PaymentItemType::Ball && type != PaymentItemType::Player);
    ballContent->SetVisibleEnabledAndIncludeInLayout(type == PaymentItemType::Ball);
    playerContent->SetVisibleEnabledAndIncludeInLayout(type == PaymentItemType::Player);
    infoIcon->MyComponent()->SetVisibleAndEnabled(type == PaymentItemType::Pack);
    if (type == PaymentItemType::Ball)
        ShowBall(item.ball->TypeId());
    else if (type == PaymentItemType::Player)
        ShowPlayer((*data)->Player, item.player->id);
    else {
        title->SetKeyTemplate(PaymentItemExtensions::GetTitleKey(item));
        PaymentItemExtensions::SetPaymentImage(item, *image);
    }
    description->SetLocalizationMethod([item] { return PaymentItemExtensions::GetDescription(item); });
    standardContent->Parent()->ForceResize();
}

void PromotionPaymentItemRenderer::ShowBall(BallType ball) {
    ballName->SetText(BallInfoExtensions::GetName(ball));
    ballImage->GetTexture()->SetMainTexture(VisualSettings::GetBallTexture(ball));
}

void PromotionPaymentItemRenderer::ShowPlayer(const Ptr<Player>& player, int id) {
    playerName->SetText(player ? player->Name() : "");
    playerQuality->SetText(player ? std::to_string(player->GetPlayerOvr()) : "");
    playerPosition->SetText(player ? NLocalization::Get("player_zone_title_short_" + std::to_string(int(player->Zone()))) : "");
    const PlayerInfo::Rarity rarity = player ? player->Rarity() : PlayerInfo::Rarity::Pro;
    playerBackground->GetTexture()->SetMaterial(Kavrin::Util::EngineLib::NResources::Load<Material>(CardLook::Ground(rarity)));
    playerImage->SetVisible(bool(player));
    if (player)
        playerImage->GetTexture()->SetMainTexture(TextureProviderTX::GetPlayerImage(id));
}

void PromotionPaymentItemRenderer::OnRendererClick() {
    if (Item() && *Item() && (*Item())->PaymentItem.pack)
        Dispatch(PromotionPackClick, PromotionPackClickEventArgs(this, *(*Item())->PaymentItem.pack));
}

void PromotionPaymentItemRenderer::OnPromotionPackClick(EventArgs& args) {
    const PackPaymentItem& pack = dynamic_cast<const PromotionPackClickEventArgs&>(args).Pack;
    SocketIOSession::Instance().Ask(
        MessageEvents::GetPackInfo, WriteRecordJson(GetPackInfoRequest{int(pack.typeId), pack.level}),
        [](const Json& answer) {
            if (!answer.Contains("typeId")) // a refusal
                throw InvalidOperationException("The answer has no pack.");
            return answer.As<PackInfo>();
        },
        Bind([](const std::optional<PackInfo>& info) {
            if (info)
                PackContentPopup::Show(PackContentPopup::Type::Info, *info);
            else
                Toaster::ToastLocalized("linking_error_server_error");
        }));
}
