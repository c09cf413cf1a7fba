#include "game/pitch/marks/JumpTargetMarker.h"

#include "engine/draw/Effects.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<JumpTargetMarker> kJumpTargetMarker;
}

void JumpTargetMarker::Describe(Type<JumpTargetMarker>&) {}

void JumpTargetMarker::OnCreate() {
    if (instance) return;
    instance = this;
    markerLine = GetObject().Get<Line>();
}

void JumpTargetMarker::SetVisible(bool on) {
    if (markerLine) markerLine->SetEnabled(on);
}

void JumpTargetMarker::SetPosition(Vec3 position) {
    constexpr float kAboveGrass = 0.01f;
    GetObject().SetPosition({position.x, kAboveGrass, position.z});
}

}  // namespace Corvane::KeldarFootball
