#pragma once

#include "game/control/touch/PlayerInputManager.h"

namespace Corvane::KeldarFootball {

/// The aiming limits of a set piece, and the initial direction of its arrow, in degrees.
struct AimSettings {
    Vec2 minAngles, maxAngles;  ///< yaw, elevation
    float initialElevation;     ///< the initial yaw is always straight ahead
    SwipeClampType swipeClamp = SwipeClampType::None;
    float arrowLength = 1, arrowSize = 1;
    /// How steep the arrow is drawn, as a share of the kick's elevation. The camera stands to the right of the ball,
    /// from where a steep arrow seems to point further inside than the ball flies.
    float drawnElevation = 0.35f;
    bool hasAimLine = false;  ///< shows an aiming line on the pitch

    /// The default settings for a kind of set piece. Levels can define their own.
    static const AimSettings& DefaultFor(SetPiece::Kind kind);
};

/// Places the aiming arrow at `from`, the position of the ball. `heading` is its initial direction in degrees. The
/// player can then turn the arrow within the limits in `settings`.
void PlaceArrow(Vec3 from, float heading, const AimSettings& settings);

/// Turns the aiming arrow towards a point, with an elevation in degrees. Stays within the limits set by PlaceArrow.
void TurnArrow(Vec3 to, float elevation);

/// Lets the player take a set piece. Gives them control of the taker, shows the available controls, and places the
/// aiming arrow at the ball (see PlaceArrow).
///
/// Before calling this, set the game's `setPiece`, and place the ball and the footballers. The caller also moves the
/// camera.
void BeginSetPieceAiming(Vec3 from, float heading, const AimSettings& settings);
inline void BeginSetPieceAiming(Vec3 from, float heading) {
    BeginSetPieceAiming(from, heading, AimSettings::DefaultFor(SetPiece::Current().kind));
}

}  // namespace Corvane::KeldarFootball
