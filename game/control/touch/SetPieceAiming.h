#pragma once

#include "game/control/touch/PlayerInputManager.h"

namespace Corvane::KeldarFootball {

/// How a set piece can be aimed, in degrees: the limits of the arrow, and where it points at first.
struct AimRange {
    Vec2 lowest, highest;  ///< yaw, elevation
    float elevation;       ///< at first; the yaw is then straight ahead
    SwipeClampType swipes = SwipeClampType::None;
    float arrowLength = 1, arrowSize = 1;
    bool hasAimLine = false;  ///< on the grass

    /// The usual one for that set piece; a level may have its own.
    static const AimRange& Of(SetPiece::Kind kind);
};

/// Puts the arrow at the ball, and lets it be turned within the range.
void PlaceArrow(Vec3 from, float heading, const AimRange& range);

/// Turns the arrow to a place, as far as its range allows.
void TurnArrow(Vec3 to, float elevation);

/// Gives the human his kick or throw: he steers the taker, the controls offer what can be done, and the arrow stands at
/// the ball. Before that, set the host's `setPiece` and put ball and footballers; the camera is the caller's too.
void StageSetPiece(Vec3 from, float heading, const AimRange& range);
inline void StageSetPiece(Vec3 from, float heading) {
    StageSetPiece(from, heading, AimRange::Of(SetPiece::Current().kind));
}

}  // namespace Corvane::KeldarFootball
