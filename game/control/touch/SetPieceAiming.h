#pragma once

#include "game/control/touch/PlayerInputManager.h"

namespace Corvane::KeldarFootball {

/// How a set piece can be aimed, in degrees: the limits of the arrow, and its initial direction.
struct AimRange {
    Vec2 minAngles, maxAngles;  ///< yaw, elevation
    float initialElevation;     ///< the initial one; the initial yaw is straight ahead
    SwipeClampType swipeClamp = SwipeClampType::None;
    float arrowLength = 1, arrowSize = 1;
    bool hasAimLine = false;  ///< shows a line on the grass

    /// The default range for a kind of set piece. Levels may have their own.
    static const AimRange& Of(SetPiece::Kind kind);
};

/// Places the arrow at the ball. The player can then turn it within the range.
void PlaceArrow(Vec3 from, float heading, const AimRange& range);

/// Turns the arrow towards a point, as far as its range allows.
void TurnArrow(Vec3 to, float elevation);

/// Lets the player take a set piece: gives them control of the taker, shows the available controls and places the arrow
/// at the ball.
///
/// The caller has to set the game's `setPiece` and place the ball and the footballers before, and also moves the
/// camera.
void StageSetPiece(Vec3 from, float heading, const AimRange& range);
inline void StageSetPiece(Vec3 from, float heading) {
    StageSetPiece(from, heading, AimRange::Of(SetPiece::Current().kind));
}

}  // namespace Corvane::KeldarFootball
