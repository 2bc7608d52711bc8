#pragma once

#include "ui/components/Addon.h"
#include "ui/components/NComponent.h"

// The chosen events of its component don't go on to the groups above it.
class EventConsumerAddon final : public Addon<NComponent> {
public:
    bool ConsumeClickEvents() const { return consumeClickEvents; }
    void SetConsumeClickEvents(bool value);
    bool ConsumeHoverEvents() const { return consumeHoverEvents; }
    void SetConsumeHoverEvents(bool value);
    bool ConsumeDragEvents() const { return consumeDragEvents; }
    void SetConsumeDragEvents(bool value);
    bool ConsumeScrollEvents() const { return consumeScrollEvents; }
    void SetConsumeScrollEvents(bool value);
    bool ConsumePressEvents() const { return consumePressEvents; }
    void SetConsumePressEvents(bool value);
    bool ConsumePressHoverEvents() const { return consumePressHoverEvents; }
    void SetConsumePressHoverEvents(bool value);
    void ConsumeAll();

protected:
    void HandleStart() override;

private:
    void Change(bool& flag, bool value, EventType type);
    void Apply(bool flag, EventType type);
    void ConsumeEventArgs(Kavrin::Util::EventManagement::EventManager::EventArgs& args) { args.Consume(); }

    bool consumeClickEvents = false;
    bool consumeHoverEvents = false;
    bool consumeDragEvents = false;
    bool consumeScrollEvents = false;
    bool consumePressEvents = false;
    bool consumePressHoverEvents = false;

    REFLECTED(EventConsumerAddon);
};
