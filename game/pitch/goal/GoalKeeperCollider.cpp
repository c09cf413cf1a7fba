#include "game/pitch/goal/GoalKeeperCollider.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<GoalKeeperCollider> kGoalKeeperCollider;
}

void GoalKeeperCollider::Describe(Type<GoalKeeperCollider>& type) { type.Fields<&GoalKeeperCollider::colliderType>(); }

}  // namespace Corvane::KeldarFootball
