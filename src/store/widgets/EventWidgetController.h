#pragma once

#include "store/widgets/WidgetController.h"

struct EventInfo;

// The home screen's left card: the event that runs.
class EventWidgetController final : public WidgetController {
public:
    // None: no event.
    void UpdateEventInfo(const Ptr<::EventInfo>& event);
    const Ptr<::EventInfo>& EventInfo() const { return eventInfo; }

protected:
    void OnStart() override;
    void OnWidgetClicked(const WidgetData& item) override;

private:
    static WidgetData CreateWidgetDataFromEventInfo(const ::EventInfo& event);
    void OnEventInfoClicked();
    void OnTimerExpired();

    Ptr<::EventInfo> eventInfo;

    REFLECTED(EventWidgetController);
};
