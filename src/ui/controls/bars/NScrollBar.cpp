/*
 * Turns presses, drags, holds and wheel turns into a place from 0 to 1, measured from the upper or
 * left end of the track. Without steps they end in ChangeSliderPosition, which stores the place
 * and tells listeners; with steps, track presses, the wheel and the end of a drag go through
 * SetCurrentStep. Changes of size and orientation lead to Reposition, which sets the slider's
 * length and then its layout offset. CreateContent has to make the slider before any of this
 * shows, and OnStart subscribes the handlers.
 */
#include "ui/controls/bars/NScrollBar.h"

#include "platform/base/Log.h"
#include "ui/components/GuiUtil.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NAbsoluteLayout.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/render/core/GuiTools.h"
#include "ui/render/images/UISprite.h"

using Kavrin::Events::DragArgs;
using Kavrin::Events::PressArgs;
using Kavrin::Events::ScrollArgs;

// hasSliderMoved, isSliderDraggingInProgress, sliderDragStartPosition and hasStarted are left out:
// they describe a gesture or a run in progress, not a setting.
DESCRIBE(NScrollBar) {
    type.Base<NBaseBar>()
        PRIVATE_FIELDS(NScrollBar, sliderComponent, clampToSteps, moveStepOnClick, sliderSizePercentage,
                       scrollIncrement, pressedIncrement, scrollRelativeToSliderSize, holdIncrement);
}

void NScrollBar::CreateContent() {
    NBaseBar::CreateContent();
    SetClickable(true);
    orientation = BarOrientation::Vertical;
    sliderComponent = GuiUtil::InstantiateNComponent<NComponent>(Ref<NGroup>(this), "Slider");
    const Ref<UISprite> sprite = sliderComponent->SetWidget<UISprite>();
    sprite->SetSpriteType(UIImageWidget::Type::Sliced);
    sprite->SetColor(Color::Red);
    sprite->SetDepth(GuiTools::CalculateNextHighestDepth(*this));
    sliderComponent->SetClickable(true);
    const Ref<NLayoutSettings> settings = sliderComponent->AddSettings<NLayoutSettings>();
    // The bottom offset is not set: Reposition gives the slider its length, and the top offset is
    // what moves it.
    for (NLayoutSize* offset : {&settings->LeftOffset, &settings->RightOffset, &settings->TopOffset})
        offset->SetAbsolute(0);
    const Ref<NComponent> ground = GuiUtil::InstantiateNComponent<NComponent>(Ref<NGroup>(this), "Background");
    ground->SetWidget<UISprite>()->SetSpriteType(UIImageWidget::Type::Sliced);
    ground->SetIncludeInLayout(false);
    SetBackground(ground);
    SetLayout<NAbsoluteLayout>();
    NBaseComponent::Resize(30, 50);
    Reposition();
}

void NScrollBar::OnStart() {
    NBaseBar::OnStart();
    Reposition();
    const Ref<IEventDispatcher> self(this);
    SafeSubscribe(self, MouseEvents::OnPress, Bind<&NScrollBar::OnTrackPress>(this));
    SafeSubscribe(self, MouseEvents::OnHold, Bind<&NScrollBar::OnTrackHold>(this));
    SafeSubscribe(self, MouseEvents::OnDrag, Bind(this, [](EventArgs& args) { args.Consume(); }));
    if (IsScrollingEnabled())
        SafeSubscribe(self, MouseEvents::OnScroll, Bind<&NScrollBar::OnScroll>(this));
    // OnSliderDrag tells this before its first MoveBar, so the flag is cleared first and real
    // movement sets it again.
    SafeSubscribe(self, SliderDragStarted, Bind(this, [this] { hasSliderMoved = false; }));
    SafeSubscribe(self, SliderDragFinished, Bind<&NScrollBar::OnSliderDragFinished>(this));
    if (sliderComponent) {
        const Ref<IEventDispatcher> slider(sliderComponent);
        SafeSubscribe(slider, MouseEvents::OnHold, Bind(this, [](EventArgs& args) { args.Consume(); }));
        SafeSubscribe(slider, MouseEvents::OnDrag, Bind<&NScrollBar::OnSliderDrag>(this));
        SafeSubscribe(slider, MouseEvents::OnPress, Bind<&NScrollBar::OnSliderPress>(this));
    }
    // From here on SetScrollIncrement keeps the wheel subscription up to date; until now the check
    // above decided it.
    hasStarted = true;
    if (useSteps) {
        SetCurrentStep(FindClosestPoint(Position()));
        SetPosition(StepPosition());
    }
}

void NScrollBar::InitSliderSteps(int newCurrentStep, int newNumberOfSteps) {
    NBaseBar::InitSliderSteps(newCurrentStep, newNumberOfSteps);
    Reposition();
}

// Only crossing zero touches the subscription: from 0.03 to 0.1 it stays, from 0.03 to 0 it ends,
// from 0 to 0.03 it begins.
void NScrollBar::SetScrollIncrement(float value) {
    value = Clamp01(value);
    if (Approximately(value, scrollIncrement))
        return;
    const bool wasEnabled = IsScrollingEnabled();
    scrollIncrement = value;
    if (!hasStarted || wasEnabled == IsScrollingEnabled())
        return;
    if (wasEnabled)
        Unsubscribe(MouseEvents::OnScroll, Bind<&NScrollBar::OnScroll>(this));
    else
        SafeSubscribe(this, MouseEvents::OnScroll, Bind<&NScrollBar::OnScroll>(this));
}

// --- Where the slider stands ---

float NScrollBar::SliderParentSize() const {
    const Ref<NGroup> track = SliderParent();
    return !track ? 0 : IsHorizontal() ? track->ContentWidth() : track->ContentHeight();
}

float NScrollBar::SliderComponentSize() const {
    return !sliderComponent ? 0 : IsHorizontal() ? sliderComponent->Width() : sliderComponent->Height();
}

void NScrollBar::SetSliderSize(float value) {
    value = Clamp01(value);
    if (Approximately(value, sliderSizePercentage))
        return;
    sliderSizePercentage = value;
    Reposition();
}

// Length comes before place, because the offset depends on the slider's new length. A track of 200
// with a share of 0.25 gives a slider of 50.
void NScrollBar::Reposition() {
    if (!sliderComponent)
        return;
    const float length = SliderParentSize() * sliderSizePercentage;
    if (IsHorizontal())
        sliderComponent->SetWidth(length);
    else
        sliderComponent->SetHeight(length);
    OnPositionChanged();
}

void NScrollBar::RepositionSliderComponent(float value) {
    const Ref<NLayoutSettings> settings = sliderComponent ? sliderComponent->LayoutSettings() : nullptr;
    if (!settings)
        return;
    // The slider travels only over the part of the track it does not cover: 200 less 50 leaves
    // 150, so a value of 0.5 gives an offset of 75.
    const float place = (SliderParentSize() - SliderComponentSize()) * value;
    (IsHorizontal() ? settings->LeftOffset : settings->TopOffset).SetAbsolute(place);
    SliderParent()->Resize();
}

void NScrollBar::OnPositionChanged() {
    RepositionSliderComponent(useSteps && clampToSteps ? StepPosition() : position);
}

void NScrollBar::OnOrientationChanged() {
    if (const Ref<NLayoutSettings> settings = sliderComponent ? sliderComponent->LayoutSettings() : nullptr)
        IsHorizontal() ? settings->RotateCounterClockwise() : settings->RotateClockwise();
    // Width and height change places, so a bar of 30 by 50 becomes 50 by 30 and keeps its shape
    // when turned.
    NBaseComponent::Resize(Height(), Width());
    Reposition();
}

void NScrollBar::WidthChanged() {
    NBaseBar::WidthChanged();
    Reposition();
}
void NScrollBar::HeightChanged() {
    NBaseBar::HeightChanged();
    Reposition();
}
void NScrollBar::SizeChanged() {
    NBaseBar::SizeChanged();
    Reposition();
}

void NScrollBar::ChangeSliderPosition(float value) {
    // Steps run from 0 up to and including NumberOfSteps(), so 4 steps have five places.
    const int newStep = std::clamp(FindClosestPoint(value), 0, NumberOfSteps());
    if (!useSteps || !clampToSteps) {
        // SetPosition turns an inverted value once more, so the two cancel out: 0.2 is passed as
        // 0.8 and stored as 0.2.
        SetPosition(invert ? 1 - value : value);
        if (useSteps && newStep != currentStep) {
            currentStep = newStep;
            TellStep(isSliderDraggingInProgress);
        }
    } else {
        position = value; // where the finger is: from there it settles
        if (newStep != currentStep) {
            currentStep = newStep;
            // The slider jumps only when the nearest step changes; between steps the stored
            // position follows the finger while the slider stays where it is.
            RepositionSliderComponent(StepPosition());
            TellStep(isSliderDraggingInProgress);
        }
    }
    TellPosition();
}

void NScrollBar::MoveBar(float delta) {
    const float way = SliderParentSize() * (1 - sliderSizePercentage);
    // A slider that fills its track has no way to go, and dividing by it would fail. A delta of 0
    // returns before hasSliderMoved is set, so such a press still counts as a click.
    if (delta == 0 || way <= 0)
        return;
    hasSliderMoved = true;
    // The delta is measured from the slider itself, so it must be added to the visible place. With
    // a way of 150 and the slider held on step 0, a finger 30 along gives 0.2; adding to the
    // stored position would count earlier movement twice.
    const float place = useSteps && clampToSteps ? StepPosition() : position; // where the slider is seen
    ChangeSliderPosition(Clamp01(place + delta / way));
}

// --- The finger on the slider ---

float NScrollBar::TouchAlongSlider() const {
    const Vector2 touch = sliderComponent->LocalTouchPosition();
    return IsHorizontal() ? touch.x : touch.y;
}

void NScrollBar::OnSliderDrag(EventArgs& args) {
    args.Consume();
    if (!GlobalIsEnabled())
        return;
    if (!isSliderDraggingInProgress) {
        const Vector2& delta = dynamic_cast<DragArgs&>(args).Delta;
        isSliderDraggingInProgress = true;
        // The point where the finger took hold of the slider, before this first delta. Later
        // events move the slider until that point is under the finger again.
        sliderDragStartPosition = TouchAlongSlider() - (IsHorizontal() ? delta.x : delta.y);
        Tell(SliderDragStarted);
    }
    MoveBar(TouchAlongSlider() - sliderDragStartPosition);
}

void NScrollBar::OnSliderPress(EventArgs& args) {
    args.Consume();
    if (dynamic_cast<PressArgs&>(args).IsDown) {
        Tell(SliderPressed);
        return;
    }
    isSliderDraggingInProgress = false;
    Tell(SliderDragFinished);
    Tell(SliderClicked);
}

void NScrollBar::OnSliderDragFinished() {
    if (useSteps && GlobalIsEnabled()) {
        if (hasSliderMoved || !moveStepOnClick) {
            // With -1 the step differs from whatever is found next, even if the drag ended on the
            // step already current.
            currentStep = -1; // told again, and the slider settles on it
            SetCurrentStep(FindClosestPoint(Position()));
        } else {
            // A plain click goes one step on; from the last step it goes one back, so with 4 steps
            // repeated clicks alternate between 4 and 3.
            SetCurrentStep(currentStep == numberOfSteps ? currentStep - 1 : currentStep + 1);
        }
    }
    hasSliderMoved = false;
}

// --- The finger on the track ---

void NScrollBar::OnTrackPress(EventArgs& args) {
    args.Consume();
    if (dynamic_cast<PressArgs&>(args).IsDown) {
        MoveSlider();
        Tell(ScrollBarPressed);
    } else {
        Tell(ScrollBarClicked);
        hasSliderMoved = false;
    }
}

void NScrollBar::OnTrackHold(EventArgs& args) {
    args.Consume();
    MoveSlider();
}

// Takes the distance from the nearer edge of the slider to the finger: negative before it,
// positive beyond it. A finger over the slider moves nothing, which is where a held press comes to
// rest.
void NScrollBar::MoveSlider() {
    if (!sliderComponent || !GlobalIsEnabled())
        return;
    const float touch = TouchAlongSlider();
    if (touch < 0)
        ApplyMovement(touch);
    else if (touch > SliderComponentSize())
        ApplyMovement(touch - SliderComponentSize());
}

void NScrollBar::ApplyMovement(float distance) {
    const int direction = distance > 0 ? 1 : -1;
    if (useSteps) {
        // One step for each press or hold event, however far away the finger is.
        // MovedOnPressOrHold is not dispatched on this path.
        SetCurrentStep(FindClosestPoint(Position()) + direction);
        return;
    }
    const float track = SliderParentSize() - SliderComponentSize();
    if (track <= 0)
        return;
    // A page as a share of the free way: a slider of 50 on a track of 200 moves by 50 / 150, a
    // third.
    const float increment = scrollRelativeToSliderSize ? SliderComponentSize() / track : pressedIncrement;
    const float target = position + distance / track;
    const float place = position + float(direction) * increment;
    // The nearer of page and finger wins, so the slider never overshoots: 30 beyond its edge is
    // 0.2 of a way of 150, less than the page of a third, and the edge stops at the finger.
    ChangeSliderPosition(Clamp01(direction > 0 ? std::min(place, target) : std::max(place, target)));
    MovedOnPressOrHoldArgs moved(Ref<IEventDispatcher>(this), direction);
    Dispatch(MovedOnPressOrHold, moved);
}

void NScrollBar::OnScroll(EventArgs& args) {
    const float delta = dynamic_cast<ScrollArgs&>(args).Delta;
    if (!useSteps) {
        // With the default increment of 0.03, a delta of 0.1 moves the slider by 0.03.
        ChangeSliderPosition(Clamp01(position + delta * 10 * scrollIncrement));
        args.Consume();
    } else if (clampToSteps) {
        // Only the sign of the delta counts: one step on, one back, or none for 0.
        SetCurrentStep(FindClosestPoint(Position()) + (delta > 0) - (delta < 0));
    } else {
        EngineLog::Warning("Scrolling is not supported when steps are used, and ClampToSteps is off.", this);
    }
}
