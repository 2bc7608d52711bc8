#pragma once

#include "menu/navigation/NotificationData.h"
#include "ui/components/NRendererOf.h"

class UILabel;
class UISprite;

// The badge of a tab.
class NotificationRenderer final : public NRendererOf<Ptr<NotificationData>> {
protected:
    void DataChanged(const Ptr<NotificationData>* item) override;

private:
    void Show(bool isShown, const std::string& text);
    void SetGround(const std::string& sprite, const Color& color, float offset);

    Ref<UISprite> iconBackground;
    Ref<UILabel> lblCount;
    Ref<NComponent> rim;
    Ref<NComponent> freeWord;

    REFLECTED(NotificationRenderer);
};
