#pragma once

#include "game/control/touch/SetPieceAiming.h"
#include "game/pitch/ball/BallOwner.h"
#include "game/training/host/PratciseData.h"

namespace Corvane::KeldarFootball {

class Branka;

/// Base class of levels with a free kick. The player first aims, with the camera behind the ball. The kick then starts
/// open play. In the level's template, the positions of kicker and camera are child objects of the ball's position.
class FreeKickSpot {
public:
    static void Describe(Type<FreeKickSpot>& type);

protected:
    /// A large arrow with an aim line on the grass.
    static constexpr AimRange kDefaultAimRange{
        .minAngles = {-30, 5}, .maxAngles = {30, 40}, .initialElevation = 15, .arrowSize = 2, .hasAimLine = true};

    /// Raises short swiped shots, because otherwise they would roll along the grass and stop before the goal.
    static void RaiseSwipeShots();
    /// Gives full power to a swipe from the ball to the crossbar, so that a swipe into the goal sends the ball there.
    /// Call this after BeginAim.
    static void ScaleSwipesTo(Branka& goal);
    /// Begins the aiming phase: sets up controls, camera and kicker. The ball has to be on the spot. A `heading` of 90
    /// is a kick to the right, -90 to the left.
    void BeginAim(SoccerPlayer& kicker, const ControlLayout& layout, const AimRange& range, float heading = 90);
    /// Call this when the ball has been kicked. Returns true if the kick ended the aiming phase.
    bool EndAim(const ControlLayout& layout);

    Ref<Object> ballPosition, playerPosition, cameraPosition;

private:
    bool isAiming = false;  // the free kick hasn't been taken yet
};

}  // namespace Corvane::KeldarFootball
