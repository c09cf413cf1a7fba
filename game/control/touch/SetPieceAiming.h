#pragma once

#include "game/control/touch/PlayerInputManager.h"

namespace Corvane::KeldarFootball {

/// How a set piece can be aimed, in degrees: the limits of the arrow, and where it points at first.
struct AimRange {
    Vec2 lowest, highest;  ///< yaw, elevation
    float elevation;       ///< at first, straight ahead
    SwipeClampType swipes = SwipeClampType::None;
    float arrowLength = 1, arrowSize = 1;
    bool hasAimLine = false;  ///< on the grass

    /// As usual; a level may have its own.
    static const AimRange& Of(SetPiece::Kind kind);
};

/// The arrow of the host stands at the ball and can be turned within the range.
void PlaceArrow(Vec3 from, float heading, const AimRange& range);

/// It points to a place, as far as its limits allow.
void TurnArrow(Vec3 to, float elevation);

/// Gives the human his kick or throw: he steers the taker, the controls offer what can be done, and the arrow stands at
/// the ball. Whoever calls it has set the host's `setPiece`, put ball and men, and films.
void StageSetPiece(Vec3 from, float heading, const AimRange& range);
inline void StageSetPiece(Vec3 from, float heading) {
    StageSetPiece(from, heading, AimRange::Of(SetPiece::Current().kind));
}

}  // namespace Corvane::KeldarFootball
