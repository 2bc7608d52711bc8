/*
 * Declares an addon that sits on one holder, refers to a second in otherPanel, and pairs event
 * types with handlers for moves, drags, presses, scrolling and animations. syncAxis names the axes
 * concerned, both by default.
 */
#pragma once

#include "ui/components/Addon.h"
#include "ui/scrolling/NDraggableContentHolder.h"

// Keeps two holders in step: whatever happens to one happens to the other.
class PanelsSyncAddon final : public Addon<NDraggableContentHolder> {
public:
    enum class SyncAxis { BothAxis = 0, HorizontalOnly = 1, VerticalOnly = 2 };

    // Returns a reference to the field itself, so it is valid while the addon lives and shows a
    // later change of the panel.
    const Ref<NDraggableContentHolder>& OtherPanel() const { return otherPanel; }

protected:
    void HandleStart() override;
    void HandleDestroy() override;

private:
    using EventArgs = Kavrin::Util::EventManagement::EventManager::EventArgs;
    using Handler = Callback<void(EventArgs&)>;

    void OnMoved(EventArgs& args);
    void OnDragFinished(EventArgs& args);
    void OnDrag(EventArgs& args);
    void OnPress(EventArgs& args);
    void OnScroll(EventArgs& args);
    void OnAnimationStarted(EventArgs& args);

    std::vector<std::pair<EventType, Handler>> Handlers();
    Ref<NDraggableContentHolder> GetPanelToSync(const EventArgs& args) const;
    Vector2 GetSyncOffset(const Vector2& movement) const;
    void SyncEvent(EventType type, EventArgs& args, const Handler& handler);

    Ref<NDraggableContentHolder> otherPanel;
    SyncAxis syncAxis = SyncAxis::BothAxis;

    // Repeats the names of the enum, so a new SyncAxis value has to be added here too.
    REFLECT_NESTED_ENUM(SyncAxis, BothAxis, HorizontalOnly, VerticalOnly);
    REFLECTED(PanelsSyncAddon);
};
