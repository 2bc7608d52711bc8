#pragma once

#include "engine/components/BehaviourProxy.h"
#include "home/notifications/HomeScreenNotification.h"

// Shows several items in turn on one card of the home screen.
class WidgetController : public Kavrin::Util::EngineLib::BehaviourProxyEventDispatcher {
public:
    const Ref<HomeScreenNotification>& Notification() const { return notification; }
    const Ptr<WidgetData>& CurrentlyDisplayedData() const { return currentlyDisplayedData; }

    // To be called after each change of Data. What is shown stays until its turn ends, unless it has left the list.
    void UpdateNotification();
    void ShowNextNotification();

    std::vector<WidgetData> Data;

protected:
    using EventArgs = Kavrin::Util::EventManagement::EventManager::EventArgs;

    virtual void OnWidgetClicked(const WidgetData& item) = 0;
    virtual void OnNotificationShown() {}
    virtual void OnStart();

    void HandleStart() final;
    bool Holds(const std::string& id) const;
    // What is shown is shown anew.
    void Forget() { currentlyDisplayedData = nullptr; }

private:
    const WidgetData* GetNextOffer() const;
    void OnDisplayNextNotification();
    void ScheduleNext();

    Ref<HomeScreenNotification> notification;
    Ptr<WidgetData> currentlyDisplayedData;
    Ptr<Kavrin::Util::EngineLib::NTimer::ITimerInfo> hidingTimer;

    REFLECTED(WidgetController);
};
