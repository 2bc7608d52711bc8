#include "match/targets/SpecialTargetSpawnController.h"

#include "platform/scene/SceneObject.h"

DESCRIBE(SpecialTargetSpawnController) {
    type.Base<Component>()
        PRIVATE_FIELDS(SpecialTargetSpawnController, sphereTarget, boxTarget);
}

void SpecialTargetSpawnController::OnScenarioStarted(const std::vector<Info>& specialTargets) {
    for (const Info& info : specialTargets)
        SpawnTarget(info);
}

void SpecialTargetSpawnController::SpawnTarget(const Info& targetInfo) {
    if (targetInfo.Type != SpecialTargetType::Crossbar)
        return;
    const Ref<SpecialTargetController> target = CloneComponent(*boxTarget);
    target->GetTransform().SetPosition({0, 2.44f, 0});
    target->GetTransform().SetLocalScale(targetInfo.Scale);
    targets.push_back(target);
    target->OnTargetHit += Bind<&SpecialTargetSpawnController::OnTargetHit>(this);
    target->TickStart(targetInfo);
}

void SpecialTargetSpawnController::OnScenarioFinished() {
    for (const Ref<SpecialTargetController>& target : targets) {
        target->OnTargetHit -= Bind<&SpecialTargetSpawnController::OnTargetHit>(this);
        Destroy(&target->GetSceneObject());
    }
    targets.clear();
}
