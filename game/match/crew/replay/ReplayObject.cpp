#include "game/match/crew/replay/ReplayObject.h"

#include "engine/draw/Renderer.h"
#include "engine/draw/people/FootPlacement.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<ReplayObject> kReplayObject;
}

void ReplayObject::OnCreate() { animator = GetObject().Get<Animator>(); }

void ReplayObject::RecordFrame() {
    Frame& frame = frames.Add();
    frame.position = GetObject().Position();
    frame.rotation = GetObject().Rotation();
    if (!animator || !Renderer::Current()) return;
    Pose& pose = poses.Add() = animator->GetPose();
    if (auto* footPlacement = GetObject().Get<FootPlacement>()) footPlacement->AdjustPose(pose);
}

/// Disables foot placement during a replay, so that the feet stay exactly where they were recorded.
void ReplayObject::SetFootPlacementSuspended(bool isSuspended) {
    if (auto* footPlacement = GetObject().Get<FootPlacement>()) footPlacement->SetEnabled(!isSuspended);
}

void ReplayObject::SaveState() {
    SetFootPlacementSuspended(true);
    if (animator) savedPose = animator->GetPose();
    savedTransforms.clear();
    SaveTransforms(GetObject());
}

void ReplayObject::SaveTransforms(Object& object) {
    savedTransforms.push_back({&object, object.LocalPosition(), object.LocalRotation()});
    for (Object* child : object.Children()) SaveTransforms(*child);
}

void ReplayObject::RestoreState() {
    SetFootPlacementSuspended(false);
    if (animator) animator->OverridePose(savedPose);
    for (const SavedTransform& place : savedTransforms) {
        if (!place.object) continue;
        place.object->SetLocalPosition(place.position);
        place.object->SetLocalRotation(place.rotation);
    }
}

void ReplayObject::SetFrame(float frame) {
    constexpr float kTeleportDistance = 5;  // a longer distance in one frame means that the object was repositioned
    const int index = int(std::floor(frame));
    if (index < 0 || index >= frames.Count()) return;
    const Frame& from = frames[index];
    const int nextIndex = std::min(index + 1, frames.Count() - 1);
    const Frame& next = frames[nextIndex];
    const bool wasTeleported = glm::distance(from.position, next.position) > kTeleportDistance;
    const float fraction = wasTeleported ? 0 : frame - float(index);
    GetObject().SetPositionAndRotation(glm::mix(from.position, next.position, fraction),
                                       glm::slerp(from.rotation, next.rotation, fraction));
    if (nextIndex < poses.Count()) animator->OverridePose(Mix(poses[index], poses[nextIndex], fraction));
}

}  // namespace Corvane::KeldarFootball
