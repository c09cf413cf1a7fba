#pragma once

#include "game/training/host/PratciseCheckpoint.h"

namespace Corvane::KeldarFootball {

// Moving dummies, in rows of up to six (PratciseCheckpoint::SetPanaci). A row is a zone from `levels/row`. It has no
// collider of its own, but is notified when the ball hits one of its dummies.

constexpr float kRowSpeed = 5;

/// Moves evenly spaced rows along their parent's x axis, from `-end` to `end`. Returns the row that starts again from
/// `-end`, or nullptr.
PratciseCheckpoint* MoveRows(std::span<const Ref<PratciseCheckpoint>> rows, float end, float dt);

/// Rotates everything that is attached to a point around it.
void TurnRows(Object& point, float dt);

/// Moves rows, or everything that is attached to a point, to a random place for the next attempt. If they continued
/// from their last place, a badly timed pass would face the same bad moment again, and a well-timed one a free path.
void RandomizeRows(std::span<const Ref<PratciseCheckpoint>> rows, float spacing);
void RandomizeRotation(Object& point);

/// Turns the dummy that the ball has hit red, until its row is set up again.
void ShowHitDummy(PratciseCheckpoint& row, Vec3 ball);

}  // namespace Corvane::KeldarFootball
