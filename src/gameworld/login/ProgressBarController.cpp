#include "gameworld/login/ProgressBarController.h"

#include "core/easing/EasingFunctions.h"
#include "engine/frame/NEngineEvents.h"
#include "ui/controls/bars/NProgressBar.h"

#include <cmath>

using Kavrin::Util::Easing::EasingFunctions;
using Kavrin::Util::EngineLib::NAnimator;
using Kavrin::Util::EngineLib::NEngineEvents;

DESCRIBE(ProgressBarController) {
    type.Base<BehaviourProxy>()
        FIELDS(ProgressBarController, eventDispatcher, progressBar);
}

void ProgressBarController::HandleStart() {
    ShowPosition(0);
    SafeSubscribe(eventDispatcher, LoginEvents::LoginProgressChanged,
                  Bind<&ProgressBarController::OnProgressChanged>(this));
    SafeSubscribe(NEngineEvents::ApplicationEnteredBackground(), Bind<&ProgressBarController::StopAnimation>(this));
}

void ProgressBarController::OnProgressChanged(LoginEvents::EventManager::EventArgs& args) {
    const LoginProgress progress = static_cast<const LoginProgressChangedArgs&>(args).LoginProgress;
    if (progress == LoginProgress::FinishLogin)
        return FinishStep(ProgressFullProgress, nullptr);
    if (progress == LoginProgress::ProgressStopped)
        return StopAnimation();
    const int step = int(progress);
    if (step == currentStep)
        return;
    const bool isNext = step > std::exchange(currentStep, step);
    const float start = stepLength * float(step);
    const float target = start + stepLength;
    if (isNext && step > 0)
        FinishStep(start, Bind(this, [this, start, target] { AnimateStep(start, target); }));
    else
        AnimateStep(start, target);
}

void ProgressBarController::FinishProgress(Action callback) {
    FinishStep(ProgressFullProgress, std::move(callback));
}

void ProgressBarController::FinishStep(float target, Action callback) {
    StopAnimation();
    if (progressBar)
        progressAnimation = AddAnimation(Bind<&ProgressBarController::ShowPosition>(this), EasingFunctions::Linear,
                                         progressBar->Position(), target, StepProgressFinishTime,
                                         StepProgressFinishTime, 0.0f, AnimationType::Once, std::move(callback));
}

// Half of the way in the first second, four fifths after three; it never gets there.
void ProgressBarController::AnimateStep(float start, float target) {
    static constexpr float Long = 100000; // seconds
    StopAnimation();
    ShowPosition(start);
    if (progressBar)
        progressAnimation =
            AddAnimation(Bind(this,
                              [this, start, target](float seconds) {
                                  ShowPosition(start + (target - start) * std::atan(seconds) / EasingFunctions::PIhalf);
                              }),
                         EasingFunctions::Linear, 0.0f, Long, Long);
}

void ProgressBarController::StopAnimation() {
    NAnimator::StopAndClearAnimation(progressAnimation, true);
}

void ProgressBarController::ShowPosition(float value) {
    if (progressBar)
        progressBar->SetPosition(value);
}
