#include "engine/animation/Footing.h"

namespace Corvane::Engine {

namespace {

struct Foot {
    Feet which;
    Pose::Limb Pose::*limb;
};
constexpr Foot kFeet[] = {{Feet::Right, &Pose::rightFoot}, {Feet::Left, &Pose::leftFoot}};

/// The key at which a foot was put down where it is at `key`. That is `key` itself, unless the foot was already
/// planted.
size_t PlantedBy(std::span<const PoseKey> keys, size_t key, Feet foot) {
    while (key > 0 && keys[key - 1].IsPlanted(foot)) --key;
    return key;
}

/// Keeps a foot in place: converts its position from the start of the body's motion to the end.
void LeaveBehind(Pose::Limb& foot, const RootMotion& way) {
    const RootMotion seen = way.RelativeToEnd({foot.at, foot.turn.y});
    foot.at = seen.move;
    foot.turn.y = seen.turn;
}

}  // namespace

Pose PoseOnGround(std::span<const PoseKey> keys, float share, const RootMotionSource& way) {
    const size_t next = size_t(std::ranges::upper_bound(keys, share, {}, &PoseKey::time) - keys.begin());
    const size_t from = std::max<size_t>(next, 1) - 1, last = keys.size() - 1;
    const size_t places[] = {std::max<size_t>(from, 1) - 1, from, std::min(next, last), std::min(next + 1, last)};
    Pose poses[4];
    Vec4 times;
    for (int i = 0; i < 4; ++i) {
        poses[i] = keys[places[i]];
        times[i] = keys[places[i]].time;
    }

    for (const auto& [which, limb] : kFeet) {
        // A planted foot's keys are relative to where it was put down; neighbouring keys may not be.
        if (keys[from].IsPlanted(which)) {
            if (!keys[places[0]].IsPlanted(which)) poses[0].*limb = poses[1].*limb;
            if (!keys[places[2]].IsPlanted(which)) poses[3].*limb = poses[2].*limb;
            continue;
        }
        for (int i = 0; i < 4; ++i) {
            const size_t by = PlantedBy(keys, places[i], which);
            if (by < places[i]) LeaveBehind(poses[i].*limb, way.Between(keys[by].time, times[i]));
        }
    }
    Pose pose = PoseBetween(poses[0], poses[1], poses[2], poses[3], times, share);
    for (const auto& [which, limb] : kFeet) {
        if (!keys[from].IsPlanted(which)) continue;
        LeaveBehind(pose.*limb, way.Since(keys[PlantedBy(keys, from, which)].time));
    }
    return pose;
}

}  // namespace Corvane::Engine
