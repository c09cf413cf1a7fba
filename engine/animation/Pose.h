#pragma once

#include <array>
#include <span>

#include "engine/scene/Type.h"

namespace Corvane::Engine {

/// A body pose, stored as a few positions and rotations from which the whole skeleton is computed. Positions (right,
/// up, forward) are relative to the body's object, which is on the ground, and apply to a body that is 4.1 units tall.
/// Rotations (pitch, yaw, roll) are in degrees.
struct Pose {
    struct Limb {
        Vec3 position{0};  ///< of the ankle or wrist
        Vec3 rotation{0};  ///< foot: relative to the ground, with the toes forward at 0; hand: relative to its forearm
    };
    Vec3 pelvisPosition{0, 2.13f, 0};
    Vec3 pelvisRotation{0};
    Limb rightFoot{{0.2f, 0.2f, 0}, {}}, leftFoot{{-0.2f, 0.2f, 0}, {}};
    Limb rightHand{{0.62f, 2.0f, 0.1f}, {}}, leftHand{{-0.62f, 2.0f, 0.1f}, {}};
    Vec3 spineRotation{0};  ///< x: lean forward, y: twist to the right, z: lean to the left
    Vec3 headRotation{0};   ///< x: nod, y: turn to the right, z: tilt to the left
    float frown = 0;        ///< 0: the mouth smiles, 1: its corners are turned down

    static void Describe(Type<Pose>& type);
    static constexpr int kFloatCount = 37;
    std::span<float, kFloatCount> AsFloats() { return std::span<float, kFloatCount>(&pelvisPosition.x, kFloatCount); }
    std::span<const float, kFloatCount> AsFloats() const {
        return std::span<const float, kFloatCount>(&pelvisPosition.x, kFloatCount);
    }
    /// Swaps left and right.
    Pose Mirrored() const;
    /// The positions of pelvis, feet and hands.
    std::array<Vec3*, 5> Positions();
    /// Moves the whole body.
    void Translate(Vec3 offset);
};
static_assert(sizeof(Pose) == Pose::kFloatCount * sizeof(float));
Pose Mix(const Pose& from, const Pose& to, float t);

/// JSON format of a limb: [right, up, forward], or [right, up, forward, pitch, yaw, roll] if it is rotated.
template <>
struct Codec<Pose::Limb> {
    static void Read(const Json& json, Pose::Limb& value, JsonReadContext& context);
    static void Write(const Pose::Limb& value, Json& json);
};

enum class Feet { None, Right, Left, Both };

/// A keyframe: the pose at a given time in a clip.
struct PoseKey : Pose {
    float time = 0;  ///< normalised clip time, 0 to 1
    /// Feet that stay planted on the ground until the next key. While a foot is planted, its position is relative to
    /// the body's position at the key where it touched down.
    Feet planted = Feet::None;
    bool IsPlanted(Feet foot) const { return planted == foot || planted == Feet::Both; }
    static void Describe(Type<PoseKey>& type);
};

/// JSON format: a list of keyframes. Fields that a keyframe omits keep their values from the previous one.
template <>
struct Codec<std::vector<PoseKey>> {
    static void Read(const Json& json, std::vector<PoseKey>& value, JsonReadContext& context);
    static void Write(const std::vector<PoseKey>& value, Json& json);
};

/// Computes the pose at a normalised time by smooth interpolation between `keys`, which must be sorted by time. If
/// `isLooping` is true, the last key is followed by the first.
Pose PoseAt(std::span<const PoseKey> keys, float time, bool isLooping);
/// Interpolates between `from` and `to`. The poses `before` and `after` are only used to compute the slopes. `times`
/// contains the times of all four poses, and `time` must be between those of `from` and `to`.
Pose PoseBetween(const Pose& before, const Pose& from, const Pose& to, const Pose& after, Vec4 times, float time);

}  // namespace Corvane::Engine
