/*
 * Shows part of a content group by shifting that group's position, so how far it is scrolled is
 * simply where the group lies. Input arrives through private handlers, while other code moves the
 * content through SetContentOffset, MoveContent or the animating methods. The fields keep what has
 * to outlast one call: the press and swipe in progress, the momentum, the running animation, the
 * measured box of the content and the points where it may rest. Listeners follow along through
 * shared event types, which is how PanelsSyncAddon couples two holders. A content group has to be
 * in place before the offset is read or set.
 */
#pragma once

#include "engine/tweens/NAnimation.h"
#include "platform/math/Bounds.h"
#include "ui/components/NGroup.h"
#include "ui/scrolling/NDraggableContentHolderShadowOverlay.h"

#include <array>
#include <functional>
#include <optional>
#include <vector>

// A window onto a larger group, its content, which a finger drags about. Let go in full swing it glides on; pulled beyond its
// ends it springs back; it may come to rest on given points only. Distances are in the holder's own units, y downwards.
class NDraggableContentHolder : public NGroup {
public:
    using EventManager = Kavrin::Util::EventManagement::EventManager;

    // What glides loses so much speed in a second.
    inline static const Dimension DampingSpeedCoefficient{1000, 100};

    // Tells a move by the user from one made by code: SetContentOffset and PanelsSyncAddon both
    // pass NotUserInput. It has no entry among the reflected enums at the end of the class.
    enum class ContentMovementReason { MouseWheelScroll = 0, Drag = 1, NotUserInput = 2 };
    // What happens when the finger lifts.
    enum class DragEffectType { None = 0, Momentum = 1, OnlyVerticalMomentum = 2, OnlyHorizontalMomentum = 3, OnlySnap = 4 };
    // Which boxes count as the extent of the content. The value is held in a field and starts as
    // ContentGroup.
    enum class BoundsCalculation { Children = 0, ContentGroup = 1, ChildrenAndContentGroup = 2 };

    struct DraggableContentMovedArgs : EventArgs {
        DraggableContentMovedArgs(Ref<IEventDispatcher> target, const Vector2& offset)
            : EventArgs(std::move(target), false, true), Offset(offset) {}

        // The step just made, not the new place: PanelsSyncAddon hands it on to the other holder's
        // MoveContent as an amount.
        Vector2 Offset;
        // Starts true, so whoever sends this for a move made by code has to clear it.
        bool UserInput = true;
    };
    struct DraggingEnabledArgs : EventArgs {
        DraggingEnabledArgs(Ref<IEventDispatcher> target, bool enabled) : EventArgs(std::move(target)), Enabled(enabled) {}

        bool Enabled;
    };
    struct AnimateSpringPushbackArgs : EventArgs {
        AnimateSpringPushbackArgs(Ref<IEventDispatcher> target, const Vector3& constraint)
            : EventArgs(std::move(target)), Constraint(constraint) {}

        Vector3 Constraint;
    };

    // These are static and inline, so the program has one of each and all holders share them. A
    // handler subscribed to several holders therefore has to look at the CurrentTarget of the
    // arguments to learn which one spoke.
    inline static const EventType OnDragFinished = EventManager::CreateEventType("OnDragFinished");
    inline static const EventType OnDraggableContentMoved = EventManager::CreateEventType("OnDraggableContentMoved");
    inline static const EventType OnContentBoundsChanged = EventManager::CreateEventType("OnContentBoundsChanged");
    inline static const EventType OnAnimateSpringPushback = EventManager::CreateEventType("OnAnimateSpringPushback");
    inline static const EventType DraggableContentHolderDragged = EventManager::CreateEventType("DraggableContentHolderDragged");
    inline static const EventType DraggableContentHolderPressed = EventManager::CreateEventType("DraggableContentHolderPressed");
    inline static const EventType DraggableContentHolderScrolled = EventManager::CreateEventType("DraggableContentHolderScrolled");
    inline static const EventType DraggingEnabledEvent = EventManager::CreateEventType("DraggingEnabled");
    inline static const EventType AnimationStartedEvent = EventManager::CreateEventType("AnimationStartedEvent");
    inline static const EventType AnimationEndedEvent = EventManager::CreateEventType("AnimationEndedEvent");

    // Can be null as long as no group was set; NScrollContent tests for that before it reports a
    // change.
    const Ref<NGroup>& ContentGroup() const { return contentGroup; }
    // Only the reference changes here. The measured box, the flag for measuring again and a
    // running animation stay as they were, so after a swap the caller has to bring them up to
    // date, for instance with ContentChanged for the box.
    void SetContentGroup(const Ref<NGroup>& value) { contentGroup = value; }
    bool DraggingEnabled() const { return draggingEnabled; }
    void SetDraggingEnabled(bool value);
    bool InhibitEvents() const { return inhibitEvents; }
    void SetInhibitEvents(bool value) { inhibitEvents = value; }
    bool RestrictWithinPanel() const { return restrictWithinPanel; }
    void SetRestrictWithinPanel(bool value) { restrictWithinPanel = value; }
    bool DisableDragIfFits() const { return disableDragIfFits; }
    void SetDisableDragIfFits(bool value) { disableDragIfFits = value; }
    bool MovingOnMultipleAxisRestricted() const { return movingOnMultipleAxisRestricted; }
    void SetMovingOnMultipleAxisRestricted(bool value) { movingOnMultipleAxisRestricted = value; }
    DragEffectType DragEffect() const { return dragEffect; }
    void SetDragEffect(DragEffectType value) { dragEffect = value; }
    // 0 locks an axis.
    const Vector3& MovementScale() const { return movementScale; }
    // Takes effect on later moves only, as content already shifted along an axis is not put back
    // here.
    void SetMovementScale(const Vector3& value) { movementScale = value; }
    BoundsCalculation BoundsCalculationMode() const { return boundsCalculationMode; }
    void SetBoundsCalculationMode(BoundsCalculation value) { boundsCalculationMode = value; }
    float MinMovementAnimationDurationFactor() const { return minMovementAnimationDurationFactor; }
    void SetMinMovementAnimationDurationFactor(float value) { minMovementAnimationDurationFactor = value; }
    bool MaxHorizontalAnimationDistancePanelWidth() const { return maxHorizontalAnimationDistancePanelWidth; }
    void SetMaxHorizontalAnimationDistancePanelWidth(bool value) { maxHorizontalAnimationDistancePanelWidth = value; }
    bool IsPressed() const { return pressed; }

    // Zero at the start of the content; below it further on.
    Vector3 ContentOffset() const { return {contentGroup->X(), contentGroup->Y(), 0}; }
    // Turns a target into a step, so that setting a place takes the same road as every other call
    // of MoveContent, overrides included. With the content at y -50, a value of y -80 gives a step
    // of -30. It needs a content group, since ContentOffset reads it without a test.
    void SetContentOffset(const Vector3& value) {
        MoveContent(value - ContentOffset(), ContentMovementReason::NotUserInput);
    }
    // Takes a step relative to the present place, not a destination. A subclass that overrides it
    // also catches the moves made by SetContentOffset and by a coupled panel.
    virtual void MoveContent(Vector3 amount, ContentMovementReason reason);
    void MoveContentWorldSpace(const Vector3& amount);
    // The distance is relative as well. Delay and callback may be left out; without them it starts
    // at once and nobody is told through a callback at the end.
    void AnimateContentMovement(const Vector3& positionDelta, float duration, EaseFunction easingFunction, float delay = 0,
                                Action callback = nullptr);
    void AnimateContentMovementWithMomentum(const Vector3& momentum);
    void StopMoving();
    // True only while an animation plays. The pointer alone is not enough, as it may still hold
    // one that has ended, and a drag by the finger without an animation does not count.
    bool IsMoving() const { return currentAnimation && currentAnimation->IsPlaying(); }
    // After children came, went or changed their size.
    void ContentChanged(bool constrainMovement);
    // Fractions of the way, x from the left, y from the bottom.
    void SetDragAmount(float x, float y);

    // Not const, unlike GetContentBounds, and neither are the tests for fitting, so none of them
    // can be called on a const holder.
    const Bounds& ContentBounds();
    void CalculateContentBounds();
    virtual void GetContentBounds(Vector3& topLeft, Vector3& topRight, Vector3& bottomRight, Vector3& bottomLeft) const;
    // Applied to each newly calculated box.
    std::function<Bounds(const Bounds&)> PostProcessBoundsSize;
    bool ContentFitsPanelHorizontally();
    bool ContentFitsPanelVertically();
    // Both directions must fit: in a panel 300 wide and 400 high, content of 200 by 500 does not.
    // If the width is already too great, the height is not looked at.
    bool ContentFitsPanel() { return ContentFitsPanelHorizontally() && ContentFitsPanelVertically(); }

    // The way back into the window.
    Vector3 CalculateConstraintVector();
    // Whether there was anything to bring back.
    bool ConstrainContentMovement();
    float SpringPushBackForPosition(float springTension) const;
    Vector3 AddSpringEffect(Vector3 amount, const Vector3& springVector);
    void AnimateSpringPushback(const Vector3& constraint);
    float CalculateAnimationDuration(const Vector3& momentum) const;
    Vector3 CalculateAnimationDistance(const Vector3& momentum) const;

    // Where the content may rest, as distances from its start, ascending.
    using SnapPoints = std::optional<std::vector<float>>;
    // An empty optional means that the axis has no rest points at all, which differs from a list
    // without entries.
    const SnapPoints& VerticalContentSnapPoints() const { return verticalContentSnapPositions; }
    void SetVerticalContentSnapPoints(SnapPoints value);
    const SnapPoints& HorizontalContentSnapPoints() const { return horizontalContentSnapPositions; }
    void SetHorizontalContentSnapPoints(SnapPoints value);
    // Asks whether a list was set on either axis, not whether it has entries, so an empty list
    // also gives true.
    bool HasContentSnapPoints() const { return verticalContentSnapPositions || horizontalContentSnapPositions; }
    float FindCorrectionForSnap(float destination, const SnapPoints& snapPositions, float maxSnap, float movement) const;
    // Static, as it works on nothing but the list it is given. The index belongs to that list, so
    // one found for the vertical axis must not be used on the horizontal points.
    static int FindClosestSnapPointIndex(float destination, const SnapPoints& snapPositions);
    int FindClosestVerticalSnapPointIndex(float destination) const {
        return FindClosestSnapPointIndex(destination, verticalContentSnapPositions);
    }
    int FindClosestHorizontalSnapPointIndex(float destination) const {
        return FindClosestSnapPointIndex(destination, horizontalContentSnapPositions);
    }

    // Content that goes on beyond an edge: shadows may lie there. Where it doesn't, nothing is cut off.
    using ShadowPosition = NDraggableContentHolderShadowOverlay::PositionType;
    using ShadowShape = NDraggableContentHolderShadowOverlay::ImageType;
    bool IsContentCutOffOnTheLeft() const { return IsCutOff(ShadowPosition::Left); }
    bool IsContentCutOffOnTheTop() const { return IsCutOff(ShadowPosition::Top); }
    bool IsContentCutOffOnTheRight() const { return IsCutOff(ShadowPosition::Right); }
    bool IsContentCutOffOnTheBottom() const { return IsCutOff(ShadowPosition::Bottom); }
    Rect GetBoundsForMatchingClipping() const override;
    bool ShouldClippingBeExpandedWhereContentFits() const { return shouldClippingBeExpandedWhereContentFits; }
    void SetShouldClippingBeExpandedWhereContentFits(bool value);
    bool UseShadowOverlayLeft() const { return useShadowOverlayLeft; }
    // The four setters differ only in the flag and the side they hand to UseShadow, which gets the
    // flag by reference and so can compare the old value with the new one before storing it.
    void SetUseShadowOverlayLeft(bool value) { UseShadow(useShadowOverlayLeft, value, ShadowPosition::Left); }
    bool UseShadowOverlayTop() const { return useShadowOverlayTop; }
    void SetUseShadowOverlayTop(bool value) { UseShadow(useShadowOverlayTop, value, ShadowPosition::Top); }
    bool UseShadowOverlayRight() const { return useShadowOverlayRight; }
    void SetUseShadowOverlayRight(bool value) { UseShadow(useShadowOverlayRight, value, ShadowPosition::Right); }
    bool UseShadowOverlayBottom() const { return useShadowOverlayBottom; }
    void SetUseShadowOverlayBottom(bool value) { UseShadow(useShadowOverlayBottom, value, ShadowPosition::Bottom); }
    ShadowShape ShadowOverlayShape() const { return shadowOverlayShape; }
    void SetShadowOverlayShape(ShadowShape value);
    float ShadowOverlayAlpha() const { return shadowOverlayAlpha; }
    // Only stores the value, as SetShadowOverlaySize does; overlays that already exist are not
    // touched by this call.
    void SetShadowOverlayAlpha(float value) { shadowOverlayAlpha = value; }
    const Dimension& ShadowOverlaySize() const { return shadowOverlaySize; }
    void SetShadowOverlaySize(const Dimension& value) { shadowOverlaySize = value; }
    void UpdateShadowOverlays();
    void UpdateShadowOverlay(ShadowPosition position);

protected:
    void CreateContent() override;
    void OnAwake() override;
    void OnStart() override;
    void HandleUpdate() override;
    void HandleDestroy() override;
    void WidthChanged() override;
    void HeightChanged() override;
    void SizeChanged() override;

private:
    void OnPress(EventArgs& args);
    void OnPressedTold(EventArgs& args);
    void OnDrag(EventArgs& args);
    void OnScroll(EventArgs& args);
    void BeginPress();
    void EndPress(EventArgs& args);
    // The flag is asked first, so with disableDragIfFits off, as it is by default, the content is
    // not measured for this.
    bool IsIdleSinceContentFits() { return disableDragIfFits && ContentFitsPanel(); }
    bool CanUseDrag(const EventArgs& args) const;
    void StartSwipe();
    void UpdateSwipe(const Vector3& dragDelta);
    void GainMomentum(const Vector3& step);
    Vector3 ResistBeyondTheEnds(Vector3 step);
    void AnimationStep(const Vector3& value);
    void AnimationEnded(const Action& callback);
    Vector2 ToOwnUnits(const Vector2& pixels) const;
    // Unlike ContentOffset it may be called without a content group and then gives a zero vector.
    Vector2 PlaceOfContent() const { return contentGroup ? contentGroup->Position() : Vector2(); }
    void KeepPlace(Vector2 place);
    Vector3 WayBack();
    void Tell(EventType type);
    bool IsCutOff(ShadowPosition side) const;
    void UseShadow(bool& use, bool value, ShadowPosition side);
    // Uses the side as an index, so the values of PositionType must stay 0 to 3 in step with the
    // array: Bottom gives slot 3. It returns a reference so that the slot itself can be filled or
    // emptied; a slot may hold null.
    Ref<NDraggableContentHolderShadowOverlay>& OverlayOf(ShadowPosition side) { return shadowOverlays[std::size_t(side)]; }

    Ref<NGroup> contentGroup;
    bool inhibitEvents = true;
    bool restrictWithinPanel = true;
    bool disableDragIfFits = false;
    bool movingOnMultipleAxisRestricted = false;
    DragEffectType dragEffect = DragEffectType::Momentum;
    // With z at 0 the content stays in its plane. A list that moves up and down only has {0, 1,
    // 0}.
    Vector3 movementScale{1, 1, 0};
    Dimension springLimit{220, 0}; // 0: no spring, the content stops at its ends
    BoundsCalculation boundsCalculationMode = BoundsCalculation::ContentGroup;
    bool shouldClippingBeExpandedWhereContentFits = true;
    bool useShadowOverlayLeft = false;
    bool useShadowOverlayTop = false;
    bool useShadowOverlayRight = false;
    bool useShadowOverlayBottom = false;
    float shadowOverlayAlpha = 1;
    Dimension shadowOverlaySize{20, 2};
    ShadowShape shadowOverlayShape = ShadowShape::Rectangular;
    float minMovementAnimationDurationFactor = 0.1f;
    bool maxHorizontalAnimationDistancePanelWidth = false;

    bool draggingEnabled = true;
    Vector3 momentum;
    // A double, as is swipeStartTime, because short intervals are taken from a growing clock. A
    // float that counts seconds could, past 131072 (about 36 hours), step only by 1/64 of a
    // second, about as long as a frame.
    double lastTimeOfMomentumGain = 0;
    bool pressed = false;
    bool isBeingDragged = false;
    Vector3 totalDragMovement;
    double swipeStartTime = 0;
    Vector3 swipeAmount;
    Bounds contentBounds;
    // Starts true because contentBounds holds nothing measured yet.
    bool shouldRecalculateBounds = true;
    SnapPoints verticalContentSnapPositions;
    SnapPoints horizontalContentSnapPositions;
    // One slot for each side, in the order of PositionType, and empty at first.
    std::array<Ref<NDraggableContentHolderShadowOverlay>, 4> shadowOverlays;
    float scaleOfPlace = Dimension::ScaledPixelScale; // at which the content was put where it is
    Ptr<Kavrin::Util::EngineLib::NAnimation> currentAnimation;
    Vector3 animatedDistance; // of the current animation
    Vector3 lastAnimationValue;

    // The names are listed by hand, so an enumerator added above has to be added here too.
    REFLECT_NESTED_ENUM(DragEffectType, None, Momentum, OnlyVerticalMomentum, OnlyHorizontalMomentum, OnlySnap);
    REFLECT_NESTED_ENUM(BoundsCalculation, Children, ContentGroup, ChildrenAndContentGroup);
    REFLECTED(NDraggableContentHolder);
};
