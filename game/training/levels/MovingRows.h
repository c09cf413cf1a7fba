#pragma once

#include "game/training/host/PratciseCheckpoint.h"

namespace Corvane::KeldarFootball {

// Moving dummies, in rows of up to six (PratciseCheckpoint::SetPanaci). A row is a zone created from the template
// `levels/row`. It has no collider of its own, but is notified when the ball hits one of its dummies.

constexpr float kRowSpeed = 5;

/// Moves evenly spaced rows along their parent's x axis, from `-limit` to `limit`. Returns the row that has wrapped
/// around to `-limit`, or nullptr.
PratciseCheckpoint* MoveRows(std::span<const Ref<PratciseCheckpoint>> rows, float limit, float dt);

/// Rotates a pivot with the rows attached to it.
void RotateRows(Object& pivot, float dt);

/// Moves the rows or turns the pivot by a random amount before the next attempt. Otherwise, repeating the same pass
/// would always have the same result.
void RandomizeRows(std::span<const Ref<PratciseCheckpoint>> rows, float spacing);
void RandomizeRotation(Object& pivot);

/// Colours the dummy hit by the ball red, until its row is set up again.
void HighlightHitDummy(PratciseCheckpoint& row, Vec3 ballPosition);

}  // namespace Corvane::KeldarFootball
