/*
 * Runs fades, scalings, rising labels and waiting routines on one small component and checks
 * values part of the way through as well as at the end. Time moves only by Step, mostly in frames
 * of 0.1 s, so the expected state follows from the number of frames. Finished animations add a
 * word to a shared string, which shows both which callbacks ran and in what order.
 */
#include "../InterfaceTest.h"

#include "ui/effects/AnimationSemaphore.h"
#include "ui/effects/ComponentEffects.h"
#include "ui/effects/DingLabelAddon.h"
#include "ui/effects/FadeAnimator.h"
#include "ui/effects/ScalingAnimations.h"
#include "ui/layout/NAbsoluteLayout.h"

namespace {

class Effects : public InterfaceTest {
protected:
    // Keeps only the pointer, so the text has to outlive the callback, as string literals do.
    Callback<void()> Note(const char* what) {
        return Bind(this, [this, what] { told += what; });
    }

    Ref<NRoot> root = MakeRoot();
    Ref<NComponent> component = Add(root, "A", 10, 20, 100, 50);
    std::string told;
};

TEST_F(Effects, FadeOneWayAtATime) {
    component->SetAlpha(0.5f);
    EXPECT_TRUE(FadeAnimator::FadeIn(component, 1, 0, Note("in ")));
    // A second fade in the same direction is refused, and its callback never runs.
    EXPECT_FALSE(FadeAnimator::FadeIn(component, 1, 0, Note("refused ")));
    Step(3, 0.1);
    EXPECT_TRUE(FadeAnimator::IsFadingIn(component));
    // The opposite direction takes over from the running fade, whose "in " is then never told.
    EXPECT_TRUE(FadeAnimator::FadeOut(component, 1, 0, Note("out ")));
    EXPECT_TRUE(FadeAnimator::IsFadingOut(component));
    Step(12, 0.1);
    EXPECT_FLOAT_EQ(component->Alpha(), 0);
    EXPECT_FALSE(FadeAnimator::IsFading(component));
    // Nothing is left to fade, so the answer is false, yet the callback runs at once. A caller
    // that waits for it isn't left hanging, unlike one refused because of a running fade.
    EXPECT_FALSE(FadeAnimator::FadeOut(component, 1, 0, Note("there ")));
    EXPECT_TRUE(FadeAnimator::FadeIn(component, 0, 0, Note("now ")));
    EXPECT_FLOAT_EQ(component->Alpha(), 1);
    EXPECT_EQ(told, "out there now ");
    EXPECT_FALSE(FadeAnimator::FadeIn(nullptr, 1));

    // From half way it takes half of the time.
    component->SetAlpha(0.5f);
    FadeAnimator::FadeOut(component, 1);
    // The duration of 1 s is meant for the whole way from 1 to 0. Starting at 0.5 the fade needs
    // 0.5 s, so these 0.6 s are enough.
    Step(6, 0.1);
    EXPECT_FALSE(FadeAnimator::IsFading(component));

    FadeAnimator::FadeIn(component, 1);
    // The fade is still under way when its component goes, and the following frames must pass
    // without reaching for it.
    Destroy(&component->GetSceneObject());
    Step(3);
}

TEST_F(Effects, ChangeWhatIsShownWhileItIsUnseen) {
    int shown = 1;
    const auto change = [&](int value) {
        return FadeAnimator::FadeAndSet<int>(
            component, value, [&] { return shown; },
            [&](const int& next) {
                // The value may change only between fading out and fading in, so the check sits
                // inside the setter.
                shown = next;
                EXPECT_FLOAT_EQ(component->Alpha(), 0);
            },
            0.5f, 0.5f, Note("done "));
    };
    // False means there is nothing to do: 1 is already shown, and further down 2 is already on its
    // way. The 3 comes after 0.3 s, within the 0.5 s of fading out, and replaces the 2, so only
    // one "done " is told.
    EXPECT_FALSE(change(1));
    EXPECT_TRUE(change(2));
    EXPECT_FALSE(change(2));
    Step(3, 0.1);
    EXPECT_TRUE(change(3));
    Step(20, 0.1);
    EXPECT_EQ(shown, 3);
    EXPECT_EQ(told, "done ");
    EXPECT_FLOAT_EQ(component->Alpha(), 1);
}

TEST_F(Effects, ScaleAroundAPoint) {
    ScalingAnimations::BounceIn(component, 0.5f, 1, 0.5f, Note("done"));
    // Scaled to half around its centre, the component moves in by a quarter of its size: 10 + 100
    // / 4 = 35 and 20 + 50 / 4 = 32.5.
    EXPECT_FLOAT_EQ(component->X(), 35);
    EXPECT_FLOAT_EQ(component->Y(), 32.5f);
    EXPECT_FALSE(ScalingAnimations::BounceIn(component, 0.2f, 1, 0.5f));
    Step(10, 0.1);
    EXPECT_EQ(told, "done");
    EXPECT_FLOAT_EQ(component->X(), 10);
    EXPECT_FLOAT_EQ(component->GetTransform().LocalScale().x, 1);

    ComponentEffects::BounceOnce(component);
    Step(1, 0.1);
    EXPECT_GT(component->GetTransform().LocalScale().x, 1.1f);
    Step(3, 0.1);
    EXPECT_NEAR(component->GetTransform().LocalScale().x, 1, 1e-4f);
    EXPECT_FALSE(ComponentEffects::FlashOnce(component, Color::White, Color::Red));
}

TEST_F(Effects, TextsRiseAndAreGone) {
    const Ref<NGroup> group = Add<NGroup>(root, "Group", 100, 500, 200, 100);
    group->SetLayout<NAbsoluteLayout>();
    const Ref<DingLabelAddon> ding = DingLabelAddon::Ding("Level up!", group);
    const Ref<NComponent> text = ding->MyComponent();
    EXPECT_EQ(text->Name(), "DingLabel Level...");
    Step();
    const float start = text->Y();
    Step(12, 0.1);
    EXPECT_LT(text->Y(), start - 40);
    EXPECT_LT(text->Alpha(), 0.5f);
    // The label is centred in its group whatever its own width: half of 200 is 100.
    EXPECT_NEAR(text->X() + text->Width() / 2, 100, 0.1f);
    Step(15, 0.1);
    // Both references turn false by themselves once the label has destroyed its object.
    EXPECT_FALSE(text || ding);
}

TEST_F(Effects, LetRoutinesWaitForThemAll) {
    const auto semaphore = MakePtr<Kavrin::Util::Routines::AnimationSemaphore>(component, 0);
    const RoutineHandle refused = component->StartRoutine(semaphore->FadeIn(1)); // it is there already
    Step(2);
    EXPECT_FALSE(refused.IsRunning());
    const RoutineHandle out = component->StartRoutine(semaphore->FadeOut(1));
    const RoutineHandle twice = component->StartRoutine(semaphore->FadeOut(1)); // under way, no count of its own
    const RoutineHandle longer =
        component->StartRoutine(semaphore->AddAnimation01(Bind(this, [](float) {}), Kavrin::Util::Easing::EasingFunctions::Linear, 1.5f));
    Step(12, 0.1);
    // After 1.2 s the fade of 1 s is over, but its routine still waits for the animation of 1.5 s
    // that shares the semaphore. At 1.7 s all of them have ended.
    EXPECT_TRUE(out.IsRunning() && longer.IsRunning());
    Step(5, 0.1);
    EXPECT_FALSE(out.IsRunning() || longer.IsRunning() || twice.IsRunning());
}

} // namespace
