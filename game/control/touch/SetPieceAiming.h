#pragma once

#include "game/control/touch/PlayerInputManager.h"

namespace Corvane::KeldarFootball {

/// How a set piece can be aimed, in degrees: the limits of the arrow, and its initial direction.
struct AimRange {
    Vec2 lowest, highest;  ///< yaw, elevation
    float elevation;       ///< the initial one; the initial yaw is straight ahead
    SwipeClampType swipes = SwipeClampType::None;
    float arrowLength = 1, arrowSize = 1;
    bool hasAimLine = false;  ///< on the grass

    /// The default range for a kind of set piece. Levels may have their own.
    static const AimRange& Of(SetPiece::Kind kind);
};

/// Puts the arrow at the ball. It can then be turned within the range.
void PlaceArrow(Vec3 from, float heading, const AimRange& range);

/// Turns the arrow towards a point, as far as its range allows.
void TurnArrow(Vec3 to, float elevation);

/// Hands a set piece over to the player: they control the taker, the controls offer what can be done, and the arrow is
/// at the ball. Set the game's `setPiece` and place the ball and the footballers before. The camera is up to the
/// caller, too.
void StageSetPiece(Vec3 from, float heading, const AimRange& range);
inline void StageSetPiece(Vec3 from, float heading) {
    StageSetPiece(from, heading, AimRange::Of(SetPiece::Current().kind));
}

}  // namespace Corvane::KeldarFootball
