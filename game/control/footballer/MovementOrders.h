#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball::Player::v3 {

/// Orders to a footballer: follow the stick, run to a point, chase a ball. All three can be set at once.
struct MovementOrders {
    /// The direction of the player's stick in this frame or the last one.
    struct Stick {
        Vec3 way{0};  // on the ground
        enum {
            Held,      // in this frame; he hasn't run that way yet
            Followed,  // in this frame; he has run that way
            Released,  // it was held in the last frame
            Known      // it controlled another footballer before him, and gives him no order
        } state = Held;
    };
    std::optional<Stick> stick;

    /// An order to run to a point.
    struct Target {
        Vec3 place{0};
        bool allowsSprint = false;        // applies only to AI footballers
        std::optional<Vec3> gaze{};       // if set, he sidesteps there while facing this point
        std::optional<float> pace{};      // if set, a share of his running pace; otherwise he goes as fast as he can
        std::vector<Vec3> path{};         // the points after `place`, in reverse order
        std::function<void()> reached{};  // called at the end of the path
        float distance = 0;               // squared distance to `place` when he last ran towards it
    };
    std::optional<Target> target;

    /// An order to run after a free ball, such as a pass to the footballer. While it lasts, `target` is updated every
    /// frame. The stick is ignored at first, because it still points in the direction of the pass.
    struct Chase {
        std::optional<Vec3> stick{};  // the stick's direction at first
        int framesWithoutStick = 0;
        enum {
            Unmoved,   // it still has that direction, and is ignored
            Moved,     // it was turned or released, and counts from now on
            Followed,  // he runs in its direction, not after the ball
            TooLate    // he couldn't get back to the ball in time, so the stick is ignored
        } stickState = Unmoved;
        bool meetsBall = false;  // he runs to the ball itself, not to where it comes down
        bool isPast = false;     // the ball has gone past him; he gives it up once the stick moves
    };
    std::optional<Chase> chase;
    bool isWalking = false;  // he walks until he is stopped

    /// True if the stick has controlled the footballer in this frame or the last one.
    bool IsControlledByStick() const { return stick && stick->state != Stick::Known; }
    bool IsStickHeld() const { return stick && stick->state < Stick::Released; }
    /// True if the stick requests a step in this frame that the footballer hasn't taken yet.
    bool HasPendingStickMove() const { return stick && stick->state == Stick::Held; }
    bool IsFollowingStick() const { return !chase || chase->stickState == Chase::Followed; }
    bool IsSidestepping() const { return target && target->gaze; }
    bool IsOrdered() const { return target || IsStickHeld(); }
};

}  // namespace Corvane::KeldarFootball::Player::v3
