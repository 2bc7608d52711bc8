#include "match/targets/SpecialTargetController.h"

#include "platform/physics/Collider.h"

DESCRIBE(SpecialTargetController) { type.Base<Component>(); }

void SpecialTargetController::HandleTriggerEnter(Collider& other) {
    if (other.Name() == "Ball")
        OnTargetHit.Dispatch(targetInfo);
}
