#pragma once

#include <array>

#include "engine/animation/Pose.h"

namespace Corvane::Engine {

enum class Bone {
    Pelvis,
    Spine,
    Chest,
    Shoulders,
    Neck,
    Head,
    LeftUpperArm,
    LeftForearm,
    LeftHand,
    RightUpperArm,
    RightForearm,
    RightHand,
    LeftThigh,
    LeftShin,
    LeftFoot,
    RightThigh,
    RightShin,
    RightFoot,
    MouthCorners,
};
inline constexpr int kBoneCount = 19;

/// The transforms of all bones, relative to the body's object. The origin of each bone is the joint that connects it to
/// its parent bone. Arm and leg bones point along their own -y axis.
using BoneMatrices = std::array<Mat4, kBoneCount>;

/// Computes the bone transforms of a pose, using inverse kinematics for arms and legs. A limb that can't reach its
/// target is stretched out towards it.
void SolveSkeleton(const Pose& pose, BoneMatrices& bones);
/// Recomputes only the legs in `bones`. Sufficient if only the feet of the pose have changed.
void SolveLegs(const Pose& pose, BoneMatrices& bones);
/// Recomputes only the corners of the mouth in `bones`. Call this after turning the head.
void SolveMouth(const Pose& pose, BoneMatrices& bones);
/// The transforms of the bind pose, in which character meshes are modelled: standing upright, with arms and legs
/// spread.
const BoneMatrices& BindPose();
const Pose& UnsolvedBindPose();

}  // namespace Corvane::Engine
