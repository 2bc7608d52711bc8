#pragma once

#include "ui/controls/bars/NProgressBar.h"
#include "ui/controls/bars/NScrollBar.h"

// A scroll bar that is filled up to its slider, as for a volume.
class NSliderBar : public NScrollBar {
public:
    const Ref<NProgressBar>& ProgressBar() const { return progressBar; }
    void UpdateProgressBarPosition();

protected:
    void CreateContent() override;
    void OnStart() override;
    void OnOrientationChanged() override;
    void OnInvertChanged() override;
    void OnPositionChanged() override;
    void OnUseStepsChanged() override;
    void OnNumberOfStepsChanged() override;
    void OnCurrentStepChanged() override;

private:
    Ref<NProgressBar> progressBar;

    REFLECTED(NSliderBar);
};

// Its slider stays between two bounds, which the track shows.
class BoundedSliderBar : public NSliderBar {
public:
    // From 0 to 1; others are ignored.
    void SetBounds(float left, float right);
    float LeftBound() const { return leftBound; }
    float RightBound() const { return rightBound; }
    void ChangeSliderPosition(float value) override;
    void UpdateLayout();

protected:
    void CreateContent() override;
    void OnStart() override;
    void OnOrientationChanged() override;
    void OnInvertChanged() override;

private:
    void UpdateBoundComponent(const Ref<NComponent>& component, float area);
    static void AddRelativeSettings(const Ref<NComponent>& area);

    Ref<NGroup> boundGroup;
    Ref<NComponent> leftArea;
    Ref<NComponent> centralArea;
    Ref<NComponent> rightArea;
    float leftBound = 0.3f;
    float rightBound = 0.7f;

    REFLECTED(BoundedSliderBar);
};
