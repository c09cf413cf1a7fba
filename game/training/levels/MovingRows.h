#pragma once

#include "game/training/host/PratciseCheckpoint.h"

namespace Corvane::KeldarFootball {

// Dummies that move, in rows of up to six (PratciseCheckpoint::SetPanaci). A row is a zone from `levels/row`: without a
// collider of its own, it hears when the ball runs into one of its dummies.

/// Evenly spaced rows run along the x of what they stand below, `end` to either side of it. Answers the one that begins
/// anew in this step, if any.
PratciseCheckpoint* MoveRows(std::span<const Ref<PratciseCheckpoint>> rows, float end, float dt);

/// All that stands below a point turns around it.
void TurnRows(Object& point, float dt);

/// The dummy that the ball has run into turns red, until its row is set up again.
void ShowHitDummy(PratciseCheckpoint& row, Vec3 ball);

}  // namespace Corvane::KeldarFootball
