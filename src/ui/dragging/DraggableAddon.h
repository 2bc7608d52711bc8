#pragma once

#include "engine/tweens/NAnimation.h"
#include "platform/math/Bounds.h"
#include "ui/components/Addon.h"
#include "ui/components/NGroup.h"
#include "ui/input/MouseEvents.h"

class CameraEventManager;

// Makes its component one that can be picked up: held for a moment, a copy of it follows the finger above everything else,
// and is dropped onto what lies below it. Who takes it has a DropTargetAddon. A finger that moves on before only scrolls
// what lies around the component.
class DraggableAddon : public Addon<NComponent> {
public:
    using EventManager = Kavrin::Util::EventManagement::EventManager;
    using EventArgs = EventManager::EventArgs;
    using NAnimation = Kavrin::Util::EngineLib::NAnimation;

    // Where the copy may go: the screen, its parent's place, or what draggingBounds says in shares of the screen.
    enum class BoundsLimit { Screen = 0, Parent = 1, Custom = 2 };
    // What of the copy is under the finger.
    enum class DraggingPivot { TopLeft = 0, Center = 1, BottomCenter = 2, ClickPosition = 3 };

    struct SourceEventArgs : EventArgs {
        SourceEventArgs(Ref<IEventDispatcher> target, Ref<NComponent> source)
            : EventArgs(std::move(target)), SourceComponent(std::move(source)) {}

        Ref<NComponent> SourceComponent; // that of the add-on
    };
    struct DragStartedEventArgs : SourceEventArgs {
        DragStartedEventArgs(Ref<IEventDispatcher> target, Ref<NComponent> source, Ref<NComponent> dragged)
            : SourceEventArgs(std::move(target), std::move(source)), DraggedComponent(std::move(dragged)) {}

        Ref<NComponent> DraggedComponent; // the copy
    };
    struct DragEndedEventArgs : SourceEventArgs {
        using SourceEventArgs::SourceEventArgs;
    };
    struct DragEnterEventArgs : SourceEventArgs {
        using SourceEventArgs::SourceEventArgs;
    };
    struct DragHoverEventArgs : SourceEventArgs {
        using SourceEventArgs::SourceEventArgs;
    };
    struct DragExitEventArgs : SourceEventArgs {
        using SourceEventArgs::SourceEventArgs;
    };
    struct DragDroppedEventArgs : DragStartedEventArgs {
        DragDroppedEventArgs(Ref<IEventDispatcher> target, Ref<NComponent> source, Ref<NComponent> dragged,
                             const Vector2& position)
            : DragStartedEventArgs(std::move(target), std::move(source), std::move(dragged)), DragEndedPosition(position) {}

        Vector2 DragEndedPosition; // in pixels from the upper left corner of the screen
    };

    // On the component itself.
    inline static const EventType DragStarted = EventManager::CreateEventType("Draggable object started drag");
    inline static const EventType DragEnded = EventManager::CreateEventType("Draggable object finished drag");
    // On what is under the finger.
    inline static const EventType DragEnter = EventManager::CreateEventType("DragEnter");
    inline static const EventType DragHover = EventManager::CreateEventType("Draggable object hover event.");
    inline static const EventType DragExit = EventManager::CreateEventType("DragExit");
    inline static const EventType DragDropped = EventManager::CreateEventType("Draggable object has been dropped.");

    bool DraggingEnabled() const { return draggingEnabled; }
    void SetDraggingEnabled(bool value) { draggingEnabled = value; }
    const Bounds& DraggingBounds() const { return draggingBounds; }
    void SetDraggingBounds(const Bounds& value) { draggingBounds = value; }
    BoundsLimit BoundsType() const { return boundsType; }
    void SetBoundsType(BoundsLimit value);
    virtual DraggingPivot PivotForDragging() { return pivotForDragging; }
    virtual void SetPivotForDragging(DraggingPivot value) { pivotForDragging = value; }
    // The copy trails the finger a little, and flies back when it is let go.
    bool UseAnimations() const { return useAnimations; }
    void SetUseAnimations(bool value) { useAnimations = value; }
    bool HideOriginalObjectDuringDrag() const { return hideOriginalObjectDuringDrag; }
    void SetHideOriginalObjectDuringDrag(bool value) { hideOriginalObjectDuringDrag = value; }
    bool DisableOriginalObjectDuringDrag() const { return disableOriginalObjectDuringDrag; }
    void SetDisableOriginalObjectDuringDrag(bool value) { disableOriginalObjectDuringDrag = value; }
    // How long it is held before it comes along.
    float TimeThreshold() const;
    void SetTimeThreshold(float value) { timeThreshold = value; }

    const Ref<NComponent>& LastHoveredNComponent() const { return lastHoveredElement; }
    const Ref<NComponent>& DraggedObject() const { return draggedObject; }
    bool DragHasStarted() const { return dragStarted; }
    double TimeSinceDragStarted() const;
    Vector3 DragDeltaSinceDragStarted() const;
    // In pixels of the screen.
    Vector2 DistanceFromDraggingPositionToObjectsPivot();
    int LayerMask() const { return 1 << GetSceneObject().Layer(); }
    Ref<NGroup> DraggableObjectHolder() const;
    Vector2 LocalTouchPositionWhenDragStarted;

    // Without a drop.
    void CancelDrag();

protected:
    virtual void OnDragEnded() {}
    virtual void DestroyDraggedObject();
    virtual void OnDragStarted([[maybe_unused]] const Kavrin::Events::DragArgs& args) {}
    virtual bool IsInThresholdArea(const Kavrin::Events::DragArgs& args) const;
    virtual Ref<NComponent> InstantiateObjectForDragging();
    virtual void InitializeObjectForDragging() {}
    virtual bool ShouldStartDragging(const Kavrin::Events::DragArgs& args) const;

    void HandleStart() override;
    void HandleUpdate() override;
    void HandleDisable() override;
    void HandleDestroy() override;

    DraggingPivot pivotForDragging = DraggingPivot::TopLeft;

private:
    void OnPress(EventArgs& args);
    void OnHold(EventArgs& args);
    void OnDrag(EventArgs& args);
    void StartDrag(const Kavrin::Events::DragArgs& args);
    void MoveToPointer(bool isAnimated);
    // Where the copy has to be for a place in the world.
    Vector2 PlaceInLayer(const Vector3& world) const;
    void EndFlight();
    void Drop(const Vector2& position);
    void EndDrag();
    void RestoreSource();
    void NotifyHovered(const Ref<NComponent>& hovered);
    void ResetHovered();
    bool CanChangeSourceState() const;
    // Of a pixel of the screen, in the space of a component.
    static float UnitsPerPixel(const NComponent& component);

    bool draggingEnabled = true;
    float timeThreshold = 0.3f;
    float dragThreshold = 70;
    BoundsLimit boundsType = BoundsLimit::Custom;
    Bounds draggingBounds{{0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}};
    bool useAnimations = false;
    bool hideOriginalObjectDuringDrag = true;
    bool disableOriginalObjectDuringDrag = true;

    Ref<CameraEventManager> manager;
    Ref<NComponent> draggedObject;
    Ref<NComponent> lastHoveredElement;
    Ptr<NAnimation> lastTriggeredAnimation; // of the copy
    double timeWhenDragStarted = 0;
    Vector2 mousePositionWhenDragStarted;
    bool dragStarted = false;
    bool inhibitDrag = true;
    bool wasHidden = false;

    REFLECT_NESTED_ENUM(BoundsLimit, Screen, Parent, Custom);
    REFLECT_NESTED_ENUM(DraggingPivot, TopLeft, Center, BottomCenter, ClickPosition);
    REFLECTED(DraggableAddon);
};

// What follows the finger is made from a template.
class DraggableWithTemplateAddon : public DraggableAddon {
public:
    const Ref<NComponent>& DraggingTemplate() const { return draggingTemplate; }
    void SetDraggingTemplate(const Ref<NComponent>& value) { draggingTemplate = value; }
    // Never the touched point: the template has another shape.
    DraggingPivot PivotForDragging() override;

protected:
    Ref<NComponent> InstantiateObjectForDragging() override;
    void InitializeObjectForDragging() override { Fill(); }
    virtual void Fill() = 0;

private:
    Ref<NComponent> draggingTemplate;

    REFLECTED(DraggableWithTemplateAddon);
};

// On a list's renderer: the template shows the same item.
class DraggableWithRendererTemplateAddon final : public DraggableWithTemplateAddon {
protected:
    void Fill() override;

    REFLECTED(DraggableWithRendererTemplateAddon);
};
