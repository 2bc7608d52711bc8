#include "settings/quality/ObjectDetailController.h"

#include "settings/quality/QualitySetup.h"

DESCRIBE(ObjectDetailController) {
    type.Base<BehaviourProxy>().Field("DetaiReductionlIndex", &ObjectDetailController::DetaiReductionlIndex);
}

void ObjectDetailController::HandleWake() {
    if (QualitySetup::Instance().ObjectDetailReduction >= DetaiReductionlIndex)
        Destroy(&GetSceneObject());
}
