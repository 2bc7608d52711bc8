#pragma once

#include "menu/navigation/Navigation.h"
#include "ui/components/NRendererOf.h"

class NLabel;
class NotificationRenderer;
class UISprite;

// A tab. While its page is shown it stands out, and has no badge.
class NavigationRenderer final : public NRendererOf<Ptr<Kavrin::Torvane::Navigation::Data>> {
public:
    static constexpr const char* IconNameNormal = "navigation_button_normal_";

    void Select() override;
    void Deselect() override;

protected:
    void DataChanged(const Ptr<Kavrin::Torvane::Navigation::Data>* item) override;

private:
    void OnNotificationChanged() { Refresh(); }
    void ShowBadge(const Ptr<NotificationData>& news);

    Ref<UISprite> topBackground;
    Ref<UISprite> icon;
    Ref<UISprite> backgroundSprite;
    Ref<NGroup> notificationHolder;
    // The tab at rest, which has the icon above, and while it is open.
    Ref<NGroup> rest;
    Ref<NGroup> open;
    Ref<UISprite> openIcon;
    std::vector<Ref<NLabel>> captions;

    Ref<NotificationRenderer> notification;
    Ptr<NotificationData> watchedNews;

    REFLECTED(NavigationRenderer);
};
