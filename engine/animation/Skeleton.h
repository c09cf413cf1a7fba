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

/// The transform of each bone, relative to the body's object, with its origin at the start of the bone. Arm and leg
/// bones point along their own -y axis.
using BoneMatrices = std::array<Mat4, kBoneCount>;

/// Computes all bones of a pose. Inverse kinematics moves the ankles and wrists to their targets, as far as the limbs
/// can reach.
void SolveSkeleton(const Pose& pose, BoneMatrices& bones);
/// Recomputes only the legs, for a pose that differs from the one in `bones` only in its feet.
void SolveLegs(const Pose& pose, BoneMatrices& bones);
/// The pose in which character meshes are modelled: standing upright, with arms and legs spread.
const BoneMatrices& BindPose();
const Pose& UnsolvedBindPose();

}  // namespace Corvane::Engine
