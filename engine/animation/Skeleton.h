#pragma once

#include <array>

#include "engine/animation/Clip.h"
#include "engine/scene/Component.h"

namespace Corvane::Engine {

enum class Bone {
    Pelvis, Spine, Chest, Shoulders, Neck, Head,
    LeftUpperArm, LeftForearm, LeftHand, RightUpperArm, RightForearm, RightHand,
    LeftThigh, LeftShin, LeftFoot, RightThigh, RightShin, RightFoot,
};
inline constexpr int kBones = 18;

/// Where each bone begins and how it is turned, as seen from the body's object. A limb bone runs along its -y in the
/// bind pose.
using BoneMatrices = std::array<Mat4, kBones>;

/// All bones from a pose; knees and elbows are bent to reach the feet and hands.
void Solve(const Pose& pose, BoneMatrices& bones);
/// Standing upright, arms hanging a little off the body: what skins are made in.
const BoneMatrices& BindPose();
const Pose& BindPoseRow();

/// Objects that follow bones of the animator above them: the feet, the hands, anchors for a ball, colliders.
class BoneFollower : public Component {
public:
    static void Describe(Type<BoneFollower>& type);
    Bone bone = Bone::Head;
    Vec3 offset{0};

    void Follow(const BoneMatrices& bones);
};

}  // namespace Corvane::Engine
