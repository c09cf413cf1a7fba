#pragma once

#include "game/pitch/contracts/IBrankarController.h"

namespace Corvane::KeldarFootball {

/// Parts of a keeper's body that a save uses.
enum class JumpColliderType { Unknown = 0, Default = 1, Hand = 2, Horizontal = 4, Leg = 8 };

/// Marks a collider of a keeper, so that the ball knows what it touched.
class GoalKeeperCollider : public Component {
public:
    static void Describe(Type<GoalKeeperCollider>& type);
    JumpColliderType colliderType = JumpColliderType::Default;
    /// The keeper's controller, on an object above.
    IBrankarController* Parent() const { return GetObject().GetInParents<IBrankarController>(); }
};

}  // namespace Corvane::KeldarFootball
