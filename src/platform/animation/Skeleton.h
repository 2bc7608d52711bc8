#pragma once

#include "platform/math/Matrix4x4.h"

#include <span>
#include <string>
#include <vector>

// Where a joint stands, seen from its parent.
struct JointPose {
    Vector3 position;
    Quaternion rotation;
    Vector3 scale{1, 1, 1};
};

struct Joint {
    std::string name;
    int parent = -1; // always before its children
    JointPose rest;
    // From the skin's vertices to the joint at rest.
    Matrix4x4 inverseBind;
};

// The joints of a model that skins hang on, in the order in which vertices name them.
struct Skeleton {
    std::vector<Joint> joints;
};

// Keys of one joint. A part without keys stays as it is at rest. Straight between the keys.
struct JointTrack {
    int joint = 0;
    std::vector<float> positionTimes;
    std::vector<Vector3> positions;
    std::vector<float> rotationTimes;
    std::vector<Quaternion> rotations;
    std::vector<float> scaleTimes;
    std::vector<Vector3> scales;
};

// A move of a skeleton, as the model's file has it.
struct SkeletonClip {
    std::string name;
    float length = 0;
    std::vector<JointTrack> tracks;
};

// Who moves a skeleton, for those who draw its skin: the first one on the renderer's object or above it.
class ISkeletonPose {
public:
    virtual ~ISkeletonPose() = default;

    // One for each joint: from the skin's vertices into the space of the object that this stands on. Empty while
    // nothing moves the skeleton.
    virtual std::span<const Matrix4x4> BoneMatrices() const = 0;
};
