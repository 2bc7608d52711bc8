#pragma once

#include "records/login/UserRecords.h"
#include "ui/components/NGroup.h"

struct CashbackEvent;
struct EventInfo;
class EventWidgetController;
class HomePacks;
class NLabel;
class OfferWidgetController;
class PlayerAvatar;
class UISprite;

// What the player sees first between matches.
class HomeScreenMain final : public NGroup {
public:
    Ref<NGroup> BtnPlay; // the home screen hears its clicks
    Ref<HomePacks> Packs;
    Ref<OfferWidgetController> OfferHolder;

    void Initialize(const Kavrin::Torvane::UserInfoExtended& me);
    void SetupEventNotification(const std::optional<std::vector<Ptr<EventInfo>>>& activeEvents);
    void UpdateCashBack(const Ptr<CashbackEvent>& event);
    void Hide() { SetVisibleAndEnabled(false); }

private:
    Ref<EventWidgetController> EventHolder;
    Ref<PlayerAvatar> UserAvatar;
    Ref<NLabel> trophiesCount;
    Ref<UISprite> divisionSprite;
    Ref<NLabel> devisionDescription;

    REFLECTED(HomeScreenMain);
};
