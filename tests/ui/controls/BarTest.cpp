/*
 * Moves bars, toggles, check boxes and steppers by setter or by a played finger and checks what
 * they then show and report. Counters are subscribed before the change they are to see, so earlier
 * changes don't enter their totals. Bar positions run from 0 to 1 and are held against the pixel
 * places of fill or handle.
 */
#include "ControlTest.h"

#include "platform/scene/Time.h"
#include "ui/controls/NCheckBox.h"
#include "ui/controls/NIncrementer.h"
#include "ui/controls/NLabel.h"
#include "ui/controls/ToggleButton.h"
#include "ui/controls/bars/NSliderBar.h"

class Bars : public ControlTest {};
class Choices : public ControlTest {};

TEST_F(Bars, FillFromEitherEnd) {
    const Ref<NProgressBar> bar = Place<NProgressBar>("ui/progress", 100, 100);
    bar->SetPosition(0.25f);
    const Ref<NComponent> fill = bar->ProgressComponent();
    // The fill is measured against its own parent, not the bar: at 0.25 it takes a quarter of that
    // width, and inverted it starts at 1 - 0.25 = 0.75 of it.
    const float room = fill->Parent()->Width();
    EXPECT_NEAR(fill->Width(), room / 4, 0.1f);
    EXPECT_NEAR(fill->X(), 0, 0.1f);
    bar->SetInvert(true);
    EXPECT_NEAR(fill->X(), room * 0.75f, 0.1f);
    bar->SetWidth(300);
    EXPECT_NEAR(fill->Width(), fill->Parent()->Width() / 4, 0.1f);
    EXPECT_NEAR(fill->X(), fill->Parent()->Width() * 0.75f, 0.1f);
}

TEST_F(Bars, ShowAGainThatGoesRound) {
    const Ref<NAnimatedProgressBar> bar = Place<NAnimatedProgressBar>("ui/animated_progress", 100, 100);
    // The expected places show a wrap at 1: from 0.8 on by 0.5 is 1.3, which shows as 0.3, and on
    // by 0.3 gives 0.6, where the bar stays.
    bar->Animate(0.8f, 0.5f, 0.3f, Time::SinceStart());
    EXPECT_FLOAT_EQ(bar->Position(), 0.8f);
    Step(121);
    EXPECT_NEAR(bar->Position(), 0.3f, 0.02f);
    Step(121);
    EXPECT_NEAR(bar->Position(), 0.6f, 0.02f);
    Step(130);
    EXPECT_FALSE(bar->AnimationInProgress());
    EXPECT_NEAR(bar->Position(), 0.6f, 0.001f);
    // All of it is long over.
    bar->Animate(0.8f, 0.5f, 0.3f, -100);
    EXPECT_NEAR(bar->Position(), 0.6f, 0.001f);
}

TEST_F(Bars, SlidersFollowTheFinger) {
    const Ref<NSliderBar> slider = Place<NSliderBar>("ui/slider", 100, 100);
    // The handle can travel only the width it leaves free, so its X divided by this is the
    // position.
    const float way = slider->Width() * (1 - slider->SliderSize());
    const auto changes = Count(slider, NBaseBar::BarPositionChanged);
    Play("0 press Handle; 0.1 move 0.3 0.9; 0.2 move 0.5 0.9; 0.3 release");
    const float middle = slider->X() + slider->SliderComponent()->X() + slider->SliderComponent()->Width() / 2;
    EXPECT_NEAR(middle, 400, 12); // but for the way before a drag begins
    EXPECT_NEAR(slider->SliderComponent()->X() / way, slider->Position(), 0.01f);
    EXPECT_GT(*changes, 0);

    slider->InitSliderSteps(0, 4);
    const auto steps = Count(slider, NBaseBar::StepChanged);
    // With steps 0 to 4 the handle ends at the exact place of step 2, at 2 / 4 = 0.5, instead of
    // where the finger let go.
    Play("0 press Handle; 0.1 move 0.3 0.9; 0.2 move 0.45 0.9; 0.3 release");
    EXPECT_EQ(slider->CurrentStep(), 2);
    EXPECT_FLOAT_EQ(slider->Position(), 0.5f);
    EXPECT_NEAR(slider->SliderComponent()->X(), way / 2, 1);
    EXPECT_GE(*steps, 2);

    const Ref<BoundedSliderBar> bounded = Place<BoundedSliderBar>("ui/bounded_slider", 100, 300);
    bounded->SetBounds(0.2f, 0.6f);
    // A pair with a lower bound below 0 is refused as a whole: the limits stay 0.2 and 0.6.
    bounded->SetBounds(-0.1f, 0.5f);
    bounded->MoveBar(10'000);
    EXPECT_FLOAT_EQ(bounded->Position(), 0.6f);
    bounded->MoveBar(-10'000);
    EXPECT_FLOAT_EQ(bounded->Position(), 0.2f);
}

TEST_F(Bars, FindTheNearestStep) {
    const Ref<NScrollBar> bar = Place<NScrollBar>("ui/scroll_bar", 100, 100);
    bar->InitSliderSteps(0, 4);
    EXPECT_EQ(bar->FindClosestPoint(0.5f), 2);
    bar->SetCurrentStep(7);
    EXPECT_EQ(bar->CurrentStep(), 4);
    EXPECT_FLOAT_EQ(bar->Position(), 1);
    bar->SetNumberOfSteps(3);
    EXPECT_EQ(bar->FindClosestPoint(0.5f), 1);
}

TEST_F(Choices, TellEachClickOnce) {
    const Ref<ToggleButton> toggle = Place<ToggleButton>("ui/toggle", 100, 100);
    const auto toggled = Count(toggle, ToggleButton::ToggleButtonStateChanged);
    Play("0 tap Track");
    EXPECT_TRUE(toggle->ButtonTurnOn());
    // Setting the state it already has raises no event, nor does ManualButtonToggle(false), so
    // only the tap is counted.
    toggle->SetButtonTurnOn(true);
    toggle->ManualButtonToggle(false);
    EXPECT_EQ(*toggled, 1);

    const Ref<NCheckBox> box = Place<NCheckBox>("ui/check_box", 100, 300);
    const auto checked = Count(box, NCheckBox::StateChanged);
    // The box starts out checked, so a tap on its label clears it. With SignOnly the label no
    // longer counts and the tap on Box sets it again: two changes in three taps.
    Play("0 tap Label");
    EXPECT_FALSE(box->IsChecked());
    EXPECT_FALSE(box->CheckmarkSign()->Visible());
    box->SetClickMode(NCheckBox::CheckBoxClickMode::SignOnly);
    Play("0 tap Label; 0.2 tap Box");
    EXPECT_TRUE(box->IsChecked());
    EXPECT_EQ(*checked, 2);
}

TEST_F(Choices, SteppersStopAtTheirEnds) {
    const Ref<NStepper> stepper = Place<NStepper>("ui/stepper", 100, 100);
    stepper->SetMaxValue(3);
    Play("0 tap More; 0.3 tap More; 0.6 tap More; 0.9 tap More");
    EXPECT_EQ(stepper->Value(), 3);
    EXPECT_EQ(stepper->ValueLabel()->Label()->Text(), "3");
    EXPECT_FALSE(stepper->IncrementButton()->Enabled());
    EXPECT_TRUE(stepper->DecrementButton()->Enabled());
    const auto changes = Count(stepper, NIncrementer::ValueChanged);
    // Lowering the maximum below the value pulls the value from 3 down to 2, with one event.
    stepper->SetMaxValue(2);
    EXPECT_EQ(stepper->ValueLabel()->Label()->Text(), "2");
    EXPECT_EQ(*changes, 1);

    const Ref<NRangeStepper> range = Add<NRangeStepper>(page, "Range");
    range->SetDataProvider({10, 20, 30});
    EXPECT_FALSE(range->DecrementButton()->Enabled());
    // An index past the end lands on the last item, whereas an empty set of values throws.
    range->SetSelectedIndex(7);
    EXPECT_EQ(range->Value(), 30);
    EXPECT_FALSE(range->IncrementButton()->Enabled());
    EXPECT_ANY_THROW(range->SetDataProvider({}));
}
