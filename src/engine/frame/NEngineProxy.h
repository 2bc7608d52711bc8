#pragma once

#include "engine/singletons/GenericBehaviourSingleton.h"
#include "platform/scene/Routine.h"

namespace Kavrin::Util::EngineLib {

// The one component through which the engine's callbacks reach NEngineEvents. Made by the start-up; before it exists
// nothing is raised.
class NEngineProxy final : public Singleton::GenericBehaviourSingleton<NEngineProxy> {
public:
    // Called by name from the device's side.
    void ExecuteByNativeCode(const std::string& callbackIdDollarParameter);

protected:
    void Init() override;
    void HandleEnable() override;
    void HandleDisable() override;
    void HandleUpdate() override;
    void HandleLateUpdate() override;
    void HandleFocus(bool hasFocus) override;
    void HandlePause(bool isPaused) override;
    void HandleQuit() override;

private:
    Routine RaiseEndOfFrame();

    RoutineHandle endOfFrameLoop;

    REFLECTED(NEngineProxy);
};

} // namespace Kavrin::Util::EngineLib
