#pragma once

#include <string>

#include "engine/animation/Curve.h"

namespace Corvane::Engine {

struct Pose;

/// Procedural walking and running without sliding feet, at any speed. In its stance phase, a foot moves straight back
/// as fast as the body moves forward; then it swings forward in an arc. One loop is two steps and begins when the right
/// foot touches down. The left foot is half a loop behind.
struct Stride {
    Curve speed{{{0, 9.2f, 0, 0}}};  ///< in units per second at playback speed 1, over the value of `parameter`
    std::string parameter;           ///< empty: `speed` is constant, its value at 0
    /// Loop duration as a multiple of the clip's length, over the value of `parameter`.
    Curve slowness{{{0, 1, 0, 0}}};

    std::string rightBy, forwardBy;  ///< parameters for the direction, -1 to 1; empty: straight ahead
    bool inPlace = false;            ///< only animates; something else moves the body

    float ground = 2;          ///< distance a foot moves back during its stance
    float slowStance = 0.62f;  ///< maximum share of a loop in stance; shortens slow steps
    float fullWay = 9;         ///< distance per loop from which the movements below have full size
    float width = 0.17f;       ///< distance of each foot from the middle
    float sideWidth = 0.55f;   ///< the same in sideways steps, so that legs don't cross
    float sideGround = 0.9f;   ///< `ground` in sideways steps
    float lift = 0.75f;        ///< height of the ankle's arc in the swing phase
    float crouch = 0.17f;      ///< how far the pelvis is lowered
    float bounce = 0.07f;
    float lean = 14;   ///< forward, in degrees
    float twist = 13;  ///< of the shoulders against the hips, in degrees
    float armSwing = 0.85f;
    float armBend = 0.5f;  ///< how far the hands are raised compared with hanging arms
    float armWidth = 0.62f;
    float alert = 0;       ///< minimum share of crouch, lean and arm bend in slow steps
    bool carries = false;  ///< both hands hold a ball in front of the chest

    static void Describe(Type<Stride>& type);
    /// `share` is the normalised time in the loop, `way` the distance per loop, to the right and forward.
    Pose PoseAt(float share, Vec2 way) const;
};

}  // namespace Corvane::Engine
