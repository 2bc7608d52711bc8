#pragma once

#include "engine/components/BehaviourProxy.h"
#include "gameworld/login/LoginEvents.h"

class NProgressBar;

// Shows how far the login is. Within a step the bar keeps moving, ever slower.
class ProgressBarController final : public Kavrin::Util::EngineLib::BehaviourProxy {
public:
    static constexpr float ProgressFullProgress = 1;
    static constexpr float AvailableProgress = 0.95f;     // until the login is done
    static constexpr float StepProgressFinishTime = 0.1f; // seconds

    void FinishProgress(Action callback);

protected:
    void HandleStart() override;

private:
    static constexpr int numberOfSteps = int(LoginProgress::FinishLogin) + 1;
    static constexpr float stepLength = AvailableProgress / numberOfSteps;

    void OnProgressChanged(LoginEvents::EventManager::EventArgs& args);
    void FinishStep(float target, Action callback);
    void AnimateStep(float start, float target);
    void StopAnimation();
    void ShowPosition(float value);

    Ref<Kavrin::Util::EngineLib::BehaviourProxyEventDispatcher> eventDispatcher;
    Ref<NProgressBar> progressBar;
    int currentStep = -1;
    Ptr<Kavrin::Util::EngineLib::NAnimation> progressAnimation;

    REFLECTED(ProgressBarController);
};
