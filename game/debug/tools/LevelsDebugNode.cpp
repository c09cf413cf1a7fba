#include "game/debug/tools/LevelsDebugNode.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<LevelsDebugNode> kLevelsDebugNode;
constexpr Vec2 kSpinInterval{3, 6};  // in seconds, including one second for the spin
}  // namespace

void LevelsDebugNode::Describe(Type<LevelsDebugNode>& type) { type.Base<CircularMapNode>(); }

void LevelsDebugNode::Setup() {
    SetState(NodeState::Open);
    rotateTimer = GetWorld().visualRandom.Range(kSpinInterval.x, kSpinInterval.y);
}

void LevelsDebugNode::UpdateLabel(const DailyChallengeDefinition* level) {
    SetName(level ? level->LocalizedTitle() : std::to_string(Id()));
}

void LevelsDebugNode::Update() {
    CircularMapNode::Update();
    rotateTimer -= DeltaTime();
    icon->GetObject().SetLocalRotation(FromEuler({0, 0, 360 * SmoothStep(Clamp01(rotateTimer))}));
    if (rotateTimer <= 0) rotateTimer = GetWorld().visualRandom.Range(kSpinInterval.x, kSpinInterval.y);
}

}  // namespace Corvane::KeldarFootball
