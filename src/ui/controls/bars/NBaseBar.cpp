/*
 * Keeps a bar's place as a share from 0 to 1 and, with steps, as a whole number too.
 * SetCurrentStep turns the step into a position and hands it to SetPosition, which calls the hook
 * for subclasses and then sends the event. Steps and invert shut each other out.
 */
#include "ui/controls/bars/NBaseBar.h"

#include "platform/base/Log.h"

static const NLogger BarLogger("NBaseBar");

DESCRIBE(NBaseBar) {
    type.Base<NGroup>()
        PRIVATE_FIELDS(NBaseBar, position, orientation, invert, useSteps, numberOfSteps, currentStep);
}

void NBaseBar::Tell(EventType type) {
    EventArgs args{Ref<IEventDispatcher>(this)};
    Dispatch(type, args);
}

void NBaseBar::TellPosition() {
    PositionChangedArgs args(Ref<IEventDispatcher>(this), Position());
    Dispatch(BarPositionChanged, args);
}

void NBaseBar::TellStep(bool isDragged) {
    StepChangedArgs args(Ref<IEventDispatcher>(this), currentStep, isDragged);
    Dispatch(StepChanged, args);
}

void NBaseBar::SetPosition(float value) {
    value = Clamp01(value);
    if (Approximately(value, position))
        return;
    position = value;
    // The hook runs before the event, so listeners find the subclass already up to date.
    OnPositionChanged();
    TellPosition();
}

void NBaseBar::SetOrientation(BarOrientation value) {
    if (std::exchange(orientation, value) != value)
        OnOrientationChanged();
}

void NBaseBar::SetInvert(bool value) {
    if (value == invert)
        return;
    if (value && useSteps) {
        EngineLog::Warning("Invert option is not supported when UseSteps is active.", this);
        return;
    }
    invert = value;
    OnInvertChanged();
}

// --- Steps ---

void NBaseBar::InitSliderSteps(int newCurrentStep, int newNumberOfSteps) {
    // Must come first, since switching steps on puts defaults into the two fields written below.
    SetUseSteps(true);
    currentStep = newCurrentStep;
    numberOfSteps = newNumberOfSteps;
    // Step 3 of 12 gives 0.25. BarPositionChanged is still sent if that moves the bar.
    SetPosition(StepPosition());
}

void NBaseBar::SetUseSteps(bool value) {
    if (value == useSteps)
        return;
    // Set before the calls below, which refuse to work while useSteps is false.
    useSteps = value;
    if (value) {
        invert = false;
        SetNumberOfSteps(DefaultNumberOfSteps);
        SetCurrentStep(0);
    } else {
        numberOfSteps = 0;
        currentStep = -1;
    }
    OnUseStepsChanged();
}

void NBaseBar::SetNumberOfSteps(int value) {
    if (!useSteps) {
        EngineLog::Warning("Number of steps can be assigned only if scroll bar has steps!", this);
        return;
    }
    if (value == numberOfSteps)
        return;
    if (value <= 0) {
        BarLogger.FatalError("Invalid number of steps!", this);
        return;
    }
    numberOfSteps = value;
    OnNumberOfStepsChanged();
}

int NBaseBar::CurrentStep() const {
    if (useSteps)
        return currentStep;
    EngineLog::Warning("Current step has meaningful value only if UseSteps is set!", this);
    return 0;
}

void NBaseBar::SetCurrentStep(int value) {
    if (!useSteps) {
        EngineLog::Warning("Setting current step has effect only if UseSteps is set!", this);
        return;
    }
    // The upper end counts: 4 steps have 5 places, 0 to 4.
    value = std::clamp(value, 0, numberOfSteps);
    if (value == currentStep)
        return;
    currentStep = value;
    SetPosition(StepPosition());
    // Sent even when SetPosition found nothing to move.
    TellStep(false);
    OnCurrentStepChanged();
}

int NBaseBar::FindClosestPoint(float place) const {
    // With 4 steps, 0.7 gives 2.8 and so step 3. A tie such as 0.625, which is 2.5, stays at the
    // lower step, 2. Without steps the result is 0.
    const float exact = float(NumberOfSteps()) * place;
    const int below = int(std::floor(exact));
    return below < NumberOfSteps() && float(below + 1) - exact < exact - float(below) ? below + 1 : below;
}
