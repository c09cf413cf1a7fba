#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/animation/Curve.h"
#include "engine/base/Hash.h"

namespace Corvane::Engine {

/// Something that a clip tells the components of its object: an action by name, with one number.
struct ClipEvent {
    std::string name;
    int number = 0;
    float time = 0;  ///< seconds at speed 1
    static void Describe(Type<ClipEvent>& type);
};

/// How a body stands: a few points and turns from which the whole skeleton follows. Feet and hands are points as seen
/// from the ground below the pelvis, in units of a body that is 4.1 tall; right, up, forward. A mirrored pose swaps sides.
struct Pose {
    Vec3 pelvis{0, 2.13f, 0};
    Vec3 pelvisTurn{0};  ///< pitch, yaw, roll in degrees
    struct Limb {
        Vec3 at{0};
        Vec3 turn{0};  ///< of the foot or hand
    };
    Limb rightFoot{{0.2f, 0.2f, 0}, {}}, leftFoot{{-0.2f, 0.2f, 0}, {}};
    Limb rightHand{{0.62f, 2.1f, 0.1f}, {}}, leftHand{{-0.62f, 2.1f, 0.1f}, {}};
    Vec3 spine{0};  ///< lean forward, twist, lean aside
    Vec3 head{0};   ///< nod, turn, tilt

    static void Describe(Type<Pose>& type);
    static constexpr int kFloats = 36;
    std::span<float, kFloats> Floats() { return std::span<float, kFloats>(&pelvis.x, kFloats); }
    std::span<const float, kFloats> Floats() const { return std::span<const float, kFloats>(&pelvis.x, kFloats); }
    Pose Mirrored() const;
};
static_assert(sizeof(Pose) == Pose::kFloats * sizeof(float));
Pose Mix(const Pose& from, const Pose& to, float share);

struct PoseKey {
    float time = 0;  ///< share of the clip, 0 to 1
    Pose pose;
    static void Describe(Type<PoseKey>& type);
};

/// Part of a screen that a clip moves: a field of a component, or of the rectangle, of a named child.
struct ClipTrack {
    std::string child;  ///< path below the animator's object; empty for itself
    std::string field;  ///< "Rect.at", "Rect.scale", "Image.color", "Object.active" …
    std::vector<Curve> curves;  ///< one for each number of the field
    static void Describe(Type<ClipTrack>& type);
};

/// A movement as a row of data: the same row gives the body's way, the moments that the rules wait for, and the picture.
struct Clip {
    std::string name;
    float length = 1;  ///< seconds at speed 1
    bool loops = false;
    std::vector<ClipEvent> events;

    // The way of the root over the clip, from 0 to 1: units to the right and forward, and degrees turned.
    Curve rootRight, rootForward, rootTurn;

    std::vector<PoseKey> keys;
    std::vector<ClipTrack> tracks;

    static void Describe(Type<Clip>& type);
    Pose PoseAt(float share) const;
};

}  // namespace Corvane::Engine
