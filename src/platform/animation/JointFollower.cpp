/*
 * Ties an object to a joint by entering itself in the list of the Animator above, which then does
 * the moving. The joint's name is turned into an index when the follower is enabled, when the name
 * changes and when the animator restarts.
 */
#include "platform/animation/JointFollower.h"

#include "platform/animation/Animator.h"
#include "platform/base/Exception.h"
#include "platform/scene/SceneObject.h"

#include <algorithm>

void JointFollower::SetJointName(std::string value) {
    joint = std::move(value);
    if (animator)
        FindJoint();
}

void JointFollower::HandleEnable() {
    animator = GetSceneObject().GetComponentInParent<Animator>();
    if (!animator)
        throw InvalidOperationException("No animator moves the joint that \"" + Name() + "\" follows");
    animator->followers.push_back(this);
    FindJoint();
}

void JointFollower::HandleDisable() {
    // The animator holds plain pointers, so the follower must leave the list before it goes.
    if (animator)
        std::erase(animator->followers, this);
    animator = {};
}

void JointFollower::FindJoint() {
    const Skeleton* skeleton = animator->Controller() ? animator->Controller()->GetSkeleton() : nullptr;
    // Reset first, so that a failed search leaves no old index for the animator to use.
    index = -1;
    if (!skeleton || joint.empty())
        return;
    const auto found = std::find_if(skeleton->joints.begin(), skeleton->joints.end(),
                                    [this](const Joint& one) { return one.name == joint; });
    if (found == skeleton->joints.end())
        throw KeyNotFoundException("\"" + Name() + "\" follows the missing joint \"" + joint + "\"");
    index = int(found - skeleton->joints.begin());
}

DESCRIBE(JointFollower) { type.Base<Component>().PrivateField("joint", &JointFollower::joint); }
