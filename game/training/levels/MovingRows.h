#pragma once

#include "game/training/host/PratciseCheckpoint.h"

namespace Corvane::KeldarFootball {

// Moving dummies, in rows of up to six (PratciseCheckpoint::SetPanaci). A row is a zone created from the template
// `levels/row`. It has no collider of its own, but is notified when the ball hits one of its dummies.

constexpr float kRowSpeed = 5;

/// Moves rows of dummies along the x axis of their parent. A row that passes `limit` continues at `-limit`. Returns the
/// row that has just wrapped around, or nullptr.
PratciseCheckpoint* MoveRows(std::span<const Ref<PratciseCheckpoint>> rows, float limit, float dt);

/// Rotates rows of dummies around a pivot.
void RotateRows(Object& pivot, float dt);

/// Moves all rows by the same random distance before an attempt, so that the player can't always repeat the same pass.
/// `spacing` is the distance between neighbouring rows.
void RandomizeRows(std::span<const Ref<PratciseCheckpoint>> rows, float spacing);
void RandomizeRotation(Object& pivot);

/// Colours the dummy hit by the ball red until its row is reset.
void HighlightHitDummy(PratciseCheckpoint& row, Vec3 ballPosition);

}  // namespace Corvane::KeldarFootball
