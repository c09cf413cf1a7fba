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
};
inline constexpr int kBoneCount = 18;

/// The transforms of all bones, relative to the body's object. The origin of a bone is the joint where it begins. Arm
/// and leg bones point along their own -y axis.
using BoneMatrices = std::array<Mat4, kBoneCount>;

/// Computes the bone transforms of a pose. Uses inverse kinematics to place the ankles and wrists. If a target is out
/// of reach, the limb is stretched towards it.
void SolveSkeleton(const Pose& pose, BoneMatrices& bones);
/// Recomputes only the legs in `bones`. Sufficient if only the feet of the pose have changed.
void SolveLegs(const Pose& pose, BoneMatrices& bones);
/// Returns the bones of the pose in which character meshes are modelled: standing upright, with arms and legs spread.
const BoneMatrices& BindPose();
const Pose& UnsolvedBindPose();

}  // namespace Corvane::Engine
