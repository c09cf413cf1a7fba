#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball::Player::v3 {

/// The current movement orders of a footballer: follow the stick, run to a point, or chase a ball. All three can be
/// active at once.
struct MovementOrders {
    /// The latest stick input, from this frame or the previous one.
    struct StickInput {
        Vec3 direction{0};  // horizontal, in world space
        enum State {
            Pending,                // held in this frame, but not applied yet
            Applied,                // held in this frame and already applied
            Released,               // held in the previous frame only
            FromPreviousFootballer  // already moved the previously controlled footballer, so it doesn't move this one
        } state = Pending;
    };
    std::optional<StickInput> stickInput;

    /// An order to run to a point.
    struct Target {
        Vec3 position{0};
        // Whether an AI footballer may sprint. Goalkeepers and the footballer controlled by the player always may.
        bool isSprintAllowed = false;
        std::optional<Vec3> facingPoint{};       // if set, the footballer sidesteps while facing this point
        std::optional<float> speedFactor{};      // fraction of the running speed; if empty, as fast as possible
        std::vector<Vec3> remainingWaypoints{};  // in reverse order
        std::function<void()> onReached{};       // called at the end of the path
        float lastSquaredDistance = 0;           // squared distance to the point at the last step towards it
    };
    std::optional<Target> target;

    /// An order to run for a loose ball, such as a pass to the footballer. The stick is ignored until the player moves
    /// it, because it still points in the direction of the pass.
    struct Chase {
        std::optional<Vec3> initialStickDirection{};  // the stick's first direction during the chase
        int framesWithoutStickInput = 0;
        enum StickState {
            Unchanged,             // still points in the initial direction, so it is ignored
            Changed,               // was turned or released, so it is no longer ignored
            FollowedByFootballer,  // the footballer follows the stick instead of chasing the ball
            IgnoredByFootballer    // ignored, because the footballer couldn't get back to the ball in time
        } stickState = Unchanged;
        bool isRunningToBall = false;       // the footballer runs to the ball itself, not to where it lands
        bool isBallPastFootballer = false;  // the ball has passed the footballer, so moving the stick ends the chase
    };
    std::optional<Chase> chase;
    bool isWalking = false;  // the footballer walks until he is stopped

    /// True if the stick has moved the footballer in this frame or the previous one.
    bool IsControlledByStick() const { return stickInput && stickInput->state != StickInput::FromPreviousFootballer; }
    bool IsStickHeld() const { return stickInput && stickInput->state < StickInput::Released; }
    /// True if this frame's stick input hasn't been applied yet.
    bool HasPendingStickInput() const { return stickInput && stickInput->state == StickInput::Pending; }
    bool IsFollowingStick() const { return !chase || chase->stickState == Chase::FollowedByFootballer; }
    bool IsSidestepping() const { return target && target->facingPoint; }
    bool HasOrder() const { return target || IsStickHeld(); }
};

}  // namespace Corvane::KeldarFootball::Player::v3
