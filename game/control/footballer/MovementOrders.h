#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball::Player::v3 {

/// The current movement orders of a footballer: follow the stick, run to a point, or chase a ball. All three can be set
/// at once.
struct MovementOrders {
    /// The stick input of this frame or the previous one.
    struct Stick {
        Vec3 direction{0};  // along the ground
        enum State {
            Pending,   // held in this frame, but not applied yet
            Applied,   // held in this frame and already applied
            Released,  // held in the previous frame only
            Inherited  // already applied to the previously controlled footballer, so it gives no order
        } state = Pending;
    };
    std::optional<Stick> stick;

    /// An order to run to a point.
    struct Target {
        Vec3 position{0};
        bool allowsSprint = false;           // applies only to AI footballers
        std::optional<Vec3> facingPoint{};   // if set, he faces this point and sidesteps
        std::optional<float> speedFactor{};  // fraction of his running speed; if empty, he runs as fast as he can
        std::vector<Vec3> remainingPath{};   // the remaining points, in reverse order
        std::function<void()> onReached{};   // called at the end of the path
        float lastSquaredDistance = 0;       // squared distance to the point when he last ran towards it
    };
    std::optional<Target> target;

    /// An order to run after a free ball, such as a pass to the footballer. While it lasts, `target` is updated every
    /// frame. The stick is ignored at first, because it still points in the direction of the pass.
    struct Chase {
        std::optional<Vec3> initialStick{};  // the stick's direction when the chase started
        int framesWithoutStick = 0;
        enum StickState {
            Unmoved,   // still points in the initial direction, and is ignored
            Moved,     // was turned or released, and is no longer ignored
            Followed,  // he follows the stick instead of the ball
            TooLate    // ignored, because he couldn't get back to the ball in time
        } stickState = Unmoved;
        bool isMeetingBall = false;  // he runs to the ball itself, not to where it lands
        bool isBallPast = false;     // the ball has passed him, and moving the stick ends the chase
    };
    std::optional<Chase> chase;
    bool isWalking = false;  // he walks until he is stopped

    /// True if the stick has controlled the footballer in this frame or the last one.
    bool IsControlledByStick() const { return stick && stick->state != Stick::Inherited; }
    bool IsStickHeld() const { return stick && stick->state < Stick::Released; }
    /// True if this frame's stick input hasn't been applied yet.
    bool HasPendingStickMove() const { return stick && stick->state == Stick::Pending; }
    bool IsFollowingStick() const { return !chase || chase->stickState == Chase::Followed; }
    bool IsSidestepping() const { return target && target->facingPoint; }
    bool HasOrder() const { return target || IsStickHeld(); }
};

}  // namespace Corvane::KeldarFootball::Player::v3
