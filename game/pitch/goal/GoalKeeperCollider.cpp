#include "game/pitch/goal/GoalKeeperCollider.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<GoalKeeperCollider> kGoalKeeperCollider;
}

void GoalKeeperCollider::Describe(Type<GoalKeeperCollider>& type) {
    type.Field("colliderType", &GoalKeeperCollider::colliderType);
}

}  // namespace Corvane::KeldarFootball
