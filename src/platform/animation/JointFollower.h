#pragma once

#include "platform/base/Reflect.h"
#include "platform/scene/Component.h"

#include <string>

class Animator;

// Keeps its object at a joint of the skeleton that an Animator above it moves; also at every physics step, so that
// kinematic bodies here and below push with the speed of the move.
class JointFollower final : public Component {
public:
    const std::string& JointName() const { return joint; }
    void SetJointName(std::string value);

protected:
    void HandleEnable() override;
    void HandleDisable() override;

private:
    friend class Animator;

    void FindJoint();

    std::string joint;
    int index = -1;
    Ref<Animator> animator;

    REFLECTED(JointFollower);
};
