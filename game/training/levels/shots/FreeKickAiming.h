#pragma once

#include "game/control/touch/SetPieceAiming.h"
#include "game/pitch/ball/BallOwner.h"
#include "game/training/host/PratciseData.h"

namespace Corvane::KeldarFootball {

class Branka;

/// Base class of levels with free kicks. The player aims with the camera behind the ball. In the level's template, the
/// positions of the kicker and the camera are children of the ball's position.
class FreeKickAiming {
public:
    static void Describe(Type<FreeKickAiming>& type);

protected:
    /// Default settings for aiming, with a large arrow and an aim line on the grass.
    static constexpr AimSettings kDefaultAimSettings{
        .minAngles = {-30, 5}, .maxAngles = {30, 40}, .initialElevation = 15, .arrowSize = 2, .hasAimLine = true};

    /// Increases the elevation of swiped shots, because they would otherwise roll and stop short of the goal.
    static void CalibrateSwipeElevation();
    /// Calibrates the power of swipes: a swipe from the ball to the crossbar has full power. Call after StartAiming.
    static void CalibrateSwipePower(Branka& goal);
    /// Begins the aiming phase. The ball must already be in place. `initialYaw` is the initial direction in degrees: 90
    /// for a kick to the right, -90 to the left.
    void StartAiming(SoccerPlayer& kicker, const ControlLayout& layout, const AimSettings& aimSettings,
                     float initialYaw = 90);
    /// Ends the aiming phase after a kick, and switches to open play. Returns false if the phase had already ended.
    bool StopAiming(const ControlLayout& layout);

    Ref<Object> ballPosition, playerPosition, cameraPosition;

private:
    bool isAiming = false;  // the free kick hasn't been taken yet
};

}  // namespace Corvane::KeldarFootball
