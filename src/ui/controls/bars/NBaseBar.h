#pragma once

#include "ui/components/NGroup.h"

// Base of everything that has a place between two ends: scroll bars, sliders, progress. From 0 to 1, or in steps. Its
// Position is that place, not the one on the screen.
class NBaseBar : public NGroup {
public:
    enum class BarOrientation { Vertical = 0, Horizontal = 1 };

    struct PositionChangedArgs : EventArgs {
        PositionChangedArgs(Ref<IEventDispatcher> target, float position)
            : EventArgs(std::move(target)), Position(position) {}

        float Position;
    };
    struct StepChangedArgs : EventArgs {
        StepChangedArgs(Ref<IEventDispatcher> target, int newStep, bool barIsBeingDragged)
            : EventArgs(std::move(target)), NewStep(newStep), BarIsBeingDragged(barIsBeingDragged) {}

        int NewStep;
        bool BarIsBeingDragged;
    };
    inline static const EventType BarPositionChanged =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("Bar Position Changed");
    inline static const EventType StepChanged =
        Kavrin::Util::EventManagement::EventManager::CreateEventType("ScrollBar Step Changed");

    static constexpr int DefaultNumberOfSteps = 1;

    // Steps without telling anybody.
    virtual void InitSliderSteps(int newCurrentStep, int newNumberOfSteps);

    virtual float Position() const { return position; }
    virtual void SetPosition(float value);
    virtual float Progress() const { return Position(); }
    virtual void SetProgress(float value) { SetPosition(value); }
    // Only with steps: from 0 to their number.
    virtual int CurrentStep() const;
    virtual void SetCurrentStep(int value);

    BarOrientation Orientation() const { return orientation; }
    void SetOrientation(BarOrientation value);
    // It begins at the other end. Not with steps.
    bool Invert() const { return invert; }
    void SetInvert(bool value);
    bool UseSteps() const { return useSteps; }
    void SetUseSteps(bool value);
    // How many ways lead from one end to the other.
    int NumberOfSteps() const { return useSteps ? numberOfSteps : 0; }
    void SetNumberOfSteps(int value);
    // The nearest step.
    int FindClosestPoint(float place) const;

protected:
    virtual void OnPositionChanged() {}
    virtual void OnOrientationChanged() {}
    virtual void OnInvertChanged() {}
    virtual void OnUseStepsChanged() {}
    virtual void OnNumberOfStepsChanged() {}
    virtual void OnCurrentStepChanged() {}

    bool IsHorizontal() const { return orientation == BarOrientation::Horizontal; }
    float StepPosition() const { return numberOfSteps > 0 ? float(currentStep) / float(numberOfSteps) : 0; }
    void Tell(EventType type);
    void TellPosition();
    void TellStep(bool isDragged);

    float position = 0;
    BarOrientation orientation = BarOrientation::Vertical;
    bool invert = false;
    bool useSteps = false;
    int numberOfSteps = DefaultNumberOfSteps;
    int currentStep = 0;

    REFLECT_NESTED_ENUM(BarOrientation, Vertical, Horizontal);
    REFLECTED(NBaseBar);
};
