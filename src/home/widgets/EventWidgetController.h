#pragma once

#include "home/widgets/WidgetController.h"

struct CashbackEvent;
struct EventInfo;

// The home screen's left card: the event that runs, and the cashback.
class EventWidgetController final : public WidgetController {
public:
    // None: no event.
    void UpdateEventInfo(const Ptr<::EventInfo>& event);
    const Ptr<::EventInfo>& EventInfo() const { return eventInfo; }
    // None takes it away. One that is there stays as it is.
    void UpdateCashBack(const Ptr<CashbackEvent>& event);

protected:
    void OnStart() override;
    void OnWidgetClicked(const WidgetData& item) override;

private:
    static const std::string CashBackId;
    static WidgetData CreateWidgetDataFromEventInfo(const ::EventInfo& event);
    static WidgetData CreateWidgetDataFromCashBack(const CashbackEvent& event);
    void Localize();
    void OnEventInfoClicked();
    void OnTimerExpired();

    Ptr<::EventInfo> eventInfo;

    REFLECTED(EventWidgetController);
};
