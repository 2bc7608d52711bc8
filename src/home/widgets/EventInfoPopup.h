#pragma once

#include "events/EventPopupData.h"
#include "ui/popups/Popup.h"

class NLabel;

// What a free-kick event is about, and the way into it.
class EventInfoPopup final : public Popup {
public:
    // The player wants to play it: on the popups' StaticEventDispatcher.
    inline static const EventType EventOpened = EventManager::CreateEventType("EventOpened");
    struct EventOpenedArgs;

    using FreeKickInfoPopupData = EventPopupData<EventInfoPopup>;

    // When its turn comes.
    static void Show(const Ptr<EventInfo>& event) { FreeKickInfoPopupData::Queue(event); }
    static void ShowImpl(const FreeKickInfoPopupData& data);
    static void ShowTest();

    const Ptr<EventInfo>& Event() const { return event; }
    void UpdateView();

protected:
    void OnStart() override;

private:
    void Initialize(const Ptr<EventInfo>& event);
    void UpdateTime();
    void OnPlayButtonClicked();

    Ref<NLabel> titleLabel;
    Ref<NLabel> descriptionLabel;
    Ref<NLabel> timerLabel;
    Ref<NGroup> playButton;
    Ref<NGroup> timerGroup;
    Ptr<EventInfo> event;

    REFLECTED(EventInfoPopup);
};

struct EventInfoPopup::EventOpenedArgs : EventManager::EventArgs {
    EventOpenedArgs(Ref<Kavrin::Util::EventManagement::IEventDispatcher> target, Ptr<::EventInfo> event)
        : EventArgs(std::move(target)), EventInfo(std::move(event)) {}

    const Ptr<::EventInfo> EventInfo;
};
