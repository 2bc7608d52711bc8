/*
 * Keeps the settings and gesture state of a scroll bar and declares the events it tells. The
 * inherited position field counts from the upper or left end, while Position and SetPosition speak
 * in the caller's direction and turn the value when the bar is inverted. Code that works from a
 * touch uses ChangeSliderPosition or MoveBar, which do not depend on that direction. A press on
 * the slider tells SliderPressed, then SliderDragStarted if it is dragged, and on release
 * SliderDragFinished followed by SliderClicked.
 */
#pragma once

#include "ui/controls/bars/NBaseBar.h"

// A bar whose slider the finger drags along a track. Touching the track moves the slider there, a page at a time. With steps
// the slider rests only on them.
class NScrollBar : public NBaseBar {
public:
    struct MovedOnPressOrHoldArgs : EventArgs {
        // Anything below 1 becomes -1, so Direction is always -1 or 1, even for 0.
        MovedOnPressOrHoldArgs(Ref<IEventDispatcher> target, int direction)
            : EventArgs(std::move(target)), Direction(direction < 1 ? -1 : 1) {}

        int Direction;
    };
    inline static const EventType SliderDragStarted =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("ScrollBarSlider Drag Started");
    // After every press on the slider, dragged or not.
    inline static const EventType SliderDragFinished =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("ScrollBarSlider Drag Finished");
    inline static const EventType SliderPressed =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("ScrollBarSlider Pressed");
    inline static const EventType SliderClicked =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("ScrollBarSlider Clicked");
    // Told only when the track is used without steps, after the slider has been moved.
    inline static const EventType MovedOnPressOrHold =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("ScrollBar Moved On Press");
    // Told after the press has already moved the slider.
    inline static const EventType ScrollBarPressed =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("ScrollBar Pressed");
    inline static const EventType ScrollBarClicked =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("ScrollBar Clicked");

    void InitSliderSteps(int newCurrentStep, int newNumberOfSteps) override;
    float Position() const override { return invert ? 1 - position : position; }
    // The value is clamped before it is turned, so 1.2 on an inverted bar is stored as 0, not as
    // -0.2.
    void SetPosition(float value) override { NBaseBar::SetPosition(invert ? 1 - Clamp01(value) : value); }
    // From the upper or left end, whatever is inverted.
    virtual void ChangeSliderPosition(float value);
    // By so many units along the track.
    void MoveBar(float delta);
    void Reposition();

    const Ref<NComponent>& SliderComponent() const { return sliderComponent; }
    Ref<NGroup> SliderParent() const { return sliderComponent ? sliderComponent->Parent() : nullptr; }
    float SliderParentSize() const;
    float SliderComponentSize() const;
    // Its share of the track.
    float SliderSize() const { return sliderSizePercentage; }
    void SetSliderSize(float value);

    bool ClampToSteps() const { return clampToSteps; }
    // Sets the flag alone; the slider takes it into account the next time it is placed.
    void SetClampToSteps(bool value) { clampToSteps = value; }
    bool MoveStepOnClick() const { return moveStepOnClick; }
    void SetMoveStepOnClick(bool value) { moveStepOnClick = value; }
    // Of the mouse wheel; 0 switches it off.
    float ScrollIncrement() const { return scrollIncrement; }
    void SetScrollIncrement(float value);
    bool IsScrollingEnabled() const { return !Approximately(scrollIncrement, 0); }
    float PressedMoveSlider() const { return pressedIncrement; }
    // Used for a press or hold on the track only while ScrollRelativeToSliderSize is off.
    void SetPressedMoveSlider(float value) { pressedIncrement = Clamp01(value); }
    float HoldMoveSlider() const { return holdIncrement; }
    void SetHoldMoveSlider(float value) { holdIncrement = Clamp01(value); }
    bool ScrollRelativeToSliderSize() const { return scrollRelativeToSliderSize; }
    void SetScrollRelativeToSliderSize(bool value) { scrollRelativeToSliderSize = value; }
    bool IsSliderDraggingInProgress() const { return isSliderDraggingInProgress; }

protected:
    void CreateContent() override;
    void OnStart() override;
    void WidthChanged() override;
    void HeightChanged() override;
    void SizeChanged() override;
    void OnPositionChanged() override;
    void OnOrientationChanged() override;
    // The slider stays where it is and its meaning flips: a place of 0.2 now reads as 0.8 from
    // Position(), and listeners are told.
    void OnInvertChanged() override { ChangeSliderPosition(position); }

private:
    void RepositionSliderComponent(float value);
    // From the slider's own start, not the track's: negative before it, more than its length
    // beyond it.
    float TouchAlongSlider() const;
    void MoveSlider();
    void ApplyMovement(float distance);

    void OnSliderDrag(EventArgs& args);
    void OnSliderPress(EventArgs& args);
    void OnSliderDragFinished();
    void OnTrackPress(EventArgs& args);
    void OnTrackHold(EventArgs& args);
    void OnScroll(EventArgs& args);

    Ref<NComponent> sliderComponent;
    bool clampToSteps = true;
    bool moveStepOnClick = true;
    // Separates a drag from a click when the slider is let go; OnSliderDragFinished reads it and
    // then clears it.
    bool hasSliderMoved = false;
    float sliderSizePercentage = 0.5f;
    float scrollIncrement = 0.03f;
    float pressedIncrement = 0.05f;
    bool scrollRelativeToSliderSize = true;
    float holdIncrement = 0.02f;
    bool isSliderDraggingInProgress = false;
    // Valid only while isSliderDraggingInProgress is true; the first drag event sets it.
    float sliderDragStartPosition = 0;
    bool hasStarted = false;

    REFLECTED(NScrollBar);
};
