/*
 * Adds a progress bar to the scroll bar and keeps its fill level with the slider, then builds a
 * variant whose slider is held between two bounds. Changes of position, step, orientation and
 * inversion end in UpdateProgressBarPosition, which works out the fill from the slider's size and
 * place. The bounded variant overrides ChangeSliderPosition, so moves made through the base class
 * are limited there, and draws three areas whose shares add up to the whole track.
 */
#include "ui/controls/bars/NSliderBar.h"

#include "ui/components/GuiUtil.h"
#include "ui/layout/NHorizontalLayout.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/layout/NVerticalLayout.h"
#include "ui/render/images/UISprite.h"

DESCRIBE(NSliderBar) { type.Base<NScrollBar>().PrivateField("progressBar", &NSliderBar::progressBar); }
DESCRIBE(BoundedSliderBar) {
    type.Base<NSliderBar>()
        PRIVATE_FIELDS(BoundedSliderBar, boundGroup, leftArea, centralArea, rightArea, leftBound, rightBound);
}

static void FillParent(const Ref<NComponent>& component) {
    const Ref<NLayoutSettings> settings = component->AddSettings<NLayoutSettings>();
    for (NLayoutSize* offset : {&settings->TopOffset, &settings->BottomOffset, &settings->LeftOffset, &settings->RightOffset})
        offset->SetAbsolute(0);
}

void NSliderBar::CreateContent() {
    NScrollBar::CreateContent();
    SetSliderSize(0.05f);
    progressBar = GuiUtil::InstantiateNComponent<NProgressBar>(Ref<NGroup>(this), "ProgressBar");
    // The scroll bar already has a background of its own behind the fill.
    progressBar->Background()->SetVisible(false);
    progressBar->SetOrientation(Orientation());
    FillParent(progressBar);
    ForceResize();
}

void NSliderBar::OnStart() {
    // The progress bar keeps its own orientation and inversion, so both are copied again before
    // the first fill.
    if (progressBar) {
        progressBar->SetOrientation(Orientation());
        progressBar->SetInvert(Invert());
    }
    // While steps are dragged, too.
    SafeSubscribe(this, StepChanged, Bind<&NSliderBar::UpdateProgressBarPosition>(this));
    // The base start may settle the slider on a step, so the StepChanged handler has to be
    // subscribed before it.
    NScrollBar::OnStart();
    UpdateProgressBarPosition();
}

// Up to the middle of the slider.
void NSliderBar::UpdateProgressBarPosition() {
    // The base CreateContent already places the slider, which leads here before the progress bar
    // has been made.
    if (!progressBar)
        return;
    const float place = useSteps && ClampToSteps() ? StepPosition() : Position();
    // With a size of 0.05, places 0, 0.5 and 1 give fills of 0.025, 0.5 and 0.975.
    progressBar->SetPosition(SliderSize() * 0.5f + (1 - SliderSize()) * place);
}

void NSliderBar::OnOrientationChanged() {
    NScrollBar::OnOrientationChanged();
    if (progressBar)
        progressBar->SetOrientation(Orientation());
}

void NSliderBar::OnInvertChanged() {
    NScrollBar::OnInvertChanged();
    if (progressBar)
        progressBar->SetInvert(Invert());
    // Position() reads the other way round after the inversion, and with clamped steps the base
    // call does not reach OnPositionChanged.
    UpdateProgressBarPosition();
}

void NSliderBar::OnPositionChanged() {
    NScrollBar::OnPositionChanged();
    UpdateProgressBarPosition();
}

// The fill ends below the slider, which may stand between two steps of its own: it takes no steps over.
void NSliderBar::OnUseStepsChanged() { UpdateProgressBarPosition(); }
void NSliderBar::OnNumberOfStepsChanged() { UpdateProgressBarPosition(); }
void NSliderBar::OnCurrentStepChanged() { UpdateProgressBarPosition(); }

// --- Within bounds ---

void BoundedSliderBar::CreateContent() {
    NSliderBar::CreateContent();
    boundGroup = GuiUtil::InstantiateNComponent<NGroup>(Ref<NGroup>(this), "Bounds");
    boundGroup->SetLayout<NVerticalLayout>();
    FillParent(boundGroup);
    // Created in the order in which they lie along the track, since the layout of the group lines
    // them up.
    for (Ref<NComponent>* area : {&leftArea, &centralArea, &rightArea}) {
        *area = GuiUtil::InstantiateNComponent<NComponent>(boundGroup, "Untitled");
        (*area)->SetWidget<UISprite>();
        AddRelativeSettings(*area);
    }
    UpdateLayout();
}

void BoundedSliderBar::OnStart() {
    NSliderBar::OnStart();
    UpdateLayout();
}

void BoundedSliderBar::AddRelativeSettings(const Ref<NComponent>& area) { area->AddSettings<NRelativeSettings>(); }

// A right bound below the left one is raised to it: 0.6 and 0.4 become 0.6 and 0.6. The slider
// itself is not moved here.
void BoundedSliderBar::SetBounds(float left, float right) {
    if (left < 0 || left > 1 || right < 0 || right > 1)
        return;
    leftBound = left;
    rightBound = std::max(left, right);
    UpdateLayout();
}

// With the default bounds, 0.1 becomes 0.3 and 0.9 becomes 0.7. Drags arrive here through MoveBar,
// and so do track presses and the wheel when no steps are used.
void BoundedSliderBar::ChangeSliderPosition(float value) {
    NSliderBar::ChangeSliderPosition(value < leftBound ? leftBound : std::min(rightBound, value));
}

void BoundedSliderBar::UpdateLayout() {
    if (!boundGroup)
        return;
    if (IsHorizontal())
        boundGroup->SetLayout<NHorizontalLayout>();
    else
        boundGroup->SetLayout<NVerticalLayout>();
    // The defaults give shares of 0.3, 0.3 and 0.4, which fill the track exactly.
    UpdateBoundComponent(leftArea, leftBound);
    UpdateBoundComponent(rightArea, 1 - rightBound);
    UpdateBoundComponent(centralArea, rightBound - leftBound);
    boundGroup->ForceResize();
}

void BoundedSliderBar::UpdateBoundComponent(const Ref<NComponent>& component, float area) {
    if (!component)
        return;
    // An area without any share is hidden and taken out of the layout, as the left one is for a
    // left bound of 0.
    const bool isThere = !Approximately(area, 0);
    component->SetVisibleAndIncludeInLayout(isThere);
    const Ref<NRelativeSettings> settings = component->LayoutSettings().As<NRelativeSettings>();
    if (!isThere || !settings)
        return;
    settings->Width.SetRelative(IsHorizontal() ? area : 1);
    settings->Height.SetRelative(IsHorizontal() ? 1 : area);
}

void BoundedSliderBar::OnOrientationChanged() {
    NSliderBar::OnOrientationChanged();
    UpdateLayout();
}

void BoundedSliderBar::OnInvertChanged() {
    NSliderBar::OnInvertChanged();
    // The bounds are mirrored: 0.2 and 0.7 become 0.3 and 0.8. The old left bound is kept because
    // the next line overwrites it before it is needed.
    const float left = leftBound;
    leftBound = 1 - rightBound;
    rightBound = 1 - left;
    UpdateLayout();
}
