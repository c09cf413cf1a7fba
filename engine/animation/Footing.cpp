#include "engine/animation/Footing.h"

namespace Corvane::Engine {

namespace {

struct Foot {
    Feet which;
    Pose::Limb Pose::*limb;
};
constexpr Foot kFeet[] = {{Feet::Right, &Pose::rightFoot}, {Feet::Left, &Pose::leftFoot}};

/// The index of the key at which a planted foot touched down, or `key` itself if the foot wasn't planted before it.
size_t FindPlantingKey(std::span<const PoseKey> keys, size_t key, Feet foot) {
    while (key > 0 && keys[key - 1].IsPlanted(foot)) --key;
    return key;
}

/// Compensates for the body's motion, so that a planted foot stays in place. Foot positions are relative to the body.
void KeepInPlace(Pose::Limb& foot, const RootMotion& motion) {
    const RootMotion relative = motion.RelativeToEnd({foot.position, foot.rotation.y});
    foot.position = relative.translation;
    foot.rotation.y = relative.yaw;
}

}  // namespace

Pose PoseWithPlantedFeet(std::span<const PoseKey> keys, float time, const RootMotionSource& motion) {
    const size_t next = size_t(std::ranges::upper_bound(keys, time, {}, &PoseKey::time) - keys.begin());
    const size_t from = std::max<size_t>(next, 1) - 1, last = keys.size() - 1;
    const size_t indices[] = {std::max<size_t>(from, 1) - 1, from, std::min(next, last), std::min(next + 1, last)};
    Pose poses[4];
    Vec4 times;
    for (int i = 0; i < 4; ++i) {
        poses[i] = keys[indices[i]];
        times[i] = keys[indices[i]].time;
    }

    for (const auto& [which, limb] : kFeet) {
        // Don't interpolate with keys from a different step, because the position of a planted foot is relative to
        // where the body was when the foot touched down.
        if (keys[from].IsPlanted(which)) {
            if (!keys[indices[0]].IsPlanted(which)) poses[0].*limb = poses[1].*limb;
            if (!keys[indices[2]].IsPlanted(which)) poses[3].*limb = poses[2].*limb;
            continue;
        }
        for (int i = 0; i < 4; ++i) {
            const size_t plantingKey = FindPlantingKey(keys, indices[i], which);
            if (plantingKey < indices[i]) KeepInPlace(poses[i].*limb, motion.Between(keys[plantingKey].time, times[i]));
        }
    }
    Pose pose = PoseBetween(poses[0], poses[1], poses[2], poses[3], times, time);
    for (const auto& [which, limb] : kFeet) {
        if (!keys[from].IsPlanted(which)) continue;
        KeepInPlace(pose.*limb, motion.Since(keys[FindPlantingKey(keys, from, which)].time));
    }
    return pose;
}

}  // namespace Corvane::Engine
