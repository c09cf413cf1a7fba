#pragma once

#include <string>

#include "engine/animation/Curve.h"

namespace Corvane::Engine {

struct Pose;

/// Procedural walking and running at any speed, without sliding feet. In its stance phase, a foot moves back as fast as
/// the body moves forward. Then it swings forward in an arc. One loop consists of two steps and begins when the right
/// foot touches down. The left foot is half a loop behind.
struct Stride {
    Curve speed{{{0, 9.2f, 0, 0}}};  ///< units per second at playback speed 1, for each value of `parameter`
    std::string parameter;           ///< if empty, `speed` is constant: its value at 0
    /// The duration of a loop as a multiple of the clip's length, for each value of `parameter`.
    Curve slowness{{{0, 1, 0, 0}}};

    std::string rightBy, forwardBy;  ///< parameters for the direction, -1 to 1; if empty, straight ahead
    bool inPlace = false;            ///< no root motion, because other code moves the body

    float ground = 2;          ///< distance that a foot moves back in its stance phase
    float slowStance = 0.62f;  ///< maximum fraction of a loop in the stance phase; shortens slow steps
    float fullWay = 9;         ///< distance per loop from which the values below apply in full
    float width = 0.17f;       ///< distance of each foot from the middle
    float sideWidth = 0.55f;   ///< `width` for sideways steps, so that the legs don't cross
    float sideGround = 0.9f;   ///< `ground` for sideways steps
    float lift = 0.75f;        ///< height of the ankle's arc in the swing phase
    float crouch = 0.17f;      ///< how far the pelvis is lowered
    float bounce = 0.07f;
    float lean = 14;   ///< forward, in degrees
    float twist = 13;  ///< of the shoulders against the hips, in degrees
    float armSwing = 0.85f;
    float armBend = 0.5f;  ///< how far the hands are raised, compared with hanging arms
    float armWidth = 0.62f;
    float alert = 0;       ///< minimum fraction of crouch, lean and armBend in slow steps
    bool carries = false;  ///< holds a ball with both hands in front of the chest

    static void Describe(Type<Stride>& type);
    /// `share` is the normalised time in the loop. `distance` is that covered per loop: right and forward.
    Pose PoseAt(float share, Vec2 distance) const;
};

}  // namespace Corvane::Engine
