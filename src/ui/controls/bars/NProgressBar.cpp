/*
 * Draws bar values as fills whose width or height is a share of their parent's content. A change
 * of position, size or invert leads to the virtual UpdateComponents, which sizes the fills through
 * UpdateComponent and then has PlaceFills lay out their parent. The double bar adds a second fill
 * with its own value. The animated bar plans up to three phases in Animate, one after another on
 * one clock: progress, addition, blend. These drive the ordinary position, so the main fill also
 * grows beneath the addition.
 */
#include "ui/controls/bars/NProgressBar.h"

#include "core/easing/EasingFunctions.h"
#include "platform/scene/Time.h"
#include "ui/components/GuiUtil.h"
#include "ui/layout/NAbsoluteLayout.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/render/core/GuiTools.h"
#include "ui/render/images/UISprite.h"

using Kavrin::Util::Easing::EasingFunctions;

DESCRIBE(NProgressBar) {
    type.Base<NBaseBar>().PrivateField("progressComponent", &NProgressBar::progressComponent);
}
DESCRIBE(NDoubleProgressBar) {
    type.Base<NProgressBar>()
        PRIVATE_FIELDS(NDoubleProgressBar, progress2Component, position2);
}
DESCRIBE(NAnimatedProgressBar) {
    type.Base<NProgressBar>()
        PRIVATE_FIELDS(NAnimatedProgressBar, additionComponent, progressTime, additionTime, blendTime);
}

// --- One value ---

void NProgressBar::CreateContent() {
    NBaseBar::CreateContent();
    // Written straight, past SetOrientation: there is no fill yet whose settings could be turned.
    orientation = BarOrientation::Horizontal;
    SetLayout<NAbsoluteLayout>();
    // Virtual, so a subclass has its own fills made here, before the first SetPosition sizes them.
    CreateProgressComponents();
    const Ref<NComponent> ground = GuiUtil::InstantiateNComponent<NComponent>(Ref<NGroup>(this), "Background");
    ground->SetWidget<UISprite>()->SetSpriteType(UIImageWidget::Type::Sliced);
    ground->SetIncludeInLayout(false);
    SetBackground(ground);
    NBaseComponent::Resize(200, 30);
    SetPosition(0.5f);
}

void NProgressBar::CreateProgressComponents() { progressComponent = CreateProgressComponent("Progress"); }

Ref<NComponent> NProgressBar::CreateProgressComponent(const std::string& name) {
    const Ref<NComponent> fill = GuiUtil::InstantiateNComponent<NComponent>(Ref<NGroup>(this), name);
    const Ref<UISprite> sprite = fill->SetWidget<UISprite>();
    sprite->SetSpriteType(UIImageWidget::Type::Sliced);
    sprite->SetFillStrategyIfTooSmall(UIImageWidget::FillStrategyIfTooSmall::Hide);
    sprite->SetDepth(GuiTools::CalculateNextHighestDepth(*this));
    const Ref<NLayoutSettings> settings = fill->AddSettings<NLayoutSettings>();
    // Three sides are pinned and the right one is left free, which suits a horizontal bar growing
    // from the left.
    for (NLayoutSize* offset : {&settings->TopOffset, &settings->BottomOffset, &settings->LeftOffset})
        offset->SetAbsolute(0);
    return fill;
}

void NProgressBar::OnStart() {
    NBaseBar::OnStart();
    UpdateComponents();
}

// A fill's length is stored in units, not as a share, so it has to be worked out again whenever
// the bar's size changes.
void NProgressBar::WidthChanged() {
    NBaseBar::WidthChanged();
    UpdateComponents();
}
void NProgressBar::HeightChanged() {
    NBaseBar::HeightChanged();
    UpdateComponents();
}
void NProgressBar::SizeChanged() {
    NBaseBar::SizeChanged();
    UpdateComponents();
}

void NProgressBar::UpdateComponents() {
    UpdateComponent(progressComponent, Position());
    PlaceFills();
}

// Belongs after the sizing: the parent's Resize puts the new sizes and offsets into effect.
void NProgressBar::PlaceFills() {
    if (const Ref<NGroup> room = ProgressComponentParent())
        room->Resize();
}

void NProgressBar::UpdateComponent(const Ref<NComponent>& fill, float progress) const {
    const Ref<NGroup> room = ParentOf(fill);
    const Ref<NLayoutSettings> settings = fill ? fill->LayoutSettings() : nullptr;
    if (!room || !settings)
        return;
    // With a content width of 200, a progress of 0.25 makes the fill 50 wide.
    if (IsHorizontal())
        fill->SetWidth(room->ContentWidth() * progress);
    else
        fill->SetHeight(room->ContentHeight() * progress);
    // One end is pinned at 0 and the other let go, so the fill grows from the pinned end. A
    // horizontal bar with invert lets go of the left and pins the right.
    NLayoutSize& start = IsHorizontal() ? settings->LeftOffset : settings->TopOffset;
    NLayoutSize& end = IsHorizontal() ? settings->RightOffset : settings->BottomOffset;
    (invert ? start : end).SetInactive();
    (invert ? end : start).SetAbsolute(0);
}

void NProgressBar::ChangeProgressComponentOrientation(const Ref<NComponent>& fill) {
    if (!fill)
        return;
    const Ref<NLayoutSettings> settings = fill->LayoutSettings();
    if (!settings)
        throw Exception("ProgressComponent of NProgressBar has to have NLayoutSettings");
    // The new orientation is already stored when this runs, so IsHorizontal tells where to turn
    // to, not where from.
    IsHorizontal() ? settings->RotateCounterClockwise() : settings->RotateClockwise();
    UpdateComponents();
}

void NProgressBar::OnOrientationChanged() {
    ChangeProgressComponentOrientation(progressComponent);
    NGroup::Resize();
}

// --- Two values ---

void NDoubleProgressBar::CreateProgressComponents() {
    // Made before the first value's fill, so that one takes its depth later and lies in front.
    progress2Component = CreateProgressComponent("Progress2");
    NProgressBar::CreateProgressComponents();
}

void NDoubleProgressBar::CreateContent() {
    NProgressBar::CreateContent();
    SetPosition2(0.75f);
}

void NDoubleProgressBar::SetPosition2(float value) {
    value = Clamp01(value);
    if (Approximately(value, position2))
        return;
    position2 = value;
    // Shares the hook of the first value, which redraws both fills. The event is a separate one
    // and carries position2.
    OnPositionChanged();
    PositionChangedArgs args(Ref<IEventDispatcher>(this), position2);
    Dispatch(BarPosition2Changed, args);
}

void NDoubleProgressBar::UpdateComponents() {
    // Sized first, because the base version ends with PlaceFills.
    UpdateComponent(progress2Component, position2);
    NProgressBar::UpdateComponents();
}

void NDoubleProgressBar::OnOrientationChanged() {
    ChangeProgressComponentOrientation(progress2Component);
    NProgressBar::OnOrientationChanged();
}

// --- What was won ---

static float Wrap(float value) { return value - std::floor(value); }

void NAnimatedProgressBar::CreateProgressComponents() {
    NProgressBar::CreateProgressComponents();
    additionComponent = CreateProgressComponent("Addition");
    progressComponent->Widget()->SetDepth(1);
    additionComponent->Widget()->SetDepth(2); // fades away above it
    // Stays hidden until UpdateAddition shows it. PlaceAddition skips it while hidden.
    additionComponent->SetVisible(false);
}

void NAnimatedProgressBar::UpdateComponents() {
    // Repeats the base steps instead of calling them, as the addition has to be placed between the
    // sizing and PlaceFills.
    UpdateComponent(progressComponent, Position());
    PlaceAddition();
    PlaceFills();
}

void NAnimatedProgressBar::OnOrientationChanged() {
    ChangeProgressComponentOrientation(additionComponent);
    NProgressBar::OnOrientationChanged();
}

bool NAnimatedProgressBar::AnimationInProgress() const {
    for (const Ptr<NAnimation>& animation : {progressAnimation, additionalAnimation, blendAnimation})
        if (animation && animation->IsPlaying())
            return true;
    return false;
}

void NAnimatedProgressBar::ShowProgress(float value) {
    // Sizes the fill first, so the size noted below is the new one. UpdateAddition moves the
    // position without noting it, so the addition keeps starting where the progress ended.
    SetPosition(value);
    if (progressComponent)
        progressComponentSize = {progressComponent->Width(), progressComponent->Height()};
}

void NAnimatedProgressBar::Animate(float startValue, float progressValue, float additionValue, double startTime) {
    // Stops what an earlier call left running. Each member is emptied before its Stop, so that
    // anything set off by Stop finds it null.
    for (Ptr<NAnimation>* animation : {&progressAnimation, &additionalAnimation, &blendAnimation})
        if (*animation)
            std::exchange(*animation, nullptr)->Stop(true);
    if (additionComponent) {
        // A blend that was cut short may have left it half faded.
        additionComponent->SetAlpha(1);
        additionComponent->SetVisible(false);
    }
    ShowProgress(startValue);

    // A phase without a value takes no time, and the next moves up. With the default times, a
    // start at 10 and no progress, the addition runs from 10 to 12 and the blend from 12 to 14.
    const double progressEnd = startTime + (progressValue > 0 ? progressTime : 0);
    const double additionEnd = progressEnd + (additionValue > 0 ? additionTime : 0);
    const double blendEnd = additionEnd + (additionValue > 0 ? blendTime : 0);
    const float reached = startValue + progressValue;
    // From 0.7 with 0.6 won, reached is 1.3 and rest is 0.3: the bar went round once, and the
    // addition begins at 0.3.
    const float rest = Wrap(reached);
    Play(progressAnimation, {startTime, progressEnd, startValue, reached}, EasingFunctions::EaseInSine,
         Bind(this, [this](float value) { ShowProgress(Wrap(value)); }),
         Bind(this, [this, rest](float) { ShowProgress(rest); }));
    const Callback<void(float)> addition = Bind<&NAnimatedProgressBar::UpdateAddition>(this);
    Play(additionalAnimation, {progressEnd, additionEnd, rest, rest + additionValue}, EasingFunctions::EaseOutSine, addition,
         addition);
    // The callbacks use additionComponent without asking again, so the blend is planned only if
    // there is one.
    if (additionComponent)
        Play(blendAnimation, {additionEnd, blendEnd, 1, 0}, EasingFunctions::EaseInOutSine,
             Bind(this,
                  [this](float value) {
                      // The main fill already has its full length underneath, so fading the
                      // addition uncovers it without a jump.
                      SetPosition(currentAdditionValue);
                      additionComponent->SetAlpha(value);
                  }),
             Bind(this, [this](float) {
                 additionComponent->SetVisible(false);
                 additionComponent->SetAlpha(1);
                 SetPosition(currentAdditionValue);
             }));
}

void NAnimatedProgressBar::Play(Ptr<NAnimation>& animation, const Phase& phase, const EaseFunction& easing,
                                Callback<void(float)> step, Callback<void(float)> completion) {
    const float length = float(phase.end - phase.start);
    // An empty phase is left out altogether; its completion is not called either.
    if (Approximately(length, 0))
        return;
    const double now = Time::SinceStart();
    // startTime may lie in the past. A phase that is already over goes straight to its end value,
    // and as Animate plans them in order, the later ones build on it.
    if (phase.end < now) {
        completion(phase.to);
        return;
    }
    // The wait is counted from now: a phase starting at 12, planned at 10.5, waits 1.5 seconds.
    animation = AddAnimation(step, easing, phase.from, phase.to, length, length, float(phase.start - now), AnimationType::Once,
                             Bind(this, [completion, end = phase.to] { completion(end); }));
}

void NAnimatedProgressBar::UpdateAddition(float value) {
    if (additionComponent)
        additionComponent->SetVisible(true);
    // Up to 1 the addition follows on from the fill: 0.8 extends it. At 1.2 it has gone round and
    // covers 0 to 0.2 instead.
    extendProgressComponent = value <= 1;
    // Exactly full is full, not empty.
    currentAdditionValue = Approximately(value, 1) ? 1 : Wrap(value);
    SetPosition(currentAdditionValue);
    // Needed besides SetPosition, which does nothing if the value is the same, while the addition
    // may just have become visible.
    UpdateComponents();
}

// Behind the fill: from where that ended, or from the bar's start once it has gone round.
void NAnimatedProgressBar::PlaceAddition() {
    if (!additionComponent || !additionComponent->Visible())
        return;
    // Gives the length from the bar's start and sets that offset to 0, so it has to run before the
    // corrections below.
    UpdateComponent(additionComponent, currentAdditionValue);
    if (!extendProgressComponent)
        return;
    const Ref<NLayoutSettings> settings = additionComponent->LayoutSettings();
    if (IsHorizontal()) {
        // Takes off the part the fill had reached. On a width of 200 with rest 0.3 and value 0.8,
        // 160 less 60 leaves 100, starting at 60.
        additionComponent->SetWidth(std::max(additionComponent->Width() - progressComponentSize.x, 0.0f));
        (invert ? settings->RightOffset : settings->LeftOffset).SetAbsolute(progressComponentSize.x);
    } else {
        additionComponent->SetHeight(std::max(additionComponent->Height() - progressComponentSize.y, 0.0f));
        (invert ? settings->BottomOffset : settings->TopOffset).SetAbsolute(progressComponentSize.y);
    }
}
