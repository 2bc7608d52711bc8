/*
 * Turns the raw drag events that reach a component into DroppedOn and DragHoverTargetChanged,
 * provided CanDropDraggableObject agrees. lastHovered links enter and exit, so an exit is passed
 * on only after an accepted enter.
 */
#include "ui/dragging/DropTargetAddon.h"

DESCRIBE(DropTargetAddon) { type.Base<Addon<NComponent>>(); }

void DropTargetAddon::HandleStart() {
    Addon<NComponent>::HandleStart();
    const Ref<IEventDispatcher> target(MyComponent());
    SafeSubscribe(target, DraggableAddon::DragDropped, Bind<&DropTargetAddon::OnDropped>(this));
    SafeSubscribe(target, DraggableAddon::DragEnter, Bind<&DropTargetAddon::OnEntered>(this));
    SafeSubscribe(target, DraggableAddon::DragExit, Bind<&DropTargetAddon::OnExited>(this));
}

void DropTargetAddon::OnDropped(EventArgs& args) {
    const auto* dropped = dynamic_cast<const DraggableAddon::DragDroppedEventArgs*>(&args);
    if (!dropped)
        throw Exception("Incompatible event args.");
    // A refused drop is left unconsumed, so another listener may still take it.
    if (!CanDropDraggableObject(dropped->SourceComponent))
        return;
    args.Consume();
    const Ref<NComponent> target = MyComponent();
    DroppedOnEventArgs told(Ref<IEventDispatcher>(target), dropped->SourceComponent, target, dropped->DraggedComponent);
    target->Dispatch(DroppedOn, told);
}

void DropTargetAddon::OnEntered(EventArgs& args) {
    // Entering again without an exit in between is not told twice.
    if (lastHovered != MyComponent())
        TellHovered(MyComponent(), args);
}

void DropTargetAddon::OnExited(EventArgs& args) {
    if (lastHovered)
        TellHovered(nullptr, args);
}

void DropTargetAddon::TellHovered(const Ref<NComponent>& hovered, const EventArgs& args) {
    // Enter and exit arguments share this base; any other type makes the cast throw.
    const Ref<NComponent> source = dynamic_cast<const DraggableAddon::SourceEventArgs&>(args).SourceComponent;
    const Ref<DraggableAddon> addon = source ? source->GetComponent<DraggableAddon>() : nullptr;
    // Stays null when the source has no DraggableAddon, and the check below has to cope with that.
    const Ref<NComponent> dragged = addon ? addon->DraggedObject() : nullptr;
    if (!CanDropDraggableObject(dragged))
        return;
    // Set only after acceptance, so a refused enter leaves it empty and the exit that follows
    // stays silent.
    lastHovered = hovered;
    const Ref<NComponent> target = MyComponent();
    DragHoverTargetChangedEventArgs told(Ref<IEventDispatcher>(target), hovered, dragged, source);
    target->Dispatch(DragHoverTargetChanged, told);
}
