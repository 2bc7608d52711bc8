#pragma once

#include "home/widgets/WidgetData.h"
#include "platform/scene/Routine.h"
#include "ui/components/NGroup.h"

class NExternalImage;
class UILabel;
struct NLayoutSize;

// A card that slides in from the screen's edge and tells what is going on: an event, an offer. What it shows in turn a
// WidgetController knows.
class HomeScreenNotification final : public NGroup {
public:
    // The time of what is shown is over. Each second anew, until that is hidden or something else is shown.
    inline static const EventType TimerExpired = Kavrin::Util::EventManagement::EventManager::CreateEventType();
    inline static const EventType WidgetClicked = Kavrin::Util::EventManagement::EventManager::CreateEventType();
    struct WidgetClickedEventArgs;

    // Slides in when it isn't there yet.
    void Show(const WidgetData& data);
    // Slides out. The callback comes at the end, and never when it was hidden or on its way out.
    void Hide(Action onHidden = nullptr);
    bool IsShown() const;
    bool IsHidden() const;

protected:
    void OnStart() override;

private:
    Routine Slide(bool isComing, Action onEnd);
    NLayoutSize& SideOffset() const;
    bool ShowTimeLeft();
    void UpdateTime();
    void OnClick();

    Ref<UILabel> lblTimeLeft;
    Ref<UILabel> lblTitle;
    Ref<NComponent> timerContainer;
    Ref<NExternalImage> promotionExternalImage;
    Ref<NComponent> promotionImage;
    bool isLeft = false;
    RoutineHandle hideAnimation;
    RoutineHandle showAnimation;
    bool isLeaving = false;
    bool isCounting = false;
    Ptr<WidgetData> data;

    REFLECTED(HomeScreenNotification);
};

struct HomeScreenNotification::WidgetClickedEventArgs : EventArgs {
    WidgetClickedEventArgs(Ref<IEventDispatcher> target, const WidgetData& data) : EventArgs(std::move(target)), Data(data) {}

    const WidgetData Data;
};
