#pragma once

#include "game/control/touch/SetPieceAiming.h"
#include "game/pitch/ball/BallOwner.h"
#include "game/training/host/PratciseData.h"

namespace Corvane::KeldarFootball {

/// What levels with a free kick share: a spot on the pitch, with the kicker's place and the eye's below it. A try has
/// two halves. First he aims, with the eye behind the ball; from the kick on it is open play.
class FreeKickSpot {
public:
    static void Describe(Type<FreeKickSpot>& type);

protected:
    /// A large arrow with its line on the grass.
    static constexpr AimRange kRange{
        .lowest = {-30, 5}, .highest = {30, 40}, .elevation = 15, .arrowSize = 2, .hasAimLine = true};

    /// The first half begins: the ball lies there, and controls, eye and kicker are set for the kick. It goes to the
    /// right, or back.
    void BeginAim(SoccerPlayer& kicker, const ControlLayout& layout, const AimRange& range, float heading = 90);
    /// The ball has been struck. True when that ended the first half.
    bool EndAim(const ControlLayout& layout);

    Ref<Object> ballPosition, playerPosition, cameraPosition;

private:
    bool canSwitch = false;  // the kick of this try is still to come
};

}  // namespace Corvane::KeldarFootball
