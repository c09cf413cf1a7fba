#pragma once

#include "game/control/touch/SetPieceAiming.h"
#include "game/pitch/ball/BallOwner.h"
#include "game/training/host/PratciseData.h"

namespace Corvane::KeldarFootball {

class Branka;

/// Base class of levels with a free kick. The player aims with the camera behind the ball, and open play begins with
/// the kick. In the level's template, the positions of the kicker and the camera are children of the ball's position.
class FreeKickSpot {
public:
    static void Describe(Type<FreeKickSpot>& type);

protected:
    /// Default settings for aiming, with a large arrow and an aim line on the grass.
    static constexpr AimRange kDefaultAimRange{
        .minAngles = {-30, 5}, .maxAngles = {30, 40}, .initialElevation = 15, .arrowSize = 2, .hasAimLine = true};

    /// Raises swiped shots that would otherwise roll along the grass and stop before the goal.
    static void RaiseSwipeShots();
    /// Scales the power of swipes, so that a swipe from the ball to the crossbar has full power. Call after BeginAim.
    static void ScaleSwipesTo(Branka& goal);
    /// Begins the aiming phase. The ball has to be in place already. A `heading` of 90 is a kick to the right, -90 to
    /// the left.
    void BeginAim(SoccerPlayer& kicker, const ControlLayout& layout, const AimRange& range, float heading = 90);
    /// Ends the aiming phase after a kick, and switches to open play. Returns false if it had already ended.
    bool EndAim(const ControlLayout& layout);

    Ref<Object> ballPosition, playerPosition, cameraPosition;

private:
    bool isAiming = false;  // the free kick hasn't been taken yet
};

}  // namespace Corvane::KeldarFootball
