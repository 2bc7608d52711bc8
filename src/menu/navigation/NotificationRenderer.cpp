#include "menu/navigation/NotificationRenderer.h"

#include "settings/game/VisualSettings.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/text/UILabel.h"

DESCRIBE(NotificationRenderer) {
    type.Base<NRendererOf<Ptr<NotificationData>>>()
        PRIVATE_FIELDS(NotificationRenderer, iconBackground, lblCount, rim, freeWord);
}

void NotificationRenderer::DataChanged(const Ptr<NotificationData>* item) {
    if (!item || !*item)
        return Show(false, "");
    const NotificationData& news = **item;
    const bool isFree = news.Type() == NotificationType::FreeBadge;
    rim->SetVisible(!isFree);
    freeWord->SetVisible(isFree);
    NComponent::Resize(Dimension(isFree ? 74 : 36, 0), Dimension(isFree ? 24 : 36, 0));
    switch (news.Type()) {
    case NotificationType::None:
        return Show(false, "");
    case NotificationType::Normal:
        Show(news.UnseenAmount() > 0, std::to_string(news.UnseenAmount()));
        break;
    case NotificationType::Exclamation:
        Show(true, "!");
        break;
    case NotificationType::FreeBadge:
        Show(true, "");
        return SetGround("free_badge", Color::White, -7); // stands out beyond the box
    }
    SetGround("circle", VisualSettings::I()->NotificationColor, 0);
}

void NotificationRenderer::Show(bool isShown, const std::string& text) {
    lblCount->SetText(text);
    SetVisibleEnabledAndIncludeInLayout(isShown);
}

void NotificationRenderer::SetGround(const std::string& sprite, const Color& color, float offset) {
    iconBackground->SetSpriteName(sprite);
    iconBackground->SetColor(color);
    const Ref<NLayoutSettings> settings = iconBackground->GetComponent<NComponent>()->LayoutSettings();
    for (NLayoutSize* const edge : {&settings->TopOffset, &settings->BottomOffset, &settings->LeftOffset, &settings->RightOffset})
        edge->SetAbsoluteDimension({offset, 0});
    Resize();
    if (const Ref<NGroup> holder = Parent())
        holder->ForceResize(); // the word grows away from the next tab
}
