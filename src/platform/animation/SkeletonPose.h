#pragma once

#include "platform/animation/Skeleton.h"

// Where all joints of a skeleton stand, each seen from its parent.
using SkeletonPose = std::vector<JointPose>;

void RestPose(const Skeleton& skeleton, SkeletonPose& pose);
// The time counts from the clip's start; before and after it the ends hold.
void SamplePose(const Skeleton& skeleton, const SkeletonClip& clip, float time, SkeletonPose& pose);
// Moves the pose towards another one: 0 changes nothing, 1 makes them equal.
void BlendPose(SkeletonPose& pose, const SkeletonPose& other, float weight);

// Where each joint stands in the space of the skeleton's object.
void PlaceJoints(const Skeleton& skeleton, const SkeletonPose& pose, std::vector<Matrix4x4>& placements);
