/*
 * Declares a drop target and the two events it sends on its own component. DragHoverTargetChanged
 * comes when an accepted object enters or leaves, DroppedOn when one is let go here. Subclasses
 * narrow what is accepted by overriding CanDropDraggableObject.
 */
#pragma once

#include "ui/dragging/DraggableAddon.h"

// Makes its component one that things can be dropped onto, also onto what lies in it.
class DropTargetAddon : public Addon<NComponent> {
public:
    using EventArgs = DraggableAddon::EventArgs;

    struct DroppedOnEventArgs : EventArgs {
        DroppedOnEventArgs(Ref<IEventDispatcher> target, Ref<NComponent> source, Ref<NComponent> dropTarget,
                           Ref<NComponent> dragged)
            : EventArgs(std::move(target)), SourceComponent(std::move(source)), DropTarget(std::move(dropTarget)),
              DraggedComponent(std::move(dragged)) {}

        // Where the drag began, as opposed to the copy that followed the finger.
        Ref<NComponent> SourceComponent;
        Ref<NComponent> DropTarget;
        Ref<NComponent> DraggedComponent; // gone at the end of the frame
    };
    struct DragHoverTargetChangedEventArgs : EventArgs {
        DragHoverTargetChangedEventArgs(Ref<IEventDispatcher> target, Ref<NComponent> hovered, Ref<NComponent> dragged,
                                        Ref<NComponent> source)
            : EventArgs(std::move(target)), HoveredDropTarget(std::move(hovered)), DraggedNComponent(std::move(dragged)),
              SourceNComponent(std::move(source)) {}

        Ref<NComponent> HoveredDropTarget; // none: the finger has left it
        Ref<NComponent> DraggedNComponent;
        Ref<NComponent> SourceNComponent;
    };
    inline static const EventType DroppedOn =
        DraggableAddon::EventManager::CreateEventType("Draggable object dropped on DropTarget.");
    inline static const EventType DragHoverTargetChanged =
        DraggableAddon::EventManager::CreateEventType("Drag hover target changed.");

    // Asked with the source component for a drop, but with the dragged copy, which can be null,
    // for entering and leaving. An override has to handle both.
    virtual bool CanDropDraggableObject([[maybe_unused]] const Ref<NComponent>& component) const { return true; }

protected:
    void HandleStart() override;

private:
    void OnDropped(EventArgs& args);
    void OnEntered(EventArgs& args);
    void OnExited(EventArgs& args);
    void TellHovered(const Ref<NComponent>& hovered, const EventArgs& args);

    // Either this add-on's own component, while something accepted is over it, or null.
    Ref<NComponent> lastHovered;

    REFLECTED(DropTargetAddon);
};
