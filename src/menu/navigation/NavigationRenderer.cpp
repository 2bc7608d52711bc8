#include "menu/navigation/NavigationRenderer.h"

#include "menu/navigation/NotificationRenderer.h"
#include "settings/game/VisualSettings.h"
#include "ui/components/GuiUtil.h"
#include "ui/controls/NLabel.h"
#include "ui/render/images/UISprite.h"

using Kavrin::Torvane::Navigation;

DESCRIBE(NavigationRenderer) {
    type.Base<NRendererOf<Ptr<Navigation::Data>>>()
        PRIVATE_FIELDS(NavigationRenderer, topBackground, icon, backgroundSprite, notificationHolder, rest, open,
                       openIcon, captions);
}

static constexpr std::array CaptionKeys = {"caption_tab_squad", "caption_tab_balls", "caption_tab_home", "caption_tab_ranks",
                                           "caption_tab_shop"};

void NavigationRenderer::DataChanged(const Ptr<Navigation::Data>* item) {
    if (!item)
        return;
    const Navigation::Data& tab = **item;
    const VisualSettings& colors = *VisualSettings::I();
    const bool isOpen = IsSelected();
    for (const Ref<UISprite>& one : {icon, openIcon}) {
        one->SetSpriteName(IconNameNormal + std::to_string(int(tab.Type)));
        one->SetColor(isOpen ? colors.NavigationRendererIconSelected : colors.NavigationRendererIconNormal);
    }
    backgroundSprite->SetColor(isOpen ? colors.NavigationRendererBackgroundSelected : colors.NavigationRendererBackgroundNormal);
    topBackground->SetColor(isOpen ? colors.NavigationRendererTopSelected : colors.NavigationRendererTopNormal);
    topBackground->GetComponent<NComponent>()->SetAlpha(isOpen ? 1 : 0.5f);
    topBackground->GetComponent<NComponent>()->SetVisible(tab.Type != BaseScreen::Type::Squad); // a line between two tabs
    for (const Ref<NLabel>& caption : captions)
        caption->SetKeyTemplate(CaptionKeys.at(std::size_t(tab.Type)));
    rest->SetVisible(!isOpen);
    open->SetVisible(isOpen);
    ShowBadge(tab.NotificationData);
}

void NavigationRenderer::ShowBadge(const Ptr<NotificationData>& news) {
    if (!notification)
        notification = GuiUtil::InstantiateNComponent(
                           notificationHolder, std::string_view("UITemplates/Torvane/Notifications/Notification"))
                           .As<NotificationRenderer>();
    notification->SetData(news);
    if (watchedNews == news)
        return;
    watchedNews = news;
    if (news)
        SafeSubscribe(news.Get(), NotificationData::NotificationsChanged,
                      Bind<&NavigationRenderer::OnNotificationChanged>(this));
}

void NavigationRenderer::Select() {
    NRendererOf::Select();
    if (const Ptr<Navigation::Data>* const tab = Item()) {
        (*tab)->ShouldHaveHighlight = false;
        if ((*tab)->NotificationData)
            (*tab)->NotificationData->MarkNotificationsAsSeen();
    }
    notificationHolder->SetVisibleAndIncludeInLayout(false);
    Refresh();
}

void NavigationRenderer::Deselect() {
    NRendererOf::Deselect();
    notificationHolder->SetVisibleAndIncludeInLayout(true);
    notificationHolder->Parent()->ForceResize();
    Refresh();
}
