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
inline constexpr int kBones = 18;

/// The start and rotation of each bone, relative to the body's object. Limb bones point along their own -y axis.
using BoneMatrices = std::array<Mat4, kBones>;

/// Computes all bones of a pose. Inverse kinematics brings ankles and wrists to their targets, as far as limbs reach.
void Solve(const Pose& pose, BoneMatrices& bones);
/// Computes only the legs, for a pose that differs from an already solved one only in its feet.
void SolveLegs(const Pose& pose, BoneMatrices& bones);
/// Standing upright with arms and legs spread. Skins are modelled in this pose.
const BoneMatrices& BindPose();
const Pose& BindPoseRow();

}  // namespace Corvane::Engine
