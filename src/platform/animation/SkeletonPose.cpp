/*
 * Computes skeleton poses in steps: sample a clip over the rest pose, blend poses joint by joint,
 * then turn the result into matrices in the space of the skeleton's object. Poses are indexed like
 * the skeleton's joints throughout.
 */
#include "platform/animation/SkeletonPose.h"

#include <algorithm>
#include <cmath>

namespace {

Vector3 Between(const Vector3& a, const Vector3& b, float t) { return LerpUnclamped(a, b, t); }
// Keys that are close together need no even turn, which costs more.
Quaternion Between(const Quaternion& a, const Quaternion& b, float t) {
    // For unit quaternions the dot product is the cosine of half the turn between them, so 0.99 is
    // about 16 degrees. The sign is dropped since q and -q are the same rotation.
    return std::abs(Dot(a, b)) > 0.99f ? Lerp(a, b, t) : Slerp(a, b, t);
}

// With keys at 0, 0.5 and 1, time 0.6 finds the key at 1 and goes 0.2 of the way from the one
// before. Outside the keys the nearest value holds. Without keys the result keeps what it had.
template <class T>
void Sample(const std::vector<float>& times, const std::vector<T>& values, float time, T& result) {
    if (times.empty())
        return;
    const auto next = std::upper_bound(times.begin(), times.end(), time);
    const auto index = std::size_t(next - times.begin());
    if (next == times.begin())
        result = values.front();
    else if (next == times.end())
        result = values.back();
    else
        result = Between(values[index - 1], values[index], (time - times[index - 1]) / (times[index] - times[index - 1]));
}

} // namespace

void RestPose(const Skeleton& skeleton, SkeletonPose& pose) {
    pose.resize(skeleton.joints.size());
    for (std::size_t i = 0; i < pose.size(); ++i)
        pose[i] = skeleton.joints[i].rest;
}

void SamplePose(const Skeleton& skeleton, const SkeletonClip& clip, float time, SkeletonPose& pose) {
    // Tracks may leave out joints or parts, which then keep these values.
    RestPose(skeleton, pose);
    for (const JointTrack& track : clip.tracks) {
        JointPose& joint = pose[std::size_t(track.joint)];
        Sample(track.positionTimes, track.positions, time, joint.position);
        Sample(track.rotationTimes, track.rotations, time, joint.rotation);
        Sample(track.scaleTimes, track.scales, time, joint.scale);
    }
}

// Both poses must belong to the same skeleton. Weight 0 keeps the first, 1 replaces it.
void BlendPose(SkeletonPose& pose, const SkeletonPose& other, float weight) {
    for (std::size_t i = 0; i < pose.size(); ++i) {
        pose[i].position = Lerp(pose[i].position, other[i].position, weight);
        pose[i].rotation = Lerp(pose[i].rotation, other[i].rotation, weight);
        pose[i].scale = Lerp(pose[i].scale, other[i].scale, weight);
    }
}

void PlaceJoints(const Skeleton& skeleton, const SkeletonPose& pose, std::vector<Matrix4x4>& placements) {
    placements.resize(pose.size());
    for (std::size_t i = 0; i < pose.size(); ++i) {
        const Matrix4x4 own = Matrix4x4::TRS(pose[i].position, pose[i].rotation, pose[i].scale);
        const int parent = skeleton.joints[i].parent;
        // Works in one pass because parents come before their children, so the parent's matrix is
        // already complete.
        placements[i] = parent < 0 ? own : placements[std::size_t(parent)] * own;
    }
}
