#pragma once

#include "game/training/host/PratciseCheckpoint.h"

namespace Corvane::KeldarFootball {

// Moving dummies, in rows of up to six (PratciseCheckpoint::SetPanaci). A row is a zone created from the template
// `levels/row`. It has no collider of its own, but is notified when the ball hits one of its dummies.

constexpr float kRowSpeed = 5;

/// Moves rows of dummies along their parent's x axis, from `-limit` to `limit`. Returns the row that has just wrapped
/// around to the start, or nullptr.
PratciseCheckpoint* MoveRows(std::span<const Ref<PratciseCheckpoint>> rows, float limit, float dt);

/// Rotates rows of dummies around a pivot.
void RotateRows(Object& pivot, float dt);

/// Moves all rows by the same random amount before an attempt. Without this, repeating a pass would always have the
/// same result.
void RandomizeRows(std::span<const Ref<PratciseCheckpoint>> rows, float spacing);
void RandomizeRotation(Object& pivot);

/// Colours the dummy that the ball has hit red, until its row is set up again.
void HighlightHitDummy(PratciseCheckpoint& row, Vec3 ballPosition);

}  // namespace Corvane::KeldarFootball
