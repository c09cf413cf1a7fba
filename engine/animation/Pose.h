#pragma once

#include <span>

#include "engine/scene/Type.h"

namespace Corvane::Engine {

/// A body pose: a few positions and rotations from which the skeleton is computed. Positions are right, up and forward
/// from the body's object on the ground, in units of a body that is 4.1 tall. Rotations are pitch, yaw and roll in
/// degrees.
struct Pose {
    struct Limb {
        Vec3 at{0};    ///< ankle or wrist
        Vec3 turn{0};  ///< of a foot relative to the ground (flat, toes forward), of a hand relative to its forearm
    };
    Vec3 pelvis{0, 2.13f, 0};
    Vec3 pelvisTurn{0};
    Limb rightFoot{{0.2f, 0.2f, 0}, {}}, leftFoot{{-0.2f, 0.2f, 0}, {}};
    Limb rightHand{{0.62f, 2.0f, 0.1f}, {}}, leftHand{{-0.62f, 2.0f, 0.1f}, {}};
    Vec3 spine{0};  ///< lean forward, twist to the right, lean to the left
    Vec3 head{0};   ///< nod, turn to the right, tilt to the left

    static void Describe(Type<Pose>& type);
    static constexpr int kFloats = 36;
    std::span<float, kFloats> Floats() { return std::span<float, kFloats>(&pelvis.x, kFloats); }
    std::span<const float, kFloats> Floats() const { return std::span<const float, kFloats>(&pelvis.x, kFloats); }
    /// Left and right swapped.
    Pose Mirrored() const;
};
static_assert(sizeof(Pose) == Pose::kFloats * sizeof(float));
Pose Mix(const Pose& from, const Pose& to, float share);

/// Content format: [right, up, forward], or [right, up, forward, pitch, yaw, roll] if rotated.
template <>
struct Codec<Pose::Limb> {
    static void Read(const Json& json, Pose::Limb& value, Reader& reader);
    static void Write(const Pose::Limb& value, Json& json);
};

enum class Feet { None, Right, Left, Both };

/// A keyframe of a clip.
struct PoseKey : Pose {
    float time = 0;  ///< normalised clip time, 0 to 1
    /// Feet that stay in place on the ground until the next key while the body moves. In a row of such keys, their
    /// positions are relative to where the body was at the first one.
    Feet planted = Feet::None;
    bool IsPlanted(Feet foot) const { return planted == foot || planted == Feet::Both; }
    static void Describe(Type<PoseKey>& type);
};

/// Fields that a key omits keep the previous key's value.
template <>
struct Codec<std::vector<PoseKey>> {
    static void Read(const Json& json, std::vector<PoseKey>& value, Reader& reader);
    static void Write(const std::vector<PoseKey>& value, Json& json);
};

/// Interpolates smoothly between keys, which must be sorted by time. In loops, the first follows the last.
Pose PoseAt(std::span<const PoseKey> keys, float share, bool loops);
/// Interpolates between `from` and `to`. `times` are those of all four poses, and `share` lies between the middle two.
Pose PoseBetween(const Pose& before, const Pose& from, const Pose& to, const Pose& after, Vec4 times, float share);

}  // namespace Corvane::Engine
