#pragma once

#include "match/targets/SpecialTargetController.h"

#include <vector>

// Puts up the special targets of a shot. No match has any so far.
class SpecialTargetSpawnController final : public Component {
    REFLECTED(SpecialTargetSpawnController);

public:
    using Info = SpecialTargetController::Info;

    Kavrin::Util::BaseLib::NDelegate<Info> OnSpecialTargetHit;

    void OnScenarioStarted(const std::vector<Info>& specialTargets);
    void OnScenarioFinished();
    // Only those on the bar exist.
    void SpawnTarget(const Info& targetInfo);

private:
    void OnTargetHit(Info targetInfo) { OnSpecialTargetHit.Dispatch(targetInfo); }

    Ref<SpecialTargetController> sphereTarget;
    Ref<SpecialTargetController> boxTarget;
    std::vector<Ref<SpecialTargetController>> targets;
};
