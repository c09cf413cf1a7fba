#pragma once

#include "game/pitch/ball/BallOwner.h"
#include "game/training/host/PratciseData.h"

namespace Corvane::KeldarFootball {

/// What levels with a free kick share: a spot on the pitch, with the kicker's place and the eye's below it. A try has
/// two halves. First he aims, with the eye behind the ball; from the kick on it is open play.
class FreeKickSpot {
public:
    static void Describe(Type<FreeKickSpot>& type);

protected:
    /// Once: a bar for the power below the kicker, and no arrow that shows where he runs.
    static void PrepareKicks();
    /// The first half begins: the ball lies there, and controls, eye and kicker are set for the kick.
    void BeginAim(SoccerPlayer& kicker, const ControlLayout& layout);
    /// Along the pitch, or to where else it points at first.
    void ShowArrow(float elevation, float yaw = 0) const;
    /// The ball has been struck. True when that ended the first half.
    bool EndAim(const ControlLayout& layout);

    Ref<Object> ballPosition, playerPosition, cameraPosition;

private:
    bool canSwitch = false;  // the kick of this try is still to come
};

}  // namespace Corvane::KeldarFootball
