#include "ui/input/EventConsumerAddon.h"

#include "ui/input/MouseEvents.h"

DESCRIBE(EventConsumerAddon) {
    type.Base<Addon<NComponent>>()
        PRIVATE_FIELDS(EventConsumerAddon, consumeClickEvents, consumeHoverEvents, consumeDragEvents,
                       consumeScrollEvents, consumePressEvents, consumePressHoverEvents);
}

void EventConsumerAddon::HandleStart() {
    Addon::HandleStart();
    Apply(consumeClickEvents, MouseEvents::OnClick);
    Apply(consumeHoverEvents, MouseEvents::OnHover);
    Apply(consumeDragEvents, MouseEvents::OnDrag);
    Apply(consumeScrollEvents, MouseEvents::OnScroll);
    Apply(consumePressEvents, MouseEvents::OnPress);
    Apply(consumePressHoverEvents, MouseEvents::OnPressHover);
}

void EventConsumerAddon::Apply(bool flag, EventType type) {
    if (flag)
        SafeSubscribe(MyComponent(), type, Bind<&EventConsumerAddon::ConsumeEventArgs>(this));
    else
        MyComponent()->Unsubscribe(type, Bind<&EventConsumerAddon::ConsumeEventArgs>(this));
}

void EventConsumerAddon::Change(bool& flag, bool value, EventType type) {
    if (std::exchange(flag, value) != value)
        Apply(value, type);
}

void EventConsumerAddon::SetConsumeClickEvents(bool value) { Change(consumeClickEvents, value, MouseEvents::OnClick); }
void EventConsumerAddon::SetConsumeHoverEvents(bool value) { Change(consumeHoverEvents, value, MouseEvents::OnHover); }
void EventConsumerAddon::SetConsumeDragEvents(bool value) { Change(consumeDragEvents, value, MouseEvents::OnDrag); }
void EventConsumerAddon::SetConsumeScrollEvents(bool value) {
    Change(consumeScrollEvents, value, MouseEvents::OnScroll);
}
void EventConsumerAddon::SetConsumePressEvents(bool value) { Change(consumePressEvents, value, MouseEvents::OnPress); }
void EventConsumerAddon::SetConsumePressHoverEvents(bool value) {
    Change(consumePressHoverEvents, value, MouseEvents::OnPressHover);
}

void EventConsumerAddon::ConsumeAll() {
    SetConsumeClickEvents(true);
    SetConsumeHoverEvents(true);
    SetConsumeDragEvents(true);
    SetConsumeScrollEvents(true);
    SetConsumePressEvents(true);
    SetConsumePressHoverEvents(true);
}
