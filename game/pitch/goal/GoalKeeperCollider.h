#pragma once

#include "game/pitch/contracts/IBrankarController.h"

namespace Corvane::KeldarFootball {

/// Bit flags for the parts of a goalkeeper's body that can save a shot.
enum class JumpColliderType { Unknown = 0, Default = 1, Hand = 2, Horizontal = 4, Leg = 8 };

/// Marks a collider as part of a goalkeeper's body, so that the ball can identify what it hit.
class GoalKeeperCollider : public Component {
public:
    static void Describe(Type<GoalKeeperCollider>& type);
    JumpColliderType colliderType = JumpColliderType::Default;
    /// The goalkeeper's controller, which is on a parent object.
    IBrankarController* Parent() const { return GetObject().GetInParents<IBrankarController>(); }
};

}  // namespace Corvane::KeldarFootball
